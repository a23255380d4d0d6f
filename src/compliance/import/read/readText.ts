import { type Grid, newGrid, type ReadSheet } from "./grid";
import { decodeEntities, withoutTags } from "./markup";

/** The rows of all tables of a web page, which is what many programs save under the name ".xls". */
export function readHtmlTable(html: string): Grid {
  const grid = newGrid();
  let cellStart: number | undefined;
  const closeCell = (end?: number) => {
    if (cellStart === undefined) return;
    grid.put(decodeEntities(withoutTags(html.slice(cellStart, end).replace(/<br\b[^<>]*>/gi, " "))));
    cellStart = undefined;
  };
  // HTML may leave closing tags out: any of these ends a cell.
  for (const { 0: tag, 1: slash, 2: name, index } of html.matchAll(/<(\/?)(tr|td|th|table)(?:[\s/][^<>]*)?>/gi)) {
    closeCell(index);
    if (slash) continue;
    if (/^tr$/i.test(name)) grid.openRow();
    else if (/^t[dh]$/i.test(name)) cellStart = index + tag.length;
  }
  closeCell();
  return grid.finish();
}

const QUOTED = /(?<=^|,)"(?:[^"]|"")*"/g;
const COMMA_IN_AMOUNT = /(?<![\d.])[1-9]\d{0,2},\d{2,3}(?!\d)/;

/** A text with commas, semicolons or tabs between its cells. */
export function readDelimited(source: string): ReadSheet {
  const text = source.replace(/^\ufeff/, "");
  const delimiter = delimiterOf(text);
  const grid = newGrid();
  let at = 0;

  function quotedPart(): string {
    if (text[at] !== '"') return "";
    const start = at + 1;
    let end = text.indexOf('"', start);
    while (end >= 0 && text[end + 1] === '"') end = text.indexOf('"', end + 2);
    if (end < 0) end = text.length;
    at = end + 1;
    return text.slice(start, end).replaceAll('""', '"');
  }

  function barePart(): string {
    const start = at;
    while (at < text.length && text[at] !== delimiter && text[at] !== "\n" && text[at] !== "\r") at++;
    return text.slice(start, at);
  }

  const cutRows = new Set<number>();
  for (let row = 0; at < text.length; row++) {
    const start = at;
    grid.openRow();
    // An apostrophe only keeps a spreadsheet from running the text after it.
    do grid.put((quotedPart() + barePart()).replace(/^'(?=[=@+-])/, ""));
    while (text[at++] === delimiter);
    if (delimiter === "," && COMMA_IN_AMOUNT.test(text.slice(start, at).replace(QUOTED, '""'))) cutRows.add(row);
    if (text[at - 1] === "\r" && text[at] === "\n") at++;
  }
  return { grid: grid.finish(), ...(cutRows.size > 0 && { cutRows }) };
}

function delimiterOf(text: string): string {
  const top = text.split("\n", 10).join("");
  const count = (mark: string) => {
    let found = 0;
    for (let at = top.indexOf(mark); at >= 0; at = top.indexOf(mark, at + 1)) found++;
    return found;
  };
  return ["\t", ";", ","].reduce((best, mark) => (count(mark) > count(best) ? mark : best));
}
