import { MB } from "../services.ts";
import { chunksOf, parseBody } from "./body.ts";
import type { Fields } from "./input.ts";
import { badInput } from "./refusal.ts";

const [QUOTE, BACKSLASH, COLON, COMMA] = Buffer.from('"\\:,');
const OPENING = Buffer.from("{[");
const CLOSING = Buffer.from("}]");

const LARGEST_BODY = 256 * MB;

/** All that stands beside the ciphertext is a few short fields. */
const LONGEST_REST = 64 * 1024;

/**
 * Reads a JSON object whose `field` holds ciphertext, as one text or a list of texts, without ever holding it whole:
 * the ciphertext goes to `append` in pieces of 1 MB, and the object is returned with empty texts in its place.
 */
export async function readLongBody(
  request: Request,
  field: string,
  append: (piece: string) => Promise<void>,
): Promise<Fields> {
  const splitter = createSplitter(field);
  let waiting: Buffer[] = [];
  let size = 0;
  let total = 0;

  async function store() {
    const piece = Buffer.concat(waiting).toString("latin1");
    // It is sent back between quotes as it stands, so it may hold nothing that JSON escapes.
    if (/[^ -[\]-~]/.test(piece)) throw badInput(`${field} must be base64.`);
    total += size;
    [waiting, size] = [[], 0];
    await append(piece);
  }

  for await (const chunk of chunksOf(request, LARGEST_BODY))
    for (let run of splitter.ciphertextIn(chunk))
      while (run.length > 0) {
        const taken = run.subarray(0, MB - size);
        waiting.push(taken);
        size += taken.length;
        run = run.subarray(taken.length);
        if (size === MB) await store();
      }
  if (size > 0) await store();

  const body = parseBody(splitter.rest());
  if (total === 0) throw badInput(`${field} is missing.`);
  if ([body[field]].flat().some((part) => part !== "")) throw badInput(`${field} must be base64.`);
  return body;
}

// Knows just enough of JSON to tell where the texts of one top-level field are; `JSON.parse` judges the rest.
function createSplitter(field: string) {
  const rest: number[] = [];
  let inside: "nothing" | "text" | "escape" | "ciphertext" = "nothing";
  let depth = 0;
  let textStart = 0;
  let lastText = "";
  let inField = false;
  let seen = false;

  function beginValue() {
    inField = lastText === `"${field}"`;
    if (inField && seen) throw badInput(`${field} is given twice.`);
    seen ||= inField;
  }

  function step(byte: number) {
    if (inside === "escape") inside = "text";
    else if (inside !== "nothing") inside = byte === QUOTE ? "nothing" : byte === BACKSLASH ? "escape" : inside;
    else if (byte === QUOTE) [inside, textStart] = [inField ? "ciphertext" : "text", rest.length];
    else if (OPENING.includes(byte)) depth++;
    else if (CLOSING.includes(byte)) depth--;
    else if (depth === 1 && byte === COLON) beginValue();
    else if (depth === 1 && byte === COMMA) inField = false;
    if (rest.push(byte) > LONGEST_REST) throw badInput(`Only ${field} may be long.`);
    if (byte === QUOTE && inside === "nothing") lastText = Buffer.from(rest.slice(textStart)).toString();
  }

  function* ciphertextIn(chunk: Buffer): Generator<Buffer> {
    for (let at = 0; at < chunk.length; at++) {
      if (inside === "ciphertext") {
        const end = chunk.indexOf(QUOTE, at);
        yield chunk.subarray(at, end < 0 ? undefined : end);
        if (end < 0) return;
        at = end;
      }
      step(chunk[at]);
    }
  }

  return { ciphertextIn, rest: () => Buffer.from(rest) };
}
