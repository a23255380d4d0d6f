import { BadFile } from "./badFile";
import { columnIndex, type Grid, type NamedSheet, newGrid, type SheetCells } from "./grid";
import { isHiddenRow, struckStyles, withoutHidden } from "./hiddenRows";
import { attributeOf, decodeEntities, tagsIn, withoutTags } from "./markup";
import { numberWords } from "./numberWords";
import { readZip } from "./zip";

/**
 * The sheets of a workbook that hold anything, the fullest first, without those hidden in Excel unless they are all.
 * Numbers are as the file writes them, with the word that their cell shows behind them; dates are as "2026-12-05".
 */
export function readWorkbook(bytes: Uint8Array): NamedSheet[] {
  const entries = readZip(bytes);
  const sheets = entries.filter(({ name }) => /^xl\/worksheets\/sheet\d*\.xml$/.test(name));
  if (sheets.length === 0) throw new BadFile("No sheet found in this file.");
  const partOf = (path: string) => entries.find(({ name }) => name === path)?.text() ?? "";
  const shared = sharedStrings(partOf("xl/sharedStrings.xml"));
  const styles = partOf("xl/styles.xml");
  const struckIn = struckStyles(styles);
  const withWord = numberWords(styles);
  const tabs = tabsIn(partOf("xl/workbook.xml"), partOf("xl/_rels/workbook.xml.rels"));

  const read = (parts: typeof sheets) =>
    parts
      .map((sheet) => ({
        name: tabs.get(fileIn(sheet.name))?.name,
        ...readSheet(sheet.text(), shared, withWord, struckIn),
      }))
      .filter(({ grid }) => grid.length > 0)
      .sort((a, b) => b.grid.length - a.grid.length);
  const inView = read(sheets.filter(({ name }) => !tabs.get(fileIn(name))?.isHidden));
  return inView.length > 0 ? inView : read(sheets);
}

/** The fullest sheet of a workbook. */
export const readXlsx = (bytes: Uint8Array): Grid => readWorkbook(bytes)[0]?.grid ?? [];

/** With its folder: a chart may have a sheet1.xml too. */
const fileIn = (path: string) => path.replace(/^.*\/(?=.*\/)/, "");

/** The tabs of the sheets, by their files. */
function tabsIn(workbook: string, relations: string): Map<string, { name: string; isHidden: boolean }> {
  const files = new Map(
    tagsIn(relations, "Relationship").map((tag) => [attributeOf(tag, "Id"), fileIn(attributeOf(tag, "Target"))]),
  );
  return new Map(
    tagsIn(workbook, "sheet").map((tag) => [
      files.get(attributeOf(tag, "id")) ?? "",
      { name: attributeOf(tag, "name"), isHidden: /hidden$/i.test(attributeOf(tag, "state")) },
    ]),
  );
}

interface Listener {
  open(name: string, attributes: string): void;
  /** `content` is all since the last opening tag: for `v` and `t`, their text. */
  close(name: string, content: string): void;
}

// One pass, in which no pattern looks beyond the next "<". Some report programs write a prefix: <x:row>.
function scan(xml: string, listener: Listener) {
  const tags = /<(\/?)(?:[\w.-]+:)?(c|f|v|t|row|si)([\s/][^<>]*)?>/g;
  let opened = 0;
  for (let tag; (tag = tags.exec(xml));) {
    const name = tag[2];
    const attributes = tag[3] ?? "";
    if (tag[1]) listener.close(name, xml.slice(opened, tag.index));
    else listener.open(name, attributes);
    if (attributes.endsWith("/")) listener.close(name, "");
    opened = tags.lastIndex;
  }
}

function sharedStrings(xml: string): string[] {
  const strings: string[] = [];
  let text = "";
  scan(xml, {
    open(name) {
      if (name === "si") text = "";
    },
    close(name, content) {
      if (name === "t") text += withoutTags(content);
      else if (name === "si") strings.push(decodeEntities(text));
    },
  });
  return strings;
}

const ROW_NUMBER = /\sr=["']([1-9]\d*)/;
const COLUMN = /\sr=["']([a-z]+)/i;
const TYPE = /\st=["'](\w+)/;
const STYLE = /\ss=["'](\d+)/;
const styleOf = (cell: string) => Number(STYLE.exec(cell)?.[1] ?? 0);

function readSheet(
  xml: string,
  shared: readonly string[],
  withWord: ReturnType<typeof numberWords>,
  struckIn: ReadonlySet<number>,
): SheetCells {
  const grid = newGrid();
  const hidden = new Set<number>();
  const struck = new Map<number, number[]>();
  let row = 0;
  let [cell, formula, value, inline] = ["", "", "", ""];

  function textOfCell(): string {
    const type = TYPE.exec(cell)?.[1];
    if (type === "s") return value && (shared[Number(value)] ?? "");
    // No program has worked it out yet: it must not pass for an empty cell. An empty text has the type "str".
    if (formula && !value && type !== "str") return `=${decodeEntities(formula)}`;
    if (value && (!type || type === "n")) return withWord(value, styleOf(cell));
    return decodeEntities(type === "inlineStr" ? inline : value);
  }

  scan(xml, {
    open(name, attributes) {
      if (name === "c") {
        cell = attributes;
        formula = value = inline = "";
      } else if (name === "row") {
        const number = ROW_NUMBER.exec(attributes)?.[1];
        row = grid.openRow(number ? Number(number) - 1 : undefined);
        if (isHiddenRow(attributes)) hidden.add(row);
      }
    },
    close(name, content) {
      if (name === "v") value = content;
      else if (name === "f") formula = content;
      else if (name === "t") inline += withoutTags(content);
      else if (name === "c") {
        const letters = COLUMN.exec(cell)?.[1];
        const text = textOfCell();
        const column = grid.put(text, letters ? columnIndex(letters) : undefined);
        if (text && struckIn.size > 0 && struckIn.has(styleOf(cell)))
          struck.set(row, [...(struck.get(row) ?? []), column]);
      }
    },
  });
  const cells = grid.finish();
  return hidden.size + struck.size > 0 ? withoutHidden(cells, hidden, struck) : { grid: cells };
}
