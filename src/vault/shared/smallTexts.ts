import type { Shape } from "@/base/reply";

/**
 * Reads one of the small texts that the program notes on the device. Anybody there can write another one from the browser's
 * console: what cannot be read counts as nothing, and stops no start.
 */
export function readSmall<T>(text: string | null, shape: Shape<T>, nothing: T): T {
  try {
    return text === null ? nothing : shape(JSON.parse(text));
  } catch {
    return nothing;
  }
}
