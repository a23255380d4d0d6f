import { expect, it } from "vitest";
import type { Contact } from "@/store/records/parties";
import type { Product } from "@/store/records/stock";
import { aProduct } from "@/test/builders";
import type { ImportKind } from "../columns/fields";
import { detectHeader } from "../columns/matchColumns";
import { parseRows } from "../rows/parseRows";
import { testShop } from "../testShop";
import { type Answers, buildImportBatch, type ImportMode } from "./buildImportBatch";
import { firstDues, firstItem } from "./firstRecord";

const TODAY = "2026-12-26";
const sri: Contact = { id: "sri", name: "Sri", phone: "", email: "", tags: "", notes: "", createdDate: TODAY };

/** What a list would write into the books, and the sentences that the user is asked about. */
function plan(
  kind: ImportKind,
  lines: string[],
  contacts = [sri],
  answers?: Answers,
  mode: ImportMode = "update",
  products: Product[] = [],
) {
  const grid = lines.map((line) => line.split("|"));
  const { headerRow, map } = detectHeader(grid, kind);
  const parsed = parseRows(grid, headerRow, map, kind, TODAY);
  const { batch, hasNews } = buildImportBatch(parsed, mode, testShop({ contacts, products }).shop(), TODAY, answers);
  const first = parsed.kind === "items" ? firstItem(parsed) : firstDues(parsed);
  return { batch, first: hasNews ? first : undefined };
}

it.each<[ImportKind, string[], number[], string, string]>([
  ["parties", ["Party|Balance", "Om|", "Sri|500"], [3], "Sri owes you ₹500.", "You owe Sri ₹500."],
  ["parties", ["Name|Credit", "Sri|500"], [2], "You owe Sri ₹500.", "Sri owes you ₹500."],
  [
    "parties",
    ["Party|Balance", "Sri|-500", "Om|-300", "Devi|20"],
    [2, 4],
    "You owe Sri ₹500. Devi owes you ₹20.",
    "Sri owes you ₹500. You owe Devi ₹20.",
  ],
  ["suppliers", ["Supplier|Balance", "VRL|400"], [2], "You owe VRL ₹400.", "VRL owes you ₹400."],
  [
    "bills",
    ["Party|Bill no|Date|Amount|Paid", "Sri|7|03/12/2026|900|400"],
    [2],
    "Sri owes you ₹500 for a bill of 3 Dec 2026.",
    "You owe Sri ₹500 for a bill of 3 Dec 2026.",
  ],
])("says of a list of %s such as %j who owes whom, and the same turned", (kind, lines, rows, asRead, turned) => {
  expect(plan(kind, lines).first).toEqual({ rows, asRead, turned });
});

it("writes the dues as the user turned them, and goes on asking", () => {
  const lines = ["Party|Balance", "Sri|-500", "Devi|20"];
  const { batch, first } = plan("parties", lines, [sri], { reading: "turned" });
  expect(batch.contacts.update).toEqual([{ id: "sri", patch: { openingBalance: 500 } }]);
  expect(batch.contacts.add).toEqual([expect.not.objectContaining({ openingBalance: 20 })]);
  expect(first?.asRead).toBe("You owe Sri ₹500. Devi owes you ₹20.");
});

it("shows a known due beside a new one of the other side, since the answer is about both", () => {
  const known = [{ ...sri, openingBalance: 500 }];
  expect(plan("parties", ["Party|Balance", "Sri|500", "Om|-20"], known).first?.turned).toBe(
    "You owe Sri ₹500. Om owes you ₹20.",
  );
});

it("asks nothing about dues that are known, or that the import leaves alone", () => {
  const lines = ["Party|Balance", "Sri|500"];
  expect(plan("parties", lines, [{ ...sri, openingBalance: 500 }]).first).toBeUndefined();
  expect(plan("parties", lines, [sri], {}, "skip").first).toBeUndefined();
});

it.each([
  [
    ["Item|Rate|MRP", "Lux||35", "Dove|50|55"],
    3,
    "Dove: sale price ₹50, MRP ₹55. Not in the file: purchase price, stock.",
  ],
  [
    ["Item|Cost|Sale Price|Wholesale|Qty", "Dal|90|110|100|2.5 kg"],
    2,
    "Dal: sale price ₹110, purchase price ₹90, wholesale price ₹100, stock 2.5 kg.",
  ],
])("says the figures of the item that has most of them: %j", (lines, row, asRead) => {
  expect(plan("items", lines).first).toEqual({ rows: [row], asRead });
});

it("asks nothing about items that are here as they stand in the file", () => {
  const lines = ["Item|Sale Price|Stock", "Lux|33|12"];
  const lux = aProduct({ name: "Lux", price: 33, stock: 12 });
  expect(plan("items", lines, [], {}, "update", [lux]).first).toBeUndefined();
  expect(plan("items", lines, [], {}, "update", [{ ...lux, price: 30 }]).first).toBeDefined();
});
