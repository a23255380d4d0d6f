import { inOneGo } from "@/base/steps";
import type { Bytes } from "../cipher/base64";
import type { Fields } from "../journal/journalOps";
import { DEEPEST, withoutDeep } from "../journal/nesting";
import { asciiJson, readJson } from "./asciiJson";

/** One field in a document's JSON text. Its values, the one or all of its list, each lie between two edges. */
export interface FieldText {
  name: string;
  isList: boolean;
  edges: number[];
  /** Something in it may be nested too deep. */
  isDeep?: true;
}

/**
 * Some values of one field as a JSON list, ready for the page to parse. A field with a long list comes in several pieces.
 */
export interface Piece {
  name: string;
  isList: boolean;
  isFirst: boolean;
  count: number;
  list: string;
  isDeep?: true;
}

/** The name of a field with its one value, or with all of its list. */
export type FieldValues = [name: string, values: unknown[]];

/** Bytes of a piece. As one text a large business takes twice as long to read, and twice its size in memory. */
const AT_ONCE = 250_000;

const [SPACE, QUOTE, BACKSLASH, COMMA, COLON, OPEN_LIST, END_LIST, OPEN_FIELDS, END_FIELDS] = new TextEncoder().encode(
  ' "\\,:[]{}',
);

interface Parsed {
  document: Fields;
  found: FieldValues[];
}

/** Reads a decrypted document. `found` is what was made of each of its `valueTexts`, in the same order. */
export function parseDocument(text: Bytes): Parsed {
  const reader = createReader();
  for (const piece of piecesOf(text)) reader.add(piece);
  return reader.parsed();
}

/** Puts a document together from its pieces. */
export function createReader() {
  const found: FieldValues[] = [];
  const lists: boolean[] = [];
  const deep = new Set<number>();
  const valueAt = ([, values]: FieldValues, at: number) => (lists[at] ? values : values[0]);
  return {
    add({ name, isList, isFirst, count, list, isDeep }: Piece) {
      const values = JSON.parse(list) as unknown[];
      if (values.length !== count) throw new Error("This is no document.");
      if (isFirst) {
        found.push([name, values]);
        lists.push(isList);
      } else for (const value of values) found.at(-1)![1].push(value);
      if (isDeep) deep.add(found.length - 1);
    },
    parsed: (): Parsed => ({
      document: Object.fromEntries(
        found.map((field, at) => [field[0], deep.has(at) ? withoutDeep(valueAt(field, at)) : valueAt(field, at)]),
      ),
      found,
    }),
  };
}

/** Takes a document apart, each piece as soon as its end is found. At the end `fields` holds the places of all values. */
export function* piecesOf(text: Bytes, fields: FieldText[] = []): Generator<Piece, void> {
  const search = findingFields(text, fields);
  let place = 0;
  let from = 0;
  for (let isDone = false; !isDone;) {
    isDone = search.next().done === true;
    while (place < fields.length) {
      const { name, isList, edges, isDeep } = fields[place];
      const isWhole = isDone || place < fields.length - 1;
      let to = from;
      while (to + 1 < edges.length && edges[to] - edges[from] < AT_ONCE) to++;
      if (!isWhole && edges[to] - edges[from] < AT_ONCE) break;
      const list = `[${asciiJson(text.subarray(edges[from] + 1, edges[to]))}]`;
      yield { name, isList, isFirst: from === 0, count: to - from, list, isDeep };
      from = to;
      if (isWhole && to + 1 >= edges.length) {
        place++;
        from = 0;
      }
    }
  }
}

export type ValueTexts = ReturnType<typeof valueTexts>;

/**
 * The text of each value of a document once its fields are found, with a list counting as its elements. Nothing is copied,
 * and each is cut out when it is asked for: tens of thousands of them would keep the memory being cleared.
 */
export function valueTexts(text: Bytes, fields: FieldText[]) {
  const from = Uint32Array.from(fields.flatMap(({ edges }) => edges.slice(0, -1)));
  const to = Uint32Array.from(fields.flatMap(({ edges }) => edges.slice(1)));
  return {
    count: from.length,
    at: (place: number): Bytes => text.subarray(from[place] + 1, to[place]),
  };
}

export function findFields(text: Bytes): FieldText[] {
  const fields: FieldText[] = [];
  inOneGo(findingFields(text, fields));
  return fields;
}

/** Finds the commas and brackets that part fields and the elements of their lists, in steps. */
function* findingFields(text: Bytes, fields: FieldText[]): Generator<void, void> {
  let field: FieldText | null = null;
  let start = 0;
  let depth = 0;
  let since = 0;
  for (let at = 0; at < text.length; at++) {
    const sign = text[at];
    if (sign === QUOTE) at = endOfQuote(text, at);
    else if (sign === OPEN_LIST || sign === OPEN_FIELDS) {
      if (++depth === 1 && sign === OPEN_LIST) break;
      if (depth > DEEPEST && field) field.isDeep = true;
      if (depth === 1) start = at;
      if (depth === 2 && field && sign === OPEN_LIST) Object.assign(field, { isList: true, edges: [at] });
    } else if (depth > 2) depth -= Number(sign === END_LIST || sign === END_FIELDS);
    else if (depth === 2) {
      if (sign === END_LIST || sign === END_FIELDS) depth--;
      if (!field?.isList) continue;
      const endsLast = sign === END_LIST && !isBlank(text.subarray(field.edges.at(-1)! + 1, at));
      if (sign === COMMA || endsLast) field.edges.push(at);
      if (at - since < AT_ONCE) continue;
      yield;
      since = at;
    } else if (sign === COLON) {
      field = { name: readJson(text.subarray(start + 1, at)) as string, isList: false, edges: [at] };
      fields.push(field);
    } else if (depth === 1 && (sign === COMMA || sign === END_FIELDS)) {
      if (field && !field.isList) field.edges.push(at);
      if (sign === END_FIELDS) return;
      start = at;
    }
  }
  throw new Error("This is no document.");
}

const isBlank = (text: Bytes) => text.every((sign) => sign <= SPACE);

function endOfQuote(text: Bytes, start: number): number {
  let at = start + 1;
  while (at < text.length && text[at] !== QUOTE) at += text[at] === BACKSLASH ? 2 : 1;
  return at;
}
