import { useEffect, useState } from "react";

/** Gives a value once the picture is drawn that it comes with, so that what it draws does not hold that picture up. */
export function useAfterPicture<T>(value: T): T | undefined {
  const [given, give] = useState<{ value: T }>();
  useEffect(() => {
    let wait: ReturnType<typeof setTimeout>;
    const picture = requestAnimationFrame(() => {
      wait = setTimeout(() => give({ value }));
    });
    return () => {
      cancelAnimationFrame(picture);
      clearTimeout(wait);
    };
  }, [value]);
  return given?.value;
}
