import type { Bytes } from "../cipher/base64";
import { type FieldText, type Piece, piecesOf } from "./documentText";

interface Reading {
  text: Bytes;
  /** Those found so far. */
  fields: FieldText[];
  pieces: Generator<Piece, void>;
}

/** Opened texts that the page reads piece by piece, each by its number. */
export function createReadings() {
  const readings = new Map<number, Reading>();
  let count = 0;

  return {
    begin(text: Bytes): number {
      const fields: FieldText[] = [];
      readings.set(++count, { text, fields, pieces: piecesOf(text, fields) });
      return count;
    },

    /** The next piece, or null at the end. Throws when the text is no document. */
    next: (reading: number): Piece | null => readings.get(reading)!.pieces.next().value ?? null,

    end(reading: number): Reading {
      const ended = readings.get(reading)!;
      readings.delete(reading);
      return ended;
    },
  };
}
