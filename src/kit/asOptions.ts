/** Texts as the entries of a choice or a drop-down list. */
export const asOptions = <Text extends string>(texts: readonly Text[]) =>
  texts.map((value) => ({ value, label: value }));
