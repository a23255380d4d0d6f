import { inOneGo } from "@/base/steps";
import type { Bytes } from "../cipher/base64";
import type { Fields } from "../journal/journalOps";

/** One field in a document's JSON text. Its values, the one or all of its list, each lie between two edges. */
interface FieldText {
  name: string;
  isList: boolean;
  edges: number[];
}

/**
 * Bytes that are read in one go. As one text a large business takes twice as long, and twice its size in memory; as many
 * thousand, clearing them away later holds up the page.
 */
const AT_ONCE = 256_000;

const [QUOTE, BACKSLASH, COMMA, COLON, OPEN_LIST, END_LIST, OPEN_FIELDS, END_FIELDS] = new TextEncoder().encode(
  '"\\,:[]{}',
);

/** The name of a field with its one value, or with all of its list. */
export type FieldValues = [name: string, values: unknown[]];

interface Parsed {
  document: Fields;
  found: FieldValues[];
}

/** Reads a decrypted document. `found` is what was made of each of its `valueTexts`, in the same order. */
export function parseDocument(text: Bytes): Parsed {
  return inOneGo(parsingDocument(text, findFields(text)));
}

/** The same in small steps, once its fields are found. */
export function* parsingDocument(text: Bytes, fields: FieldText[]): Generator<void, Parsed> {
  const utf8 = new TextDecoder();
  const found: FieldValues[] = [];
  for (const { name, edges } of fields) {
    const values: unknown[] = [];
    for (let from = 0, to = 1; to < edges.length; from = to++) {
      while (to + 1 < edges.length && edges[to] - edges[from] < AT_ONCE) to++;
      const some = JSON.parse(`[${utf8.decode(text.subarray(edges[from] + 1, edges[to]))}]`) as unknown[];
      if (some.length !== to - from) throw new Error("This is no document.");
      values.push(...some);
      yield;
    }
    found.push([name, values]);
  }
  const document = Object.fromEntries(
    found.map(([name, values], at) => [name, fields[at].isList ? values : values[0]]),
  );
  return { document, found };
}

/** The text of each value of a document, with a list counting as its elements. Nothing is copied. */
export const valueTexts = (text: Bytes): Bytes[] =>
  findFields(text).flatMap(({ edges }) => edges.slice(1).map((to, at) => text.subarray(edges[at] + 1, to)));

/** Finds the commas and brackets that part fields and the elements of their lists. */
export function findFields(text: Bytes): FieldText[] {
  const between = (from: number, to: number) => new TextDecoder().decode(text.subarray(from + 1, to));
  const fields: FieldText[] = [];
  let field: FieldText | null = null;
  let start = 0;
  let depth = 0;
  for (let at = 0; at < text.length; at++) {
    const sign = text[at];
    if (sign === QUOTE) at = endOfQuote(text, at);
    else if (sign === OPEN_LIST || sign === OPEN_FIELDS) {
      if (++depth === 1 && sign === OPEN_LIST) break;
      if (depth === 1) start = at;
      if (depth === 2 && field && sign === OPEN_LIST) Object.assign(field, { isList: true, edges: [at] });
    } else if (depth > 2) depth -= Number(sign === END_LIST || sign === END_FIELDS);
    else if (depth === 2) {
      if (sign === END_LIST || sign === END_FIELDS) depth--;
      if (!field?.isList) continue;
      const endsLast = sign === END_LIST && between(field.edges.at(-1)!, at).trim() !== "";
      if (sign === COMMA || endsLast) field.edges.push(at);
    } else if (sign === COLON) {
      field = { name: JSON.parse(between(start, at)) as string, isList: false, edges: [at] };
      fields.push(field);
    } else if (depth === 1 && (sign === COMMA || sign === END_FIELDS)) {
      if (field && !field.isList) field.edges.push(at);
      if (sign === END_FIELDS) return fields;
      start = at;
    }
  }
  throw new Error("This is no document.");
}

function endOfQuote(text: Bytes, start: number): number {
  let at = start + 1;
  while (at < text.length && text[at] !== QUOTE) at += text[at] === BACKSLASH ? 2 : 1;
  return at;
}
