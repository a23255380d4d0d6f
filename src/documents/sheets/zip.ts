import { Inflate } from "fflate";
import { BadFile, DAMAGED_FILE, LARGE_FILE, MAX_FILE_BYTES } from "./badFile";

const MAX_UNPACKED_BYTES = 200 * 2 ** 20;

export interface ZipEntry {
  name: string;
  /** Unpacks the entry and reads it as UTF-8. Throws a `BadFile` when it is not what was packed. */
  text(): string;
}

interface ListedFile {
  name: string;
  isDeflated: boolean;
  crc: number;
  size: number;
  packed: Uint8Array;
}

/** The entries of a ZIP archive, in its order. Throws a `BadFile` for an archive that is damaged or too large. */
export function readZip(bytes: Uint8Array): ZipEntry[] {
  if (bytes.length > MAX_FILE_BYTES) throw new BadFile(LARGE_FILE);
  const entries = orDamaged(() => directoryOf(bytes));
  if (entries.reduce((sum, entry) => sum + entry.size, 0) > MAX_UNPACKED_BYTES) throw new BadFile(LARGE_FILE);
  return entries.map((entry) => ({ name: entry.name, text: () => fromUtf8(orDamaged(() => unpack(entry))) }));
}

/** Bytes as text, without a byte-order mark. */
const fromUtf8 = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

function orDamaged<T>(read: () => T): T {
  try {
    return read();
  } catch (cause) {
    throw new BadFile(DAMAGED_FILE, { cause });
  }
}

const SIGNATURE = { end: 0x06054b50, wideEndLocator: 0x07064b50, listing: 0x02014b50 };
/** In a field of 32 bits: "the real figure stands in a field of 64". Some writers use it for small files too. */
const WIDE = 0xffffffff;

// fflate's own `unzipSync` hands out no checksums, so the directory is read here. Reading past either end throws.
function directoryOf(bytes: Uint8Array): ListedFile[] {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  const u16 = (at: number) => view.getUint16(at, true);
  const u32 = (at: number) => view.getUint32(at, true);
  const u64 = (at: number) => Number(view.getBigUint64(at, true));

  let end = bytes.length - 22;
  while (u32(end) !== SIGNATURE.end) end--;
  const wideEnd = end >= 20 && u32(end - 20) === SIGNATURE.wideEndLocator ? u64(end - 12) : undefined;
  const count = wideEnd === undefined ? u16(end + 10) : u64(wideEnd + 32);
  let at = wideEnd === undefined ? u32(end + 16) : u64(wideEnd + 48);

  const entries: ListedFile[] = [];
  while (entries.length < count) {
    if (u32(at) !== SIGNATURE.listing) throw new Error("The directory breaks off.");
    const extras = at + 46 + u16(at + 28);
    const comment = extras + u16(at + 30);
    let wideFields = extras;
    while (wideFields < comment && u16(wideFields) !== 1) wideFields += 4 + u16(wideFields + 2);
    let widened = 0;
    const figure = (field: number) => (u32(field) === WIDE ? u64(wideFields + 4 + 8 * widened++) : u32(field));

    const [size, packedSize, header] = [figure(at + 24), figure(at + 20), figure(at + 42)];
    const start = header + 30 + u16(header + 26) + u16(header + 28);
    entries.push({
      name: fromUtf8(bytes.subarray(at + 46, extras)),
      isDeflated: u16(at + 10) !== 0,
      crc: u32(at + 16),
      size,
      packed: bytes.subarray(start, start + packedSize),
    });
    at = comment + u16(at + 32);
  }
  return entries;
}

function unpack({ isDeflated, crc, size, packed }: ListedFile): Uint8Array {
  const content = isDeflated ? inflate(packed, size) : packed;
  if (content.length !== size || crc32(content) !== crc) throw new Error("The checksum is wrong.");
  return content;
}

const BYTES_AT_ONCE = 16_384;

// In slices, so that an entry which understates its size is stopped as soon as it overflows.
function inflate(packed: Uint8Array, size: number): Uint8Array {
  const content = new Uint8Array(size);
  let filled = 0;
  const stream = new Inflate((piece) => {
    content.set(piece, filled);
    filled += piece.length;
  });
  for (let at = 0; at < packed.length; at += BYTES_AT_ONCE)
    stream.push(packed.subarray(at, at + BYTES_AT_ONCE), at + BYTES_AT_ONCE >= packed.length);
  return content.subarray(0, filled);
}

const CRC_TABLE = Int32Array.from({ length: 256 }, (_, byte) => {
  let crc = byte;
  for (let bit = 0; bit < 8; bit++) crc = crc & 1 ? 0xedb88320 ^ (crc >>> 1) : crc >>> 1;
  return crc;
});

function crc32(bytes: Uint8Array): number {
  let crc = -1;
  for (let at = 0; at < bytes.length; at++) crc = CRC_TABLE[(crc ^ bytes[at]!) & 0xff]! ^ (crc >>> 8);
  return ~crc >>> 0;
}
