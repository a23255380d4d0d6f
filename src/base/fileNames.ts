import { lettersOf } from "./letters";

/** A disk takes 255 bytes, of which a browser needs some for its own ending while it writes. */
const ROOM = 200;
const ROOM_AT_END = 60;

/** A file's name, cut in the middle when it is too long for a disk: date and ending stay, and every letter is whole. */
export function fittingFileName(name: string): string {
  if (bytesOf(name) <= ROOM) return name;
  const letters = lettersOf(name);
  const end = firstThatFit(letters.toReversed(), ROOM_AT_END).reverse();
  return [...firstThatFit(letters, ROOM - ROOM_AT_END), ...end].join("");
}

/** Letters of Indian scripts take three bytes for each character. */
const bytesOf = (text: string) => new TextEncoder().encode(text).length;

function firstThatFit(letters: string[], room: number): string[] {
  let bytes = 0;
  return letters.slice(
    0,
    letters.findIndex((letter) => (bytes += bytesOf(letter)) > room),
  );
}
