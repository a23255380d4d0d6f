import { type Grid, sampleOf } from "@/documents/sheets/grid";
import { unitOf } from "@/documents/sheets/unitWords";
import { parseDate, parseNum } from "@/documents/sheets/values";
import { gstRateIn, isPhone, normPhone, parseDays, parseGstRate } from "../rows/cells";
import { type ColumnMap, type FieldKey, type ImportKind, readAs } from "./fields";
import { inKnownWords } from "./words";

const NOT_OF_STOCK = /\b(?:pack(?!et)\w*|type|group|purchase|alt\w*|second\w*)\b/;
/** But neither "No" nor the size "M". */
const isUnit = (text: string) => text.length > 1 && text.toLowerCase() !== "no" && unitOf(text) !== undefined;
/** "50 g", but neither "24" nor "10 tablets". */
const isSize = (text: string) => !["pcs", undefined].includes(parseNum(text).unit);
/** "Mobile: 98220 12345" says what it is. */
const isWordless = (text: string) => !/\p{L}/u.test(text.replace(/^\p{L}+:/u, ""));
const isWord = (text: string) => !/\p{Nd}/u.test(text);
const isNumber = (text: string) => /\p{Nd}/u.test(text) && text.length < 15 && !parseDate(text);
const NO_OF_BILL = /^(?!.*\b(?:last|order|bank)\b).*\b(?:bill|challan|voucher|receipt)\b.* no$/;
const NO_PHONE = /\b(?:account|ac|bank|id|card|ref\w*)\b/;
/** One of them for many customers, but each supplier has his own. */
const SALESMAN = /\b(?:agent|sales\w*)\b/;
const TERMS = /^(?=.*\bterms?\b)(?:(?:pay|payment|credit|of|in|days?|terms?)(?: |$))+$/;
const isTimeUnit = (text: string) => /^(?:day|week|month|year)s?$/i.test(text);
/** But not the day on which a due was paid. */
const DUE_ON = /^(?!.*\b(?:paid|received|last)\b).*\bdue\b/;
/** What happened to a bill before it was written or after, or may still happen. */
const OTHER_DAY =
  /\b(?:due|pa(?:y\w*|id)|rec(?:ei(?:ved|pt)|d)|deliver\w*|dispatch\w*|promised?|expected|collect\w*|cheque|chq|clear\w*|order\w*|po|lr|last|next|by|before|till|follow\w*|remind\w*|call\w*|visit\w*|updated?|modified)\b/;
const isGstin = (text: string) => /^\d\d[a-z]{5}\d{4}[a-z][a-z\d]{3}$/i.test(text);
export const isService = (text: string) => /^services?$/i.test(text);
/** "101" and "V-7" below "Vendor #" are no names, nor is "BRG-6203" beside a description. */
export const isCode = (text: string) => /^\S*\p{Nd}\S*$/u.test(text);
/** "D-101", but neither "500g" nor "12-Dec". Some call their goods by nothing else. */
export const isDesign = (text: string) =>
  isCode(text) && /\p{L}/u.test(text) && parseNum(text).n === undefined && !parseDate(text);
/** One word may be for each item where it lies, or of which delivery it is. */
const NO_CODE = /\b(?:rack|shelf|bin|batch|lot|serial)\b/;
/** Below these, codes may be numbers. Below "Sr. No.", each row has one. */
const NO_OF_ITEM = /^(?:item|art|cat|d|model) no$/;
/** "GTIN, UPC, EAN, or ISBN". */
const BARCODES = /^(?:(?:gtin|upc|ean|isbn|or)(?: |$))+$/;
const isNamed = (text: string) => !isCode(text) && /\p{L}[\p{L}\p{M}]{2}/u.test(text);

