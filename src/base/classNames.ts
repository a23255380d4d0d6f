import { clsx, type ClassValue } from "clsx";
import { extendTailwindMerge } from "tailwind-merge";

// These sizes are our own; unknown ones count as colours, and "text-cap text-muted" would lose its size.
const merge = extendTailwindMerge({ extend: { theme: { text: ["cap", "md"] } } });

/** Joins class names; of two that set the same thing, the later one counts. */
export function cn(...parts: ClassValue[]): string {
  return merge(clsx(parts));
}
