export const DECLARATION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
export const SCHEMAS = "http://schemas.openxmlformats.org";
export const SPREADSHEET = `${SCHEMAS}/spreadsheetml/2006/main`;

// oxlint-disable-next-line no-control-regex
const UNWRITABLE = /[\x00-\x08\x0b\x0c\x0e-\x1f\ufffe\uffff]/g;
const SPECIAL = new RegExp(`[&<>"']|${UNWRITABLE.source}`, "g");
const ENTITIES: Record<string, string> = { "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;", "'": "&apos;" };

/** A text without the characters that XML cannot carry in any form. */
export const writable = (text: string) => text.replace(UNWRITABLE, "");

/** Makes a text safe between XML tags and inside an attribute. */
export const xmlText = (text: string) => text.replace(SPECIAL, (character) => ENTITIES[character] ?? "");
