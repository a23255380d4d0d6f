import { type Grid, newGrid, type ReadSheet } from "./grid";
import { decodeEntities, withoutTags } from "./markup";

/** Excel saves "Unicode Text" in UTF-16, and its plain CSV in the old code page of Windows. */
export function textIn(bytes: Uint8Array): string {
  const mark = `${bytes[0]} ${bytes[1]}`;
  if (mark === "255 254" || mark === "254 255")
    return new TextDecoder(mark === "255 254" ? "utf-16le" : "utf-16be").decode(bytes);
  try {
    return new TextDecoder("utf-8", { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder("windows-1252").decode(bytes);
  }
}

/** Whether a text is a web page with a table. */
export const isWebTable = (text: string) => /^\s*</.test(text) && /<table/i.test(text);

/** No heading is merged over more. */
const MOST_MERGED = 50;

const COLUMNS = /\scolspan\s*=\s*["']?(\d+)/i;
const ROWS = /\srowspan\s*=\s*["']?(\d+)/i;
/** Over how many columns or rows a cell is merged. */
const spanOf = (tag: string, span: RegExp) => Math.min(MOST_MERGED, Number(span.exec(tag)?.[1]) || 1);

/** The rows of all tables of a web page, which is what many programs save under the name ".xls". */
export function readHtmlTable(html: string): Grid {
  const grid = newGrid();
  let cell: { start: number; tag: string } | undefined;
  let column = 0;
  /** For a column, the rows that a merged cell still fills. */
  let filled: number[] = [];
  const closeCell = (end?: number) => {
    if (!cell) return;
    while (filled[column] > 0) filled[column++]--;
    grid.put(decodeEntities(withoutTags(html.slice(cell.start, end).replace(/<br\b[^<>]*>/gi, " "))), column);
    const rows = spanOf(cell.tag, ROWS);
    for (const next = column + spanOf(cell.tag, COLUMNS); column < next; column++) filled[column] = rows - 1;
    cell = undefined;
  };
  const closeRow = () => {
    for (; column < filled.length; column++) if (filled[column] > 0) filled[column]--;
    column = 0;
  };
  // HTML may leave closing tags out: any of these ends a cell.
  for (const { 0: tag, 1: slash, 2: name, index } of html.matchAll(/<(\/?)(tr|td|th|table)(?:[\s/][^<>]*)?>/gi)) {
    closeCell(index);
    if (slash) continue;
    if (/^table$/i.test(name)) filled = [];
    else if (/^tr$/i.test(name)) {
      closeRow();
      grid.openRow();
    } else cell = { start: index + tag.length, tag };
  }
  closeCell();
  return grid.finish();
}

/** An apostrophe only keeps a spreadsheet from running the text after it. And ="0012" may stand in quotes of its own. */
const KEPT_AS_TEXT = /^'(?=[=@+-])|^="([^"]*)"$/;
/** A text with commas, semicolons, tabs or upright lines between its cells. */
export function readDelimited(source: string, delimiter = delimiterOf(source)): ReadSheet {
  const text = source.replace(/^\ufeff/, "");
  const grid = newGrid();
  let at = 0;

  // Some programs write ="0012", which keeps a spreadsheet from dropping the zeros.
  const opening = / *=?"/y;
  const endsCell = new RegExp(` *(?:[\\r\\n${delimiter}]|$)`, "y");
  function quotedPart(): string {
    opening.lastIndex = at;
    if (!opening.test(text)) return "";
    const start = opening.lastIndex;
    let end = text.indexOf('"', start);
    while (end >= 0 && text[end + 1] === '"') end = text.indexOf('"', end + 2);
    const quoted = text.slice(start, Math.max(start, end));
    endsCell.lastIndex = end + 1;
    // A quote too many, as in "PIPE, would else swallow the next rows.
    const isStray = end < 0 || (/[\r\n]/.test(quoted) && !endsCell.test(text));
    at = isStray ? start : end + 1;
    return isStray ? "" : quoted.replaceAll('""', '"');
  }

  function barePart(): string {
    const start = at;
    while (at < text.length && text[at] !== delimiter && text[at] !== "\n" && text[at] !== "\r") at++;
    return text.slice(start, at);
  }

  while (at < text.length) {
    grid.openRow();
    do grid.put((quotedPart() + barePart()).replace(KEPT_AS_TEXT, "$1"));
    while (text[at++] === delimiter);
    if (text[at - 1] === "\r" && text[at] === "\n") at++;
  }
  return { grid: grid.finish(), ...(delimiter === "," && { hasCommas: true }) };
}

function delimiterOf(text: string): string {
  // Those within amounts stand between no cells.
  const top = text
    .split("\n", 10)
    .join("")
    .replace(/(?<=\d),(?=\d)/g, "");
  const count = (mark: string) => {
    let found = 0;
    for (let at = top.indexOf(mark); at >= 0; at = top.indexOf(mark, at + 1)) found++;
    return found;
  };
  const most = ["\t", ";", ","].reduce((best, mark) => (count(mark) > count(best) ? mark : best));
  // Names may hold it too.
  return count(most) > 0 ? most : "|";
}
