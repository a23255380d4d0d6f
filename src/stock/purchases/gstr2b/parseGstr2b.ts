import { TAX_PORTALS } from "@/base/config";
import { round2 } from "@/base/money";
import { asText, errorText } from "@/base/unknown";
import { LARGE_FILE, MAX_FILE_BYTES } from "@/documents/sheets/badFile";
import { readZip } from "@/documents/sheets/zip";

/** An invoice or a note as its supplier filed it. */
export interface Gstr2bDoc {
  /** The supplier's GSTIN. */
  ctin: string;
  name: string;
  no: string;
  /** "YYYY-MM-DD", unless the file has something else than a date. */
  date: string;
  kind: "invoice" | "debit" | "credit";
  value: number;
  tax: number;
  /** Whether its tax may be claimed. */
  itc: boolean;
}

export interface Gstr2bFile {
  /** Of the business that the statement is for. */
  gstin: string;
  /** "YYYY-MM" */
  period: string;
  docs: Gstr2bDoc[];
  /** Why the file is of no use; all else is empty then. */
  error?: string;
}

/** The portal's address as one types it. */
export const PORTAL = TAX_PORTALS.gst.replace(/^https?:\/\/(www\.)?/, "");

const NO_JSON = "The zip has no JSON file inside.";
const BAD_JSON = "This file is not valid JSON. Download it again from the portal.";
const NOT_2B = `This is not a GSTR-2B file. On ${PORTAL} open Returns > GSTR-2B, pick the month and use Download JSON.`;

const refused = (error: string): Gstr2bFile => ({ gstin: "", period: "", docs: [], error });

/** Reads what the portal hands out: the JSON, or a zip of which the first JSON file counts. Never rejects. */
export async function readGstr2b(file: File): Promise<Gstr2bFile> {
  if (file.size > MAX_FILE_BYTES) return refused(LARGE_FILE);
  try {
    if (!/\.zip$/i.test(file.name)) return parseGstr2b(await file.text());
    const entry = readZip(new Uint8Array(await file.arrayBuffer())).find(({ name }) => /\.json$/i.test(name));
    return entry ? parseGstr2b(entry.text()) : refused(NO_JSON);
  } catch (failure) {
    return refused(errorText(failure) || "This file could not be read.");
  }
}

/** The documents of a GSTR-2B in the order of the file: all invoices, then all notes. */
export function parseGstr2b(json: string): Gstr2bFile {
  try {
    const parsed = entryOf(JSON.parse(json));
    const root = entryOf(parsed.data ?? parsed);
    const [, month, year] = /^(0[1-9]|1[0-2])(\d{4})$/.exec(asText(root.rtnprd)) ?? [];
    if (!month) return refused(NOT_2B);
    const { b2b, cdnr } = entryOf(root.docdata);
    const invoices = listOf(b2b).flatMap((supplier) =>
      listOf(supplier.inv).map((invoice) => docOf(supplier, invoice, invoice.inum, "invoice")),
    );
    const notes = listOf(cdnr).flatMap((supplier) =>
      listOf(supplier.nt).map((note) => docOf(supplier, note, note.ntnum, note.typ === "D" ? "debit" : "credit")),
    );
    return { gstin: asText(root.gstin), period: `${year}-${month}`, docs: [...invoices, ...notes] };
  } catch (failure) {
    if (failure instanceof SyntaxError) return refused(BAD_JSON);
    if (failure instanceof WrongKind) return refused(NOT_2B);
    throw failure;
  }
}

type Entry = Record<string, unknown>;

function docOf(supplier: Entry, filed: Entry, no: unknown, kind: Gstr2bDoc["kind"]): Gstr2bDoc {
  // Older files have the taxes rate by rate, newer ones on the document itself.
  const taxes = listOf(filed.items ?? [filed]).flatMap(({ igst, cgst, sgst, cess }) => [igst, cgst, sgst, cess]);
  return {
    ctin: asText(supplier.ctin).toUpperCase(),
    name: asText(supplier.trdnm),
    no: asText(no),
    date: asText(filed.dt).replace(/^(\d\d)-(\d\d)-(\d{4})$/, "$3-$2-$1"),
    kind,
    value: round2(amountOf(filed.val)),
    tax: round2(taxes.reduce((sum: number, tax) => sum + amountOf(tax), 0)),
    itc: filed.itcavl !== "N",
  };
}

class WrongKind extends Error {}

function entryOf(value: unknown): Entry {
  if (typeof value !== "object" || value === null || Array.isArray(value)) throw new WrongKind();
  return value as Entry;
}

function listOf(value: unknown): Entry[] {
  const list = value ?? [];
  if (!Array.isArray(list)) throw new WrongKind();
  return list.map(entryOf);
}

function amountOf(value: unknown): number {
  const amount = typeof value === "number" ? value : Number(asText(value));
  return Number.isFinite(amount) ? amount : 0;
}
