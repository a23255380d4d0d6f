const LETTERS = new Intl.Segmenter();

/** The first letter of a text. A letter of an Indian script with its signs is one letter, though several characters. */
export const firstLetter = (text: string): string => LETTERS.segment(text.trim()).containing(0)?.segment ?? "";
