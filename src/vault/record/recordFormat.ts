import { type CipherBytes, type CipherText } from "../cipher/cipher";
import { toBase64File } from "../cipher/base64";
import { isFields } from "../journal/journalOps";
import { type SealedCopy, copyBytes } from "../keeper/sealedCopy";
import type { RecordHead, StoredHead } from "./vaultRecord";
import { knownWhole } from "./wholeFile";

/**
 * A record as it is kept. Its encrypted copies can be longer than a text may be, so they stay files (Blobs) that are
 * read only when needed; each holds the JSON text of its `CipherText`.
 */
export interface VaultRecord {
  head: RecordHead;
  owner: Blob | null;
  staff: Blob | null;
  /** The text of a record that cannot be read. It stays as it is. */
  damaged?: Blob;
  /** Read from the oldest form, which opens only as long as the device keeps its salt. */
  oldest?: true;
}

/** Where the copies lie within a record's text, noted beside it so that a long record need not be read to be listed. */
export interface RecordMap {
  head: RecordHead;
  owner: [from: number, to: number] | null;
  staff: [from: number, to: number] | null;
}

const isSealed = (value: unknown): value is CipherText =>
  isFields(value) && typeof value.iv === "string" && typeof value.data === "string";

const isNumber = (value: unknown) => value === undefined || Number.isSafeInteger(value);
const soundMark = <T>(mark: T) => (isFields(mark) && isNumber(mark.seq) && isNumber(mark.srv) ? mark : undefined);

/** The head of a record as it was stored: others can write there too. */
const soundHead = ({ salt, wraps, ownerWrap, jw, ...more }: Partial<RecordHead>): RecordHead => ({
  ...more,
  salt: typeof salt === "string" ? salt : "",
  wraps: isFields(wraps) ? wraps : {},
  ownerWrap: isSealed(ownerWrap) ? ownerWrap : null,
  ...(isFields(jw) && { jw: { owner: soundMark(jw.owner), staff: soundMark(jw.staff) } }),
});

export const damagedRecord = (text: string | Blob): VaultRecord => ({
  head: soundHead({}),
  owner: null,
  staff: null,
  damaged: new Blob([text]),
});

export const headOf = ({ head, owner, staff }: VaultRecord): StoredHead => ({
  ...head,
  owner: owner !== null,
  staff: staff !== null,
});

/** The JSON text of an encrypted copy. */
export const joinCopy = ({ iv, data }: SealedCopy): Blob =>
  new Blob([`{"iv":${JSON.stringify(iv)},"data":"`, data, '"}']);

export const copyOf = ({ iv, bytes }: CipherBytes): Blob =>
  knownWhole(joinCopy({ iv, data: new Blob(toBase64File(bytes)) }));

/** The start of a copy's text, up to its long part. */
const START = /^\{"iv":"([^"]*)","data":"/;

/** A stored copy as it goes to a server. Nothing is read but its start. */
export async function splitCopy(copy: Blob): Promise<SealedCopy> {
  const start = START.exec(await copy.slice(0, 100).text());
  if (!start) throw new Error("This is no encrypted copy.");
  return { iv: start[1], data: copy.slice(start[0].length, copy.size - 2) };
}

export const readCopy = async (copy: Blob): Promise<CipherBytes> => copyBytes(await splitCopy(copy));

/** Writes a record's text, and notes where its copies lie. */
export function composeRecord({ head, owner, staff, damaged }: VaultRecord): { text: Blob; map?: RecordMap } {
  if (damaged) return { text: damaged };
  const { salt, wraps, ownerWrap, jw } = head;
  const start = `{"v":2,"salt":${JSON.stringify(salt)},"owner":`;
  const middle = ',"staff":';
  const end = `,"wraps":${JSON.stringify(wraps)},"ownerWrap":${JSON.stringify(ownerWrap)}`;
  const text = new Blob([
    start,
    owner ?? "null",
    middle,
    staff ?? "null",
    end,
    jw ? `,"jw":${JSON.stringify(jw)}}` : "}",
  ]);
  const ownerAt = new TextEncoder().encode(start).length;
  const ownerEnd = ownerAt + (owner?.size ?? 4);
  const staffAt = ownerEnd + middle.length;
  const map: RecordMap = {
    head,
    owner: owner && [ownerAt, ownerEnd],
    staff: staff && [staffAt, staffAt + staff.size],
  };
  return { text, map };
}

/** Null when the map is of another text: anybody at a shared PC could have put one there. */
export function recordFromMap(text: Blob, { head, owner, staff }: RecordMap): VaultRecord | null {
  if (!isFields(head) || ![owner, staff].every((place) => place === null || Array.isArray(place))) return null;
  const record = {
    head: soundHead(head),
    owner: owner && text.slice(...owner),
    staff: staff && text.slice(...staff),
  };
  return composeRecord(record).text.size === text.size ? record : null;
}

/**
 * Reads a record's text. A business's record never counts as nothing: one that cannot be read is damaged. The oldest form
 * is the owner's copy alone, which was made with the salt of the device.
 */
export function parseRecord(text: string, deviceSalt: string): VaultRecord {
  try {
    const record = JSON.parse(text) as Partial<Record<"owner" | "staff", CipherText | null>> &
      Partial<RecordHead & CipherText>;
    const copy = (sealed: unknown) =>
      isSealed(sealed) ? new Blob([JSON.stringify({ iv: sealed.iv, data: sealed.data })]) : null;
    const { salt, wraps, ownerWrap, jw } = record;
    if (isSealed(record))
      return { head: soundHead({ salt: salt || deviceSalt }), owner: copy(record), staff: null, oldest: true };
    const [owner, staff] = [copy(record.owner), copy(record.staff)];
    return owner || staff ? { head: soundHead({ salt, wraps, ownerWrap, jw }), owner, staff } : damagedRecord(text);
  } catch {
    return damagedRecord(text);
  }
}
