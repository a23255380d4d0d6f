import { en } from "./en/en";
import type { TextKey } from "./texts";

/** The key of an expense category's name; one that came from elsewhere is its own name. */
export function categoryKey(category: string): TextKey {
  const key = `ex_cat_${category.toLowerCase()}`;
  return Object.hasOwn(en, key) ? key : category;
}
