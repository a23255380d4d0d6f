import { firstLetter } from "@/base/letters";

const STOCK_AVATARS = new Set(["f", "m"].flatMap((who) => Array.from({ length: 10 }, (_, at) => `${who}${at + 1}`)));

/** The path of a stock avatar, or "" when there is none of that id. `programFile` makes an address of it. */
export const avatarSrc = (id: string): string => (STOCK_AVATARS.has(id) ? `/avatars/avatar-${id}.svg` : "");

/** The first letters of the first two words of a name. */
export const initials = (name: string): string =>
  name.split(/\s+/).map(firstLetter).filter(Boolean).slice(0, 2).join("").toUpperCase() || "?";
