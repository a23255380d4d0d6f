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

/** A long text is not copied: it leaves the sender with the message. */
export function handedOver(value: unknown): StructuredSerializeOptions {
  const text = (value as { text?: unknown } | null | undefined)?.text;
  return { transfer: text instanceof Uint8Array ? [text.buffer] : [] };
}
