import { startTransition, useEffect, useState } from "react";

/**
 * What a preview is to show. Nothing at first, so that the screen around it has its picture; then `value` at once, and
 * each later one when the hands have rested for `pause` milliseconds.
 */
export function useAfterPause<T extends object>(value: T, pause: number): T | undefined {
  const [shown, setShown] = useState<T>();
  useEffect(() => {
    if (shown === value) return;
    const follow = () => startTransition(() => setShown(value));
    // The pause begins with the screen's own picture, which a slow device may need all of it for.
    let timer: ReturnType<typeof setTimeout>;
    const frame = requestAnimationFrame(() => (timer = setTimeout(follow, shown ? pause : 0)));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [value, shown, pause]);
  return shown;
}
