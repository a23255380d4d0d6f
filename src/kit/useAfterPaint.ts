import { useEffect, useState } from "react";
import { afterPaint } from "@/platform/afterPaint";

/**
 * A value one picture late, and `first` until then, so that what it draws holds no key or receipt up. React's own
 * deferring begins its work before the browser has painted.
 */
export function useAfterPaint<T>(value: T, first = value): T {
  const [shown, setShown] = useState(first);
  useEffect(() => {
    let isLatest = true;
    void afterPaint().then(() => isLatest && setShown(value));
    return () => {
      isLatest = false;
    };
  }, [value]);
  return shown;
}
