import type { Bytes } from "../../cipher/base64";
import type { Fields } from "../../journal/journalOps";
import type { RecordStore } from "../../record/recordStore";
import { NOT_A_BACKUP, Refusal } from "./refusals";

/** The fields of a backup that hold a whole business. */
const LONG = ["data", "owner", "staff"];

/** A JSON file, taken apart. That of a large shop is longer than a text may be, so it never becomes one. */
export interface BackupParts {
  /** All but the long fields and lists. */
  fields: Fields;
  /** A long field, still as a file; null unless it holds an object. */
  file(name: string): Blob | null;
  /** The same, read. Only one of them can be. */
  document(name: string): Promise<Fields | null>;
}

const utf8 = (bytes: Bytes) => new TextDecoder().decode(bytes);
const opensObject = (bytes: Bytes) => /^\s*\{/.test(utf8(bytes.subarray(0, 1000)));

/** Throws when the file is no JSON, and refuses JSON that is no object. */
export async function backupParts(file: Blob, records: RecordStore): Promise<BackupParts> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  if (!opensObject(bytes)) {
    JSON.parse(utf8(bytes));
    throw new Refusal(NOT_A_BACKUP);
  }
  const { text, fields: found } = await records.findFields({ text: bytes });
  const rest = utf8(text.subarray(found.at(-1)?.edges.at(-1) ?? 0));
  if (!/^[{[\]\s]*\}\s*$/.test(rest)) throw new SyntaxError("The file goes on after its end.");

  const fields = new Map<string, unknown>();
  const long = new Map<string, [from: number, to: number]>();
  for (const { name, isList, edges } of found) {
    if (isList) continue;
    const value = text.subarray(edges[0] + 1, edges[1]);
    if (!LONG.includes(name)) fields.set(name, JSON.parse(utf8(value)));
    else if (opensObject(value)) long.set(name, [edges[0] + 1, edges[1]]);
  }
  return {
    fields: Object.fromEntries(fields),
    file: (name) => (long.has(name) ? file.slice(...long.get(name)!) : null),
    document: async (name) => (long.has(name) ? records.readText(text.subarray(...long.get(name)!)) : null),
  };
}
