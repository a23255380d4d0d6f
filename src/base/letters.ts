const LETTERS = new Intl.Segmenter();

/** The letters of a text. A letter of an Indian script with its signs is one letter, though several characters. */
export const lettersOf = (text: string): string[] => Array.from(LETTERS.segment(text), ({ segment }) => segment);

/** The first letter of a text, whole with its signs. */
export const firstLetter = (text: string): string => LETTERS.segment(text.trim()).containing(0)?.segment ?? "";
