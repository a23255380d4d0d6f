/** The document's body. Besides the stage it holds the lock screen with its dialogs, and nothing that needs a PIN. */
export const lobby = globalThis.document?.body;

/**
 * All that the program draws stands in here: the page, and whatever floats over it. Nobody can read it while the business
 * is locked, for this element is then taken out of the document.
 */
export const stage = globalThis.document?.getElementById("program") ?? lobby;
