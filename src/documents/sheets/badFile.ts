export const LARGE_FILE = "This file is too large.";
export const DAMAGED_FILE = "This file is damaged.";

/** Compare with `file.size` before the file is read. */
export const MAX_FILE_BYTES = 25 * 2 ** 20;

/** A file that cannot be used. The message is meant for the user. */
export class BadFile extends Error {}
