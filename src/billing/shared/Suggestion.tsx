import type { ComponentProps } from "react";
import { cn } from "@/base/classNames";

/**
 * An entry of the list below a field. The cursor stays in the field, whose `aria-activedescendant` names the marked
 * entry; a browser's own option can do neither.
 */
export function Suggestion({ marked, className, ...rest }: ComponentProps<"button"> & { marked: boolean }) {
  return (
    <button
      type="button"
      // eslint-disable-next-line jsx-a11y/prefer-tag-over-role
      role="option"
      className={cn("opt", className)}
      aria-selected={marked}
      tabIndex={-1}
      {...rest}
    />
  );
}
