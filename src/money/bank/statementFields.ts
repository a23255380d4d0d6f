import { addDays, monthNumber } from "@/base/dates";
import { latinDigits } from "@/base/typed";

// The look behind keeps a long run of blanks from being tried once for each of them.
const TIME_OF_DAY = /(?<![ T])[ T]+\d{1,2}:/;
const DATE_FORMS = [
  /^(?<year>\d{4})-(?<month>\d{1,2})-(?<day>\d{1,2})$/,
  /^(?<day>\d{1,2})[/.-](?<month>\d{1,2})[/.-](?<year>\d{2}|\d{4})$/,
  /^(?<day>\d{1,2})[ /-](?<month>[a-z]{3})[a-z]*[ /,-]+(?<year>\d{2}|\d{4})$/i,
];

/** The fields of one line of a statement, trimmed and without their quotes. */
export function splitFields(line: string, delimiter: string): string[] {
  const fields: string[] = [];
  let field = "";
  let isQuoted = false;
  for (let at = 0; at < line.length; at++) {
    const letter = line[at];
    if (letter === '"' && isQuoted && line[at + 1] === '"') field += line[at++];
    else if (letter === '"') isQuoted = !isQuoted;
    else if (letter === delimiter && !isQuoted) {
      fields.push(field.trim());
      field = "";
    } else field += letter;
  }
  return isQuoted ? splitAroundStray(line, delimiter) : [...fields, field.trim()];
}

/** Whether a line ends within quotes: its last field goes on in the next line, or one of its quotes is none. */
export const endsInQuotes = (line: string) => line.split('"').length % 2 === 0;

/** The fields of a line with a quote too many, as in 12" PIPE: only quotes around a whole field count. */
function splitAroundStray(line: string, delimiter: string): string[] {
  const pieces = line.split(delimiter).map((piece) => piece.trim());
  const lastClosing = pieces.findLastIndex((piece) => piece.endsWith('"'));
  const fields: string[] = [];
  for (let at = 0; at < pieces.length; at++) {
    if (!pieces[at].startsWith('"')) {
      fields.push(pieces[at]);
      continue;
    }
    const first = at;
    while (at < lastClosing && !pieces[at].endsWith('"')) at++;
    const field = pieces.slice(first, at + 1).join(delimiter);
    fields.push(field.slice(1).replace(/"$/, "").replaceAll('""', '"').trim());
  }
  return fields;
}

/** A date as banks write it, the day before the month, as "YYYY-MM-DD"; null when it is no day of the calendar. */
export function readDate(field: string): string | null {
  const text = latinDigits(field).trim().split(TIME_OF_DAY, 1)[0].trim();
  const parts = DATE_FORMS.find((form) => form.test(text))?.exec(text)?.groups;
  if (!parts) return null;
  const month = String(Number(parts.month) || monthNumber(parts.month));
  const date = `${parts.year.padStart(4, "20")}-${month.padStart(2, "0")}-${parts.day.padStart(2, "0")}`;
  return addDays(date, 0) === date ? date : null;
}

/** An amount as banks write it: "Rs. 1,00,000", "500.00 Dr", "(500.00)" or "500-" for −500. 0 when there is none to read. */
export function readAmount(field: string): number {
  const text = latinDigits(field)
    .replaceAll(/[₹,\s]|INR|Rs\.?/gi, "")
    .replace(/[cd]r\.?$/i, "");
  const size = Number(text.replaceAll(/[()-]/g, ""));
  // Counted in paise too, it has to stay a number.
  if (!Number.isFinite(size * 100)) return 0;
  return /^-|-$|^\(.*\)$/.test(text) ? -size : size;
}
