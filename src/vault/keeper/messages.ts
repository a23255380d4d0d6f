import type { Bytes } from "../cipher/base64";

export interface Call {
  id: number;
  name: string;
  values: unknown[];
}

export interface Answer {
  id: number;
  result?: unknown;
  error?: string;
}

/** The text of a document is too long to copy: it leaves the sender with the message. */
export function handedOver(value: unknown): StructuredSerializeOptions {
  const document = (value as { document?: Bytes } | undefined)?.document;
  return { transfer: document ? [document.buffer] : [] };
}
