import type { Bytes } from "../cipher/base64";
import { readJson } from "./asciiJson";
import { createTextBuffer } from "./textBuffer";
import type { Boxing } from "../staff/boxing";
import { isBoxed } from "../staff/ownerOnly";
import type { Fields } from "../journal/journalOps";
import type { ValueTexts } from "./documentText";

/**
 * A document as the page describes it to the keeper: each record by the number under which the keeper learnt its text.
 * So a save sends what changed since the last one, whatever the size of the business.
 */
export type TextLayout = [name: string, value: { text: string } | { record: number } | { records: Uint32Array }][];

/** JSON, or its UTF-8 where it was read from the device. */
type Text = string | Bytes;

interface RecordText {
  text: Text;
  /** The same record as staff may store it, made for this collection and key. */
  boxed?: { by: string; text: string };
}

/** The records of a business as it was opened, numbered from `first` on. */
interface OpenedTexts {
  first: number;
  texts: ValueTexts;
  /** The same as staff may store them. */
  boxed?: { key: string; texts: ValueTexts };
}

/** Records put together or sealed in one go. */
const AT_ONCE = 100;
const COMMA = new TextEncoder().encode(",");

const parse = (text: Text) => (typeof text === "string" ? JSON.parse(text) : readJson(text)) as Fields;

/** Thrown when the page names a record that was never learnt or is forgotten: it has to send them all again. */
export class UnknownRecord extends Error {}

/** The texts of records, kept from save to save. */
export function createTextCache(boxing: Boxing) {
  let pieces = new Map<number, RecordText>();
  let opened: OpenedTexts | null = null;
  const buffer = createTextBuffer();

  /** The place of a record among those that were opened, or -1. */
  const placeOf = (record: number): number => {
    const place = opened ? record - opened.first : -1;
    return place < (opened?.texts.count ?? 0) ? place : -1;
  };

  function plain(record: number): Text {
    const place = placeOf(record);
    if (place >= 0) return opened!.texts.at(place);
    const piece = pieces.get(record);
    if (!piece) throw new UnknownRecord();
    return piece.text;
  }

  /** The record as staff may store it: as the disk has it, as it was sealed before, or sealed now. */
  function boxedText(collection: string, record: number, key: string): Text | Promise<Text> {
    const place = placeOf(record);
    // Staff could have written to the disk: what the owner vouches for comes from his own copy.
    const isVouched = collection === "business" || collection === "staff";
    if (place >= 0 && !isVouched && opened!.boxed?.key === key) return opened!.boxed.texts.at(place);
    const piece = pieces.get(record) ?? { text: plain(record) };
    const by = `${collection} ${key}`;
    if (piece.boxed?.by === by) return piece.boxed.text;
    return Promise.resolve(boxing.boxRecord(collection, parse(piece.text), key)).then((boxed) => {
      const text = JSON.stringify(boxed);
      pieces.set(record, { ...piece, boxed: { by, text } });
      return text;
    });
  }

  /** Only those that are sealed now take promises: one for each record of a business would fill the memory. */
  function boxedTexts(collection: string, records: number[], key: string): Text[] | Promise<Text[]> {
    const texts = records.map((record) => boxedText(collection, record, key));
    return texts.some((text) => text instanceof Promise)
      ? Promise.all(texts.map(async (text) => text))
      : (texts as Text[]);
  }

  return {
    /** Takes the texts of new records, numbered from `first` on. */
    learn(first: number, texts: string[]) {
      texts.forEach((text, at) => pieces.set(first + at, { text }));
    },

    /** Takes those of a business that was opened. */
    open(first: number, texts: ValueTexts) {
      opened = { first, texts };
    },

    /** The same as staff may store them, with the owner's parts sealed under this key. */
    openBoxed(texts: ValueTexts, key: string) {
      if (opened?.texts.count === texts.count) opened.boxed = { key, texts };
    },

    /**
     * The document's JSON text. With a key, the owner's parts of it are sealed. It stays valid until the next document
     * is written.
     */
    async write(layout: TextLayout, ownerOnlyKey: string | null): Promise<Bytes> {
      let length = 0;
      for (const [, value] of layout)
        if ("records" in value) for (const record of value.records) length += plain(record).length;
      buffer.begin(length);
      for (const [at, [name, value]] of layout.entries()) {
        const key = isBoxed(name) ? ownerOnlyKey : null;
        buffer.add(`${at === 0 ? "{" : ","}${JSON.stringify(name)}:`);
        if ("text" in value) buffer.add(value.text);
        else if ("record" in value)
          buffer.add(key ? (await boxedTexts(name, [value.record], key))[0] : plain(value.record));
        else {
          buffer.add("[");
          for (let from = 0; from < value.records.length; from += AT_ONCE) {
            const some = [...value.records.subarray(from, from + AT_ONCE)];
            const texts = key ? await boxedTexts(name, some, key) : some.map(plain);
            texts.forEach((text, place) => {
              if (from + place > 0) buffer.add(COMMA);
              buffer.add(text);
            });
          }
          buffer.add("]");
        }
      }
      buffer.add(layout.length === 0 ? "{}" : "}");
      return buffer.written();
    },

    /** Forgets the records that are no longer part of the document, once they are many. */
    tidy(layout: TextLayout) {
      const used = layout.flatMap(([, value]) => ("records" in value ? [value.records] : []));
      if (pieces.size < 2 * used.reduce((sum, records) => sum + records.length, 1000)) return;
      const kept = new Map<number, RecordText>();
      const keep = (record: number) => {
        const piece = pieces.get(record);
        if (piece) kept.set(record, piece);
      };
      for (const [, value] of layout) if ("record" in value) keep(value.record);
      for (const records of used) records.forEach(keep);
      pieces = kept;
    },

    forget() {
      pieces = new Map();
      opened = null;
      buffer.forget();
    },
  };
}
