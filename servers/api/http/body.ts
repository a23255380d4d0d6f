import { MB } from "../services.ts";
import { record, type Fields } from "./input.ts";
import { badInput, Refusal } from "./refusal.ts";

const LARGEST_BODY = 256 * MB;

/** The body as it arrives; 413 as soon as it is known to be longer than `most` bytes. */
export async function* chunksOf(request: Request, most = LARGEST_BODY): AsyncGenerator<Buffer> {
  const tooLarge = () => new Refusal(413, "TOO_LARGE", `The request is larger than ${most / MB} MB.`);
  if (Number(request.headers.get("content-length")) > most) throw tooLarge();
  const reader = request.body?.getReader();
  let size = 0;
  while (reader) {
    const { done, value } = await reader.read().catch(() => {
      throw badInput("The request broke off.");
    });
    if (done) return;
    size += value.length;
    if (size > most) throw tooLarge();
    yield Buffer.from(value.buffer, value.byteOffset, value.length);
  }
}

/** The JSON object of a request. */
export async function readJson(request: Request, most?: number): Promise<Fields> {
  const chunks = [];
  for await (const chunk of chunksOf(request, most)) chunks.push(chunk);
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
