import { unzipSync } from "fflate";
import { afterEach, expect, it, vi } from "vitest";
import { buildXlsx } from "./buildXlsx";
import type { XlsxSheet } from "./worksheet";

afterEach(() => vi.useRealTimers());

async function unpacked(sheets: XlsxSheet[], title?: string): Promise<Record<string, string>> {
  const files = unzipSync(
    await buildXlsx(sheets, title)
      .arrayBuffer()
      .then((bytes) => new Uint8Array(bytes)),
  );
  const strict = new TextDecoder("utf-8", { fatal: true });
  return Object.fromEntries(Object.entries(files).map(([path, bytes]) => [path, strict.decode(bytes)]));
}

const all = (xml: string, pattern: RegExp) => [...xml.matchAll(pattern)].map(([, found]) => found);
const sheetXml = async (sheet: Omit<XlsxSheet, "name">) =>
  (await unpacked([{ name: "A", ...sheet }]))["xl/worksheets/sheet1.xml"];
const text = (attributes: string, content: string) =>
  `<c ${attributes} t="inlineStr"><is><t xml:space="preserve">${content}</t></is></c>`;

it("packs the sheets that have rows, and names each wherever a reader looks for it", async () => {
  vi.setSystemTime(new Date("2025-01-31T09:05:07.890Z"));
  const files = await unpacked(
    [
      { name: "Empty", rows: [] },
      { name: "One", rows: [[]] },
      { name: "Two", rows: [[2]] },
    ],
    "P&L",
  );
  expect(Object.keys(files)).toEqual([
    "[Content_Types].xml",
    "_rels/.rels",
    "docProps/core.xml",
    "docProps/app.xml",
    "xl/workbook.xml",
    "xl/_rels/workbook.xml.rels",
    "xl/styles.xml",
    "xl/worksheets/sheet1.xml",
    "xl/worksheets/sheet2.xml",
  ]);
  expect(all(files["[Content_Types].xml"], /PartName="\/(.*?)"/g).sort()).toEqual(
    Object.keys(files)
      .filter((path) => !/rels$|Content_Types/.test(path))
      .sort(),
  );
  expect(files["xl/workbook.xml"]).toContain(
    '<sheet name="One" sheetId="1" r:id="rId1"/><sheet name="Two" sheetId="2" r:id="rId2"/>',
  );
  expect(all(files["xl/_rels/workbook.xml.rels"].replace(/ Type=".*?"/g, ""), /<Relationship (.*?)\/>/g)).toEqual([
    'Id="rId1" Target="worksheets/sheet1.xml"',
    'Id="rId2" Target="worksheets/sheet2.xml"',
    'Id="rId3" Target="styles.xml"',
  ]);
  expect(all(files["docProps/core.xml"], />([^<]+)</g)).toEqual([
    "P&amp;L",
    "Hatu Vesk",
    "Hatu Vesk",
    "2025-01-31T09:05:07Z",
  ]);
  expect(files["xl/worksheets/sheet1.xml"]).toContain(
    '<cols><col min="1" max="1" width="9" customWidth="1"/></cols><sheetData><row r="1"></row></sheetData>',
  );
});

it("says so when there is nothing to write", async () => {
  const files = await unpacked([{ name: "Sales", rows: [] }]);
  expect(files["xl/workbook.xml"]).toContain('name="Sheet1"');
  expect(files["xl/worksheets/sheet1.xml"]).toContain(`<row r="1">${text('r="A1" s="1"', "No data")}</row>`);
});

it("writes each kind of cell in its place and style, and no text as a formula", async () => {
  const rows = [
    ["Head"],
    [0, "", null, NaN, false, undefined, -1234.5, Infinity, true],
    ["=1+1", `दाल & <b> "a" 'b'\u0001\t\n\uffff`],
  ];
  expect(all(await sheetXml({ rows, boldRows: [0, 2] }), /<row r="\d">(.*?)<\/row>/gs)).toEqual([
    text('r="A1" s="1"', "Head"),
    '<c r="A2"><v>0</v></c><c r="E2" t="b"><v>0</v></c><c r="G2"><v>-1234.5</v></c><c r="I2" t="b"><v>1</v></c>',
    text('r="A3" s="2"', "=1+1") + text('r="B3" s="2"', "दाल &amp; &lt;b&gt; &quot;a&quot; &apos;b&apos;\t\n"),
  ]);
});

it("cuts a text that is longer than a cell can be", async () => {
  expect(await sheetXml({ rows: [["&".repeat(40_000)]] })).toContain(`>${"&amp;".repeat(32_767)}</t>`);
});

it("counts columns on beyond Z", async () => {
  const row = Array.from({ length: 703 }, (_, at) => ([26, 27, 52, 53, 702, 703].includes(at + 1) ? 1 : null));
  expect(all(await sheetXml({ rows: [row] }), /<c r="(\w+)"/g)).toEqual(["Z1", "AA1", "AZ1", "BA1", "ZZ1", "AAA1"]);
});

it.each([
  [undefined, ["9", "13", "14", "48"]],
  [
    [20, 20],
    ["9", "13", "14", "48"],
  ],
  [
    [5, 10.5, 60, 20],
    ["5", "10.5", "60", "20"],
  ],
])("measures the columns unless each has a width: %j", async (widths, expected) => {
  const rows = [[12345678], [1, 123456789012, "123456789012", "x".repeat(60)]];
  expect(all(await sheetXml({ rows, widths }), / width="(.*?)"/g)).toEqual(expected);
});

const LONG = "0123456789".repeat(4);

it.each([
  [
    ["Sales/Returns: Q1", "a[b]", "?*\\", "P&L"],
    ["Sales Returns Q1", "a b", "Sheet3", "P&amp;L"],
  ],
  [
    ["Data", "data", "DATA"],
    ["Data", "data 2", "DATA 3"],
  ],
  [
    [LONG, LONG, `${LONG.slice(0, 30)} x`],
    [LONG.slice(0, 31), `${LONG.slice(0, 28)} 2`, LONG.slice(0, 30)],
  ],
  [[`${LONG.slice(0, 30)}😀`], [`${LONG.slice(0, 30)}\ufffd`]],
  [
    ["a", "a\u0001", "\u0001"],
    ["a", "a 2", "Sheet3"],
  ],
])("mends the sheet names %j", async (names, expected) => {
  const files = await unpacked(names.map((name) => ({ name, rows: [[1]] })));
  expect(all(files["xl/workbook.xml"], /<sheet name="(.*?)"/g)).toEqual(expected);
});