/** What stands below the headings, and the columns that none of them explains. */
function cellsBelow(names: readonly string[], rows: Grid, map: ColumnMap) {
  const free = [...names.keys()].filter((column) => names[column] && !Object.values(map).includes(column));
  const sample = sampleOf(rows);
  const textsIn = (column: number) => sample.flatMap((cells) => cells[column] || []);
  const areMostly = (column: number, is: (text: string) => boolean, share = 0.9) => {
    const texts = textsIn(column);
    return texts.length > 0 && texts.filter(is).length >= share * texts.length;
  };
  /** Whether nearly each is another, or there are as many as that. */
  const areOwn = (column: number, many = Infinity) =>
    10 * new Set(textsIn(column)).size >= 9 * Math.min(many, textsIn(column).length);
  /** Reads the first of these columns that is so, unless a heading names one. */
  function learn(known: ColumnMap, key: FieldKey, is: (column: number) => boolean) {
    const column = free.find(is);
    if (column !== undefined && known[key] === undefined) known[key] = column;
  }
  return { free, sample, textsIn, areMostly, areOwn, learn };
}

/** The columns of parties or bills with those that have another heading, but can by their cells be nothing else. */
export function withPartyCells(map: ColumnMap, names: readonly string[], rows: Grid, kind: ImportKind): ColumnMap {
  const { free, sample, textsIn, areMostly, areOwn, learn } = cellsBelow(names, rows, map);
  // Those of bills stand there again with each bill.
  const parties = new Set(textsIn(map.party ?? -1)).size || Infinity;
  const arePhones = (column: number) =>
    areMostly(column, (text) => isWordless(text) && normPhone(text) !== "") &&
    areMostly(column, isPhone, 0.5) &&
    areOwn(column, parties);
  const phones = free.filter(
    (column) =>
      !NO_PHONE.test(names[column]) && (kind === "suppliers" || !SALESMAN.test(names[column])) && arePhones(column),
  );
  const phoneKeys = (["phone", "otherPhone"] as const).filter((key) => map[key] === undefined);
  const reached = { ...map };
  // Those of more columns may be anybody's.
  if (phones.length <= phoneKeys.length) for (const [at, column] of phones.entries()) reached[phoneKeys[at]] = column;
  // Many have none, and "URD" in its place. One alone may be that of the shop, in each row.
  if (kind !== "bills") learn(reached, "gstin", (column) => areMostly(column, isGstin, 0.5) && areOwn(column));
  // "Advance" and "Due on receipt" are terms without any days.
  const areDays = (column: number) =>
    textsIn(column).some(parseDays) && areMostly(column, (text) => isWord(text) || parseDays(text) !== undefined);
  if (kind === "parties") {
    learn(reached, "email", (column) => areMostly(column, (text) => /\S@\S+\.\S/.test(text)));
    learn(reached, "creditDays", (column) => TERMS.test(names[column]) && areDays(column));
  }
  const beside = (reached.creditDays ?? NaN) + 1;
  if (areMostly(beside, isTimeUnit)) reached.creditUnit = beside;
  const areDates = (column: number) => areMostly(column, (text) => !!parseDate(text));
  if (kind === "bills") learn(reached, "dueDate", (column) => DUE_ON.test(names[column]) && areDates(column));
  const billedOn = free.filter((column) => !OTHER_DAY.test(names[column]) && areDates(column));
  const { party, amount, date = billedOn.length === 1 ? billedOn[0] : undefined } = map;
  // Of a party with several rows, each is a bill.
  const isCode = (column: number) => !areOwn(party!) && areMostly(column, (text) => /\p{L}/u.test(text));
  const isBillNo = (column: number) =>
    (NO_OF_BILL.test(inKnownWords(names[column])) || isCode(column)) &&
    areMostly(column, isNumber) &&
    areOwn(column) &&
    2 * textsIn(column).length > sample.length;
  const areBills = [party, amount, date].every((column) => column !== undefined);
  const billNo = map.billNo ?? (areBills ? free.find(isBillNo) : undefined);
  // Without the number of a bill, it may be the day on which a customer first came.
  return billNo === undefined ? reached : { ...reached, billNo, ...(date !== undefined && { date }) };
}

