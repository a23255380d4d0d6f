import { expect, it } from "vitest";
import type { ImportKind } from "./fields";
import { detectHeader } from "./matchColumns";
import { nameQuestion, withOnlyNames } from "./nameQuestion";

it.each<[ImportKind, string[], number | undefined, string[]]>([
  ["items", ["Style|Cost|Total", "Kurta|30|5", "Shirt|40|6"], 0, []],
  ["items", ["Style|Colour|MRP", "Kurta|Red|500", "|Blue|500", "|Green|510", "Shirt|Red|600"], 0, []],
  ["items", ["Style|Size|Cost", "Kurta|M|285", "Kurta|L|285", "Kurta|XL|285", "Shirt|M|90", "Shirt|L|90"], 0, []],
  ["items", ["Item / Design No|Size|Cost", "Kurti Cotton D-1104|M|285", "Kurti Cotton D-1104|L|285"], 0, []],
  ["items", ["Design|Size|Cost", "D-101|M|285", "D-101|L|285", "D-102|M|90"], 0, []],
  ["items", ["વાનગી|ભાવ", "ચા મસાલા|20", "દૂધ|60"], 0, []],
  ["items", ["|SKU|Qty", "Kadhai|KD10|34", "Tawa|TW11|52"], 0, []],
  ["parties", ["Kisan Bhai|Due", "Ramesh|500", "Suresh|300"], 0, []],
  ["items", ["Saree|Cost Code|Rate", "Banarasi|KLM|900", "Chanderi|XYZ|700"], undefined, ["“Saree”", "“Cost Code”"]],
  ["items", ["Item Code|Supplier|MRP", "A1|Ram Traders|50", "A2|Om Traders|60"], undefined, ["“Supplier”"]],
  ["items", ["Item Code|Remarks|MRP", "A1||50", "A2|damaged|60"], undefined, ["“Remarks”"]],
  ["items", ["Sr|Bearing|Stock", "1|6203|5", "2|0832|6"], undefined, ["“Bearing”"]],
  ["suppliers", ["आढ़तिया का नाम|शहर|बाकी", "जैन मिल|भोपाल|500", "साहू मसाले|सागर|300"], 0, []],
  [
    "parties",
    ["Bachcha|Pita ka naam|Due", "Ravi|Mohan|500", "Tara|Kesar|300"],
    undefined,
    ["“Bachcha”", "“Pita ka naam”"],
  ],
  ["parties", ["Who|Customer|Due", "Sai|10023|500", "Om|10087|300", ""], 0, []],
  [
    "bills",
    ["Name|Whom|E-Post|Due", "#1|Sri|s@x.in|5", "#2|Om|o@x.in|9", "#3|Om|o@x.in|7", "#4|Om|o@x.in|7"],
    undefined,
    ["“Whom”"],
  ],
  ["bills", ["Remarks|Date|Due", "Call him|5-4-26|500", "Late|6-4-26|300"], undefined, ["“Remarks”"]],
])("finds the names of %s in %j, or asks where more than one column may hold them", (kind, lines, name, asked) => {
  const grid = lines.map((line) => line.split("|"));
  const { headerRow, map } = withOnlyNames(detectHeader(grid, kind), grid, kind);
  expect(map.name).toBe(name);
  const questions = name === undefined ? nameQuestion(grid, headerRow, map, kind) : [];
  expect(questions.flatMap(({ answers }) => answers.slice(0, -1).map(({ label }) => label))).toEqual(asked);
});

it("reads the codes before names that it finds by their cells", () => {
  const grid = ["Model No|Frame|MRP", "VG-221|Vogue Black|2890", "FT-12|Fastrack Blue|1299"].map((line) =>
    line.split("|"),
  );
  expect(withOnlyNames(detectHeader(grid, "items"), grid, "items").map).toEqual({ sku: 0, name: 1, mrp: 2 });
});
