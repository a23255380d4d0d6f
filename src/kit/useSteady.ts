import { useLayoutEffect, useMemo, useRef } from "react";

/**
 * Functions that stay the same from one drawing to the next and do what the latest ones given do: so that a part which
 * only calls them is not drawn again at each key.
 */
export function useSteady<Acts extends object>(acts: Acts): Acts {
  const latest = useRef(acts);
  useLayoutEffect(() => {
    latest.current = acts;
  });
  // By their names: the dev server may add one while the page stays open.
  const names = Object.keys(acts).join();
  return useMemo(() => {
    const call =
      (name: string) =>
      (...given: unknown[]) =>
        (latest.current as Record<string, (...given: unknown[]) => unknown>)[name](...given);
    return Object.fromEntries(names.split(",").map((name) => [name, call(name)])) as Acts;
  }, [names]);
}
