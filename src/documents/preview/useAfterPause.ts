import { startTransition, useEffect, useState } from "react";

/** Long enough for what opens with the screen, such as the list below its first field. */
const FIRST_PAUSE = 50;

/**
 * What a preview is to show. Nothing at first, so that the screen around it has its picture; then soon the first `value`,
 * and each later one when the hands have rested for `pause` milliseconds.
 */
export function useAfterPause<T extends object>(value: T, pause: number): T | undefined {
  const [first] = useState(value);
  const [shown, setShown] = useState<T>();
  useEffect(() => {
    if (shown === value) return;
    const follow = () => startTransition(() => setShown(value));
    // The pause begins with the screen's own picture, which a slow device may need all of it for.
    let timer: ReturnType<typeof setTimeout>;
    const frame = requestAnimationFrame(() => (timer = setTimeout(follow, value === first ? FIRST_PAUSE : pause)));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [value, first, shown, pause]);
  return shown;
}
