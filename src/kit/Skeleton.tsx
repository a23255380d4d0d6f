import type { CSSProperties } from "react";
import { cn } from "@/base/classNames";

/** Stands where something will be; give it the size of what comes. */
export function Skeleton({ className, style }: { className?: string; style?: CSSProperties }) {
  return <div className={cn("skel", className)} style={style} aria-hidden="true" />;
}
