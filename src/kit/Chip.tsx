import type { ComponentProps, ReactNode } from "react";
import { cn } from "@/base/classNames";

/** A pill that narrows a list; filled while active. */
export function Chip({ active = false, className, ...rest }: ComponentProps<"button"> & { active?: boolean }) {
  return <button type="button" className={cn("chip", className)} aria-pressed={active} {...rest} />;
}

/** A line of chips that scrolls sideways when it is too long. */
export function ChipStrip({ children, className }: { children: ReactNode; className?: string }) {
  return <div className={cn("strip", className)}>{children}</div>;
}

/** Parts two groups of chips in one strip. */
export function ChipRule() {
  return <i className="m-1 w-px flex-none bg-line-2" />;
}
