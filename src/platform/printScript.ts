/**
 * The only script a printed document may carry: it opens the print dialog once the page, with its pictures, is there.
 * The content policy admits exactly this text, so a document takes it as it stands or leaves it out.
 */
export const PRINT_SCRIPT = `addEventListener("load", () => setTimeout(() => print(), 350));`;
