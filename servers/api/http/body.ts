import { MB } from "../services.ts";
import { record, type Fields } from "./input.ts";
import { badInput, Refusal } from "./refusal.ts";

/** Without these no JSON holds more than one value. */
const MARKS = Buffer.from("{[,");
/** More of them than any honest request of this size holds; to parse so many takes 10 ms. */
const MARKS_PER_MB = 50_000;

const tooLarge = (what: string) => new Refusal(413, "TOO_LARGE", `The request ${what}.`);

/** The body as it arrives; 413 as soon as it is known to be longer than `most` bytes. */
export async function* chunksOf(request: Request, most: number): AsyncGenerator<Buffer> {
  const tooLong = () => tooLarge(`is larger than ${most / MB} MB`);
  if (Number(request.headers.get("content-length")) > most) throw tooLong();
  const reader = request.body?.getReader();
  let size = 0;
  while (reader) {
    const { done, value } = await reader.read().catch(() => {
      throw badInput("The request broke off.");
    });
    if (done) return;
    size += value.length;
    if (size > most) throw tooLong();
    yield Buffer.from(value.buffer, value.byteOffset, value.length);
  }
}

/**
 * The JSON object of a request. All other requests wait while it is parsed, which takes long for many small values and
 * not for a few long texts: so `marks` limits what could separate values.
 */
export async function readJson(request: Request, most = MB, marks = (most / MB) * MARKS_PER_MB): Promise<Fields> {
  const chunks = [];
  for await (const chunk of chunksOf(request, most)) {
    for (const mark of MARKS)
      for (let at = chunk.indexOf(mark); at >= 0; at = chunk.indexOf(mark, at + 1))
        if (--marks < 0) throw tooLarge("holds too many values");
    chunks.push(chunk);
  }
  return parseBody(Buffer.concat(chunks));
}

/** These bytes as a JSON object. */
export function parseBody(bytes: Buffer): Fields {
  let parsed: unknown;
  try {
    parsed = JSON.parse(bytes.toString());
  } catch {
    throw badInput("The request is not JSON.");
  }
  return record(parsed, "The request");
}