/** The same for items. */
export function withItemCells(map: ColumnMap, names: readonly string[], rows: Grid): ColumnMap {
  const { name, sku, category, unit, stock, gstRate, halfGst } = map;
  const { free, sample, areMostly, areOwn, learn } = cellsBelow(names, rows, map);
  // The app does not know all units. "Pcs/Kg" may be the heading of a stock, too.
  const units = [...free, ...(stock === undefined ? [] : [stock])].filter(
    (column) => !NOT_OF_STOCK.test(names[column]) && areMostly(column, isWord) && areMostly(column, isUnit, 0.5),
  );
  // A program may keep one for sales and one for the stock.
  const areAlike = sample.every((cells) => new Set(units.map((column) => cells[column])).size < 2);
  const known = unit === undefined && units.length > 0 && areAlike ? readAs(map, "unit", units[0]) : { ...map };
  const isBought = (column: number) => /\bpurchase\b/.test(inKnownWords(names[column]));
  const taxed = free
    .toSorted((a, b) => Number(isBought(a)) - Number(isBought(b)))
    .find(
      (column) =>
        areMostly(column, (text) => gstRateIn(text) !== undefined, 0.5) &&
        areMostly(column, (text) => parseGstRate(text) !== undefined),
    );
  if (taxed !== undefined && (gstRate ?? halfGst) === undefined) known.gstRate = taxed;
  // "Tax 1 Percent" and "Tax 2 Percent" are its two halves, which are no rates by themselves.
  const isHalf = (text: string) => parseGstRate(text) === undefined && parseGstRate(`${text}+${text}`) !== undefined;
  const halves = free.filter(
    (column) =>
      /\bgst\b.*\b(?:rate|price|percent)\b/.test(inKnownWords(names[column])) && areMostly(column, isHalf, 0.5),
  );
  const areSame = halves.length === 2 && sample.every((cells) => cells[halves[0]] === cells[halves[1]]);
  if (areSame && (known.gstRate ?? halfGst) === undefined) known.halfGst = halves[0];
  // Below "Packing", medicines have their tablets.
  const areSizes = (column: number) => areMostly(column, isSize, names[column].endsWith("size") ? 0.5 : undefined);
  learn(known, "pack", (column) => /^pack(?:ing)?(?: size)?$/.test(names[column]) && areSizes(column));
  const isOfServices = (column: number) => rows.some((cells) => isService(cells[column] ?? ""));
  learn(known, "itemKind", (column) => /\btype$/.test(names[column]) && isOfServices(column));
  learn(known, "barcode", (column) => BARCODES.test(names[column]));
  const described = free.find(
    (column) => /\bdescription$/.test(names[column]) && areMostly(column, isNamed) && areOwn(column),
  );
  // "Item / Design No" has both in one.
  const isCalled = (text: string) => /\p{L}[\p{L}\p{M}]{2,} /u.test(text);
  if (name === undefined && sku !== undefined && areMostly(sku, isCalled, 0.5)) return readAs(known, "name", sku);
  // Medicines are called by theirs.
  if (name === undefined && category !== undefined && names[category] === "brand name" && areOwn(category))
    return readAs(known, "name", category);
  const areCodes = name !== undefined && areMostly(name, (text) => !isNamed(text));
  return areCodes && described !== undefined
    ? { ...known, name: described, sku: sku ?? name }
    : withItemCodes(known, names, rows);
}

/**
 * Codes stand before the names, whatever they are called: "Art no", "Cat. No.". Where designs share a name, theirs are a
 * part of it.
 */
export function withItemCodes(map: ColumnMap, names: readonly string[], rows: Grid): ColumnMap {
  const { name = -1 } = map;
  // A title may stand above the codes of its group.
  const named = rows.filter((cells) => cells[name]);
  const { areMostly, areOwn, learn } = cellsBelow(names, named, map);
  const known = { ...map };
  const areCoded = (column: number) => {
    const mayBeNumbers = NO_OF_ITEM.test(inKnownWords(names[column]));
    // Smaller ones may be those of the rows.
    const isNumber = (text: string) => mayBeNumbers && /^\d+$/.test(text) && Number(text) > rows.length;
    return (
      column + 1 === name &&
      !NO_CODE.test(names[column]) &&
      areMostly(column, (text) => isDesign(text) || isNumber(text)) &&
      areOwn(column) &&
      areOwn(name)
    );
  };
  learn(known, "sku", areCoded);
  return known;
}
