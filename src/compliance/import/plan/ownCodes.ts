import { normName } from "../rows/cells";

interface Named {
  name: string;
}

/** Said of a row that comes in without its phone: the register has each only once. */
export const SHARED_PHONE = "Phone is that of another party too, left out";

/** Whether a code is the row's own. It may be so by another name in the books, which only the user knows. */
type Own = boolean | { knownAs: string };

/** What the user says of those: whether they are the same by another name. */
export type Renamed = "same" | "others";

export const isOwn = (own: Own, renamed?: Renamed) => (typeof own === "object" ? renamed !== "others" : own);

/** Names of the file, and those by which the books may have the same. */
export const otherNames = (file: readonly Named[], ...codes: (readonly Own[])[]): [inFile: string, here: string][] => [
  ...new Map(
    codes.flatMap((owns) =>
      owns.flatMap((own, place) => (typeof own === "object" ? [[file[place].name, own.knownAs] as const] : [])),
    ),
  ),
];

interface Coded {
  code: string;
  /** As it is compared. */
  key: string;
  name: string;
}

/** Who has each code. */
function namesByCode(records: readonly Coded[]) {
  const names = new Map<string, Map<string, string>>();
  for (const { code, key, name } of records) {
    if (!code) continue;
    if (!names.has(code)) names.set(code, new Map());
    names.get(code)!.set(key, name);
  }
  return names;
}

/**
 * Says of each row whether its phone, GSTIN or code tells who or what it is. What several names share tells none of them
 * apart: it belongs to whoever has it in the books, else to the first.
 */
export function ownCodes<Row extends Named, Known extends Named>(
  file: readonly Row[],
  books: readonly Known[],
  codeOf: (record: Row | Known) => string | undefined,
  isSurerThanName = false,
): Own[] {
  if (!file.some(codeOf)) return file.map(() => true);
  const coded = (record: Row | Known): Coded => ({
    code: codeOf(record) ?? "",
    key: normName(record.name),
    name: record.name,
  });
  const [rows, records] = [file.map(coded), books.map(coded)];
  const [sharers, holders] = [namesByCode(rows), namesByCode(records)];
  const inFile = new Set(rows.map(({ key }) => key));
  const inBooks = new Set(isSurerThanName ? [] : records.map(({ key }) => key));
  return rows.map(({ code, key }) => {
    const [rivals, known] = [sharers.get(code), holders.get(code)];
    if (!rivals || known?.has(key)) return true;
    if (!known) return rivals.keys().next().value === key;
    // Items that replaced an archived one may have its barcode.
    const isShared = rivals.size > (isSurerThanName ? known.size : 1);
    // Only a name that is new, in place of one that the file lacks, may be another spelling of that.
    const isElsewhere = isShared || inBooks.has(key) || [...known.keys()].some((holder) => inFile.has(holder));
    return !isElsewhere && (isSurerThanName || { knownAs: known.values().next().value! });
  });
}
