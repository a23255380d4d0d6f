import { APP_NAME } from "@/base/config";

export const UNREADABLE = "Could not read that file.";
export const NOT_A_BACKUP = `Not a valid ${APP_NAME} backup file.`;
export const DAMAGED = "This backup is damaged. Try another one.";
export const WRONG_SECRET = "That PIN or passphrase does not open this backup.";

/** A file is turned away, with words for the owner. */
export class Refusal extends Error {}
