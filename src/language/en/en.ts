/** The English texts: the reference for every other language. */
export const en = {};
