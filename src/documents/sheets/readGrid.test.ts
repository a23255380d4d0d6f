import { strToU8, zipSync } from "fflate";
import { describe, expect, it } from "vitest";
import { decodeEntities } from "./markup";
import { readSheetFile } from "./readGrid";

const read = (content: string | Uint8Array, name = "list.csv") => readSheetFile(new File([content as BlobPart], name));
const workbook = (parts: Record<string, string>) =>
  zipSync(
    Object.fromEntries(
      Object.entries(parts).map(([name, xml]) => [`xl/${name}${name.endsWith(".rels") ? "" : ".xml"}`, strToU8(xml)]),
    ),
  );
const sheet = (rows: string) => workbook({ "worksheets/sheet1": rows });

describe("a text file", () => {
  it.each<[string, string, string[][], hasCommas?: true]>([
    [
      "commas",
      '\ufeffName,Note\r\n"ab"c,"x, ""y""\nz"\r\n\r\n6" pipe,\r\n,\r\n',
      [["Name", "Note"], ["abc", 'x, "y" z'], [""], ['6" pipe', ""]],
      true,
    ],
    [
      "upright lines",
      "Name|Qty\nDal|3",
      [
        ["Name", "Qty"],
        ["Dal", "3"],
      ],
    ],
    [
      "semicolons",
      "Name;Rate;Qty\rDal;1,200;3",
      [
        ["Name", "Rate", "Qty"],
        ["Dal", "1,200", "3"],
      ],
    ],
    ["as many tabs as commas", "Dal, toor\t\u00a0 5  kg ", [["Dal, toor", "5 kg"]]],
    ["more commas in its amounts than tabs", "Sri\t12,50,000", [["Sri", "12,50,000"]]],
    ["quotes too many", 'a,"b\nc,"d\ne" \n="07","=""08"""\n"f', [["a", "b"], ["c", "d e"], ["07", "08"], ["f"]], true],
    [
      "an HTML table",
      " <html><TABLE><thead><TR><th colspan=2>Item<BR/>name</th></TR></thead><tr><td><b>A &amp; B</b>&nbsp;<td>&lt;i&gt;</table>end",
      [["Item name"], ["A & B", "<i>"]],
    ],
  ])("is read with %s", async (_, text, grid, hasCommas) => {
    expect(await read(text, "list.xls")).toEqual({ ok: true, grid, hasCommas });
  });
});

it("reads a text in the encodings in which Excel saves it", async () => {
  const codes = (text: string) => Array.from(text, (sign) => sign.charCodeAt(0));
  const wide = Uint8Array.from(codes("\ufeffचावल\t₹5").flatMap((code) => [code & 255, code >> 8]));
  const swapped = wide.map((_, at) => wide[at ^ 1]);
  const old = Uint8Array.from(codes("Café\t5"));
  const grids = await Promise.all([wide, swapped, old].map((bytes) => read(bytes)));
  expect(grids).toEqual(
    [
      ["चावल", "₹5"],
      ["चावल", "₹5"],
      ["Café", "5"],
    ].map((row) => ({ ok: true, grid: [row] })),
  );
});

