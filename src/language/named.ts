import type { TextKey } from "./texts";

/** The entries of a choice whose labels are keys of the dictionary, in the language of `t`. */
export const named = <Option extends { label: TextKey }>(options: readonly Option[], t: (key: TextKey) => string) =>
  options.map((option) => ({ ...option, label: t(option.label) }));
