import { type Cells, sampleOf } from "@/documents/sheets/grid";
import { parseNum } from "@/documents/sheets/values";

const TAX = /\b(?:[cs]?gst|tax)\b/;
const IN_HALVES = /\b[cs]gst\b/;
export const DISCOUNT = /\b(?:disc|discount|scheme|less)\b/;

/** What lies between two prices. */
interface PriceParts {
  hasTax: boolean;
  hasDiscount: boolean;
}

const WAYS: readonly PriceParts[] = [
  { hasTax: true, hasDiscount: false },
  { hasTax: false, hasDiscount: true },
  { hasTax: true, hasDiscount: true },
];

/** Also the rate in "GST@18%". */
const figureIn = (text = "") => Math.abs(parseNum(text.replace(/^\D*@/, "")).n ?? 0);
/** Beside a price, 18 may be rupees or per cent, and 0.18 is how a spreadsheet keeps the latter. */
const shares = (price: number, part: number) => [part, price * (part < 1 ? part : part / 100)];
const isRounded = (exact: number, written: number) =>
  Math.abs(exact - written) < 0.011 || (Number.isInteger(written) && Math.round(exact) === written);

/**
 * Tells how one column is made of another in nearly all rows: with the GST beside it on top, with the discount taken off, or
 * both. The names of the columns are in known words.
 */
export function pricesIn(rows: readonly Cells[], names: Cells) {
  const called = (words: RegExp) => [...names.keys()].filter((column) => words.test(names[column]));
  const [taxes, halves, discounts] = [called(TAX), called(IN_HALVES), called(DISCOUNT)];
  const hasParts = taxes.length + discounts.length > 0;
  const told = (hasParts ? sampleOf(rows) : []).map((cells) => {
    const figures = names.map((_, column) => figureIn(cells[column]));
    const partsIn = (columns: readonly number[]) => columns.map((column) => figures[column]);
    const bothHalves = partsIn(halves).reduce((sum, half) => sum + half, 0);
    return {
      figures,
      taxes: [...new Set([...partsIn(taxes), bothHalves])].filter(Boolean),
      discounts: partsIn(discounts).filter(Boolean),
    };
  });
  type Row = (typeof told)[number];

  function made(price: number, { taxes, discounts }: Row, { hasTax, hasDiscount }: PriceParts): number[] {
    const reduced = hasDiscount ? discounts.flatMap((part) => shares(price, part)).map((off) => price - off) : [price];
    return hasTax
      ? reduced.flatMap((sum) => taxes.flatMap((part) => shares(sum, part)).map((tax) => sum + tax))
      : reduced;
  }
  return (from: number, to: number): PriceParts | undefined =>
    WAYS.find((parts) => {
      const fits = told.flatMap((row) => {
        const [base, price] = [row.figures[from], row.figures[to]];
        const exact = base && price ? made(base, row, parts) : [];
        return exact.length > 0 ? [price !== base && exact.some((one) => isRounded(one, price))] : [];
      });
      return fits.length > 0 && 10 * fits.filter(Boolean).length >= 9 * fits.length;
    });
}
