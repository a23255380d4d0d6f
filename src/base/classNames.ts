import { clsx, type ClassValue } from "clsx";

/**
 * Joins class names. Utilities win over the classes of the kit by themselves; of two utilities that set the same thing
 * the style sheet decides, so give only one.
 */
export function cn(...parts: ClassValue[]): string {
  return clsx(parts);
}