describe("a workbook", () => {
  it("gives its fullest sheet, every cell in its place", async () => {
    const bytes = workbook({
      sharedStrings:
        '<sst><si/><si><r><rPr><b/></rPr><t xml:space="preserve">Toor </t></r><r><t>&amp; Dal</t></r></si></sst>',
      "worksheets/sheet1": '<row><c><v>1</v></c></row><row r="90"><c r="A90" s="1"/></row>',
      "worksheets/sheet2": `<cols><col min="1"/></cols><row r="2" ht="9"/>
        <row r="3"><c r="A3" t="s"><v>1</v></c><c r="C3"><f t="shared">A1*2</f><v>46300</v></c><c t="s"><v>7</v></c><c t="s"/><c><f>SUM(A1:A2)</f></c></row>
        <x:row><x:c t="inlineStr"><x:is><x:t>चा</x:t><x:t>वल</x:t></x:is></x:c><x:c t="b"><x:v>1</x:v></x:c></x:row>`,
      "worksheets/sheet3": '<row r="4"><c><v>as long, but later</v></c></row>',
    });
    expect(await read(bytes)).toEqual({
      ok: true,
      grid: [[], [], ["Toor & Dal", "", "46300", "", "", "=SUM(A1:A2)"], ["चावल", "1"]],
    });
  });

  const row = (attributes: string, ...texts: string[]) =>
    `<row ${attributes}>${texts.map((text) => `<c t="str"><v>${text}</v></c>`).join("")}</row>`;

  it("leaves out the rows that a filter or the user hid, but not those of a folded group", async () => {
    const rows = [
      row('r="1"', "Party", "Bill", "Due"),
      row('r="2" hidden="1"', "Om", "7", "500"),
      row('r="3" hidden="false" outlineLevel="0"', "", "8", "250"),
      row('r="4" hidden="1" outlineLevel="2"', "Sri", "9", "300"),
      row('r="6" hidden="true" outlineLevel="0"', "Devi", "10", "900"),
      row('r="7" hidden="1"'),
    ];
    const heading = ["Party", "Bill", "Due"];
    expect(await read(sheet(rows.join("")))).toEqual({
      ok: true,
      grid: [heading, [], ["", "8", "250"], ["Sri", "9", "300"]],
      hiddenRows: new Map([
        [1, ["Om", "7", "500"]],
        [5, ["Devi", "10", "900"]],
      ]),
    });
    expect(await read(sheet(rows[0] + rows[1] + rows[4]))).toEqual({
      ok: true,
      grid: [heading, ["Om", "7", "500"], [], [], [], ["Devi", "10", "900"]],
    });
  });

  it("leaves out what is struck out: a row with its name, an old price alone", async () => {
    const fonts = '<font/><font><strike/></font><font><strike val="0"/></font>';
    const formats = [0, 1, 2].map((font) => `<xf fontId="${font}"/>`).join("");
    const lines = ["0 Item|0 Old|0 New", "2 Dal|1 50|0 55", "1 Rice|0 60|0 65", "0 Atta|0 40|1 "].map((line) => {
      const cells = line.split("|").map((cell) => `<c s="${cell[0]}" t="str"><v>${cell.slice(2)}</v></c>`);
      return `<row>${cells.join("")}</row>`;
    });
    const styles = `<fonts count="3">${fonts}</fonts><cellXfs>${formats}</cellXfs>`;
    expect(await read(workbook({ styles, "worksheets/sheet1": lines.join("") }))).toEqual({
      ok: true,
      grid: [["Item", "Old", "New"], ["Dal", "", "55"], [], ["Atta", "40", ""]],
      hiddenRows: new Map([[2, ["Rice", "60", "65"]]]),
      struckCells: ["50"],
    });
  });

  it.each([
    ["visible", "hidden", [["now"]]],
    ["veryHidden", "visible", [["old"], ["older"]]],
    ["hidden", "veryHidden", [["old"], ["older"]]],
  ])("reads its %s sheet beside a %s one that is fuller", async (short, full, grid) => {
    const bytes = workbook({
      workbook: `<sheets><sheet name="Now" state="${short}" r:id="a"/><sheet name="Old" state="${full}" r:id="b"/>
        <sheet name="Chart" state="hidden" r:id="c"/></sheets>`,
      "_rels/workbook.xml.rels": `<Relationship Id="a" Target="worksheets/sheet1.xml"/>
        <Relationship Id="b" Target="/xl/worksheets/sheet2.xml"/><Relationship Id="c" Target="chartsheets/sheet1.xml"/>`,
      "worksheets/sheet1": row("", "now"),
      "worksheets/sheet2": row("", "old") + row("", "older"),
    });
    expect(await read(bytes)).toMatchObject({ ok: true, grid });
  });

  it("keeps references that are no character as they are written", () => {
    expect(decodeEntities("&#8377;&#X20b9;&AMP;lt; &#1114112; &copy;")).toBe("₹₹&lt; &#1114112; &copy;");
  });
});

it.each([
  [
    "an old workbook",
    new Uint8Array([0xd0, 0xcf, 0x11]),
    "a.xlsx",
    "Old .xls format. Open it in Excel and Save As .xlsx or CSV, then try again.",
  ],
  ["a Word file", workbook({ document: "" }), "a.docx", "No sheet found in this file."],
  ["a PDF", "%PDF-1.7", "a.PDF", "Use an Excel (.xlsx) or CSV file."],
  ["an empty sheet", sheet("<row/>"), "a.xlsx", "Nothing found in it. Is the first sheet empty?"],
  ["half a workbook", sheet("<row/>").slice(0, 60), "a.xlsx", "This file is damaged."],
  ["a far-off row", sheet('<row r="2000001"/>'), "a.xlsx", "This file is too large."],
  ["a far-off cell", sheet('<row><c r="ZZZZZZ1"/></row>'), "a.xlsx", "This file is too large."],
  ["too many empty cells", sheet('<row><c r="XFD1"/></row>'.repeat(306)), "a.xlsx", "This file is too large."],
  ["more than 25 MB", new Uint8Array(25 * 2 ** 20 + 1), "a.csv", "This file is too large."],
])("refuses %s", async (_, content, name, error) => {
  expect(await read(content, name)).toEqual({ ok: false, error });
});
