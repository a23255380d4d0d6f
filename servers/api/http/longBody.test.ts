/*
 * Feeds readLongBody with streamed bodies cut at chosen places, and collects the pieces it hands
 * on beside the object it returns. The result may not depend on where a chunk ends.
 */
import { expect, it } from "vitest";
import { MB } from "../services.ts";
import { readLongBody } from "./longBody.ts";

function requestOf(chunks: Iterable<Uint8Array>) {
  // One chunk is handed over per pull, so the reader meets exactly the boundaries that the test
  // chose.
  const source = chunks[Symbol.iterator]();
  const body = new ReadableStream({
    pull(stream) {
      const { done, value } = source.next();
      if (done) stream.close();
      else stream.enqueue(value);
    },
  });
  // A request with a stream as its body is refused by the platform unless duplex is "half".
  return new Request("http://api.test", { method: "PUT", body, duplex: "half" } as RequestInit);
}

async function read(json: string, chunkSize: number) {
  const bytes = Buffer.from(json);
  const count = Math.ceil(bytes.length / chunkSize);
  const chunks = Array.from({ length: count }, (_, n) => bytes.subarray(n * chunkSize, (n + 1) * chunkSize));
  const pieces: string[] = [];
  const body = await readLongBody(requestOf(chunks), "data", async (piece) => void pieces.push(piece));
  return { body, pieces };
}

it.each([
  ['{"iv":"x","data":"QUJD","salt":"s"}', { iv: "x", data: "", salt: "s" }],
  ['{ "data" :\n [ "QU", "", "JD" ] , "seq": 7 }', { data: ["", "", ""], seq: 7 }],
  [
    '{"a":"data","b":{"data":"no"},"c":"\\",\\"data\\":\\"₹\\\\","data":"QUJD"}',
    { a: "data", b: { data: "no" }, c: '","data":"₹\\', data: "" },
  ],
])("takes the ciphertext out of %s wherever the chunks end", async (json, body) => {
  // At size 1 every escape, and the three bytes of "₹", are split between chunks.
  for (let size = 1; size <= json.length; size++) expect(await read(json, size)).toEqual({ body, pieces: ["QUJD"] });
});

it("cuts pieces of 1 MB", async () => {
  // Chunks of 1.5 MB do not line up with pieces of 1 MB, so pieces must be cut and joined across
  // them.
  const { pieces } = await read(`{"data":"${"A".repeat(2 * MB + 5)}"}`, 1.5 * MB);
  expect(pieces.map((piece) => piece.length)).toEqual([MB, MB, 5]);
});

it.each([
  '{"data":"QUJD"',
  '{"data":"QUJD","data":"RUZH"}',
  '{"data":"QU\\",\\"ok\\":false"}',
  '{"data":"QU\nJD"}',
  '{"data":{"a":"QUJD"}}',
  '{"data":["QUJD",5]}',
  '{"data":""}',
  '["data","QUJD"]',
  "",
])("refuses %j", async (json) => {
  await expect(read(json, 4)).rejects.toMatchObject({ status: 400, code: "BAD_INPUT" });
});

it("refuses a body that turns out longer than 256 MB", async () => {
  // The nine opening bytes push the body past 256 MB only in the last chunk.
  const chunks = [Buffer.from('{"data":"'), ...Array<Buffer>(256).fill(Buffer.alloc(MB, "A"))];
  await expect(readLongBody(requestOf(chunks), "data", async () => {})).rejects.toMatchObject({ status: 413 });
});
