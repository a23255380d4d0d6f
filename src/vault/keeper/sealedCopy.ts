import { fromBase64File } from "../cipher/base64";
import type { CipherBytes, CipherText } from "../cipher/cipher";
import type { Fields } from "../journal/journalOps";
import { findFields } from "./documentText";

/** A whole encrypted document on its way to or from a server. Its base64 is a file, which the page never decodes. */
export interface SealedCopy {
  iv: string;
  data: Blob;
}

/** An owner's copy, with the salt of the key that opens it. */
export interface OwnerCopy extends SealedCopy {
  salt: string;
}

/** An owner's copy as it goes to the cloud: with the keys of the business, under the same secret and salt. */
export interface CopyWithKeys extends OwnerCopy {
  ownerWrap: CipherText | null;
}

export type OwnersKey = { secret: string; salt: string };
export type CopyKey = OwnersKey | { businessKey: string };

const [QUOTE, BACKSLASH] = new TextEncoder().encode('"\\');

export const copyBytes = async ({ iv, data }: SealedCopy): Promise<CipherBytes> => ({
  iv,
  bytes: await fromBase64File(data),
});

/** Takes a server's JSON reply apart: its long text `data` as a file, and all its other fields. */
export async function readSealed(reply: Blob): Promise<{ fields: Fields; data: Blob | null }> {
  const text = new Uint8Array(await reply.arrayBuffer());
  const parse = (bytes: Uint8Array) => new TextDecoder().decode(bytes);
  const edges = findFields(text).find(({ name }) => name === "data")?.edges;
  const [from, to] = edges ? [text.indexOf(QUOTE, edges[0]) + 1, text.lastIndexOf(QUOTE, edges.at(-1))] : [0, 0];
  const isPlain = edges && from > 0 && from < to && to < edges[1] && !text.subarray(from, to).includes(BACKSLASH);
  const { data, ...fields } = JSON.parse(
    isPlain ? parse(text.subarray(0, from)) + parse(text.subarray(to)) : parse(text),
  ) as Fields;
  if (isPlain) return { fields, data: reply.slice(from, to) };
  return { fields, data: data && typeof data === "string" ? new Blob([data]) : null };
}

/** Characters of one part of a snapshot as it is sent. */
const PART = 1_800_000;

/** The JSON that sends a snapshot, made of slices of the stored copy. Each slice waits for the browser: not on the page. */
export function snapshotBody(seq: number, kid: string, { iv, data }: SealedCopy, proof?: string): Blob {
  const parts: BlobPart[] = [];
  for (let from = 0; from < data.size; from += PART)
    parts.push(from > 0 ? ',"' : '"', data.slice(from, from + PART), '"');
  return new Blob([JSON.stringify({ seq, kid, iv, proof }).slice(0, -1), ',"parts":[', ...parts, "]}"]);
}
