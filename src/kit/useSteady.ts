import { useLayoutEffect, useRef, useState } from "react";

/**
 * Functions that stay the same from one drawing to the next and do what the latest ones given do: so that a part which
 * only calls them is not drawn again at each key.
 */
export function useSteady<Acts extends object>(acts: Acts): Acts {
  const latest = useRef(acts);
  useLayoutEffect(() => {
    latest.current = acts;
  });
  const [steady] = useState(() => {
    const call =
      (name: string) =>
      (...given: unknown[]) =>
        (latest.current as Record<string, (...given: unknown[]) => unknown>)[name](...given);
    return Object.fromEntries(Object.keys(acts).map((name) => [name, call(name)])) as Acts;
  });
  return steady;
}
