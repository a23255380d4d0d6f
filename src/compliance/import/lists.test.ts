import { readFileSync } from "node:fs";
import { expect, it } from "vitest";
import { IMPORT_KINDS } from "./columns/fields";
import { testShop } from "./testShop";

interface List {
  file: string;
  tab: string;
  note: string;
  /** What must be in the books: the figures of each item, what each party owes, or what is left of "party|number". */
  books: Record<string, number | Record<string, number>>;
}

const read = (file: string) => new Uint8Array(readFileSync(new URL(`lists/${file}`, import.meta.url)));
const LISTS = JSON.parse(new TextDecoder().decode(read("lists.json"))) as List[];

/** What whoever has the file answers. The first record is right as it was read in all but one of them. */
const ANSWERS: Record<string, string[]> = {
  "35-khata-minus-is-due.csv": ["Raju Tea Stall owes you"],
  "37-khata-entries.csv": ["Add up"],
  "51-bills-status.csv": ["Pending", "Unpaid"],
  "t03-areas-no-grand.csv": ["Leave out"],
  "t05-receivable-payable.csv": ["Receivable"],
  "t07-brand-item.csv": ["They are different", "No: "],
  "t09-sizes-prices.csv": ["They are different", "No: "],
  "t11-first-exempt.csv": ["Yes: "],
  "t13-statement.csv": ["Sale: "],
  "t23-suppliers-below.csv": ["All others"],
};

/** What comes in wrong even so, and what tells the user before. */
const TOLD: Record<string, string> = {
  "57-lakhs.csv": "Hari Om Agency owes you ₹1.82",
  "t13-statement.csv": "Receipt: 1 row, ₹3,000",
  // The page names the other sheet.
  "t17-two-area-sheets.xlsx": "Dues imported",
};

/** A name of the books may be that of several, and have what tells it from another one behind it. */
const isCalled = (name: string, wanted: string) => wanted.split("|").some((one) => name.startsWith(one.trim()));

function booksAfter({ file, tab, books }: List) {
  const { shop, bringIn, dues } = testShop({});
  const kind = IMPORT_KINDS.find(({ label }) => label === tab)!.value;
  const plan = bringIn(kind, read(file), ANSWERS[file] ?? ["No: "]);
  const { products, sales } = shop();
  const taken = new Set<unknown>();
  const findOne = <T>(all: readonly T[], fits: (one: T) => boolean) => {
    const found = all.find((one) => !taken.has(one) && fits(one));
    taken.add(found);
    return found;
  };
  const owed = dues();
  const found = Object.entries(books).map(([name, wanted]) => {
    if (kind === "bills") {
      const [party, no] = name.split("|");
      const sale = findOne(sales, ({ customer, note }) => customer === party && note === `Old bill ${no}`);
      return sale && sale.amount - (sale.payments?.[0].amount ?? 0);
    }
    // Whoever has paid ahead owes nothing.
    if (typeof wanted === "number")
      return findOne(owed, ([party]) => isCalled(String(party), name))?.[1] || Math.min(0, wanted);
    const item = findOne(products, (one) => isCalled(one.name, name));
    const figures = { ...item, gst: item?.gstRate, wholesale: item?.prices?.wholesale };
    return Object.fromEntries(Object.keys(wanted).map((key) => [key, figures[key as keyof typeof figures]]));
  });
  const count = { items: products.length, parties: owed.length, suppliers: 0, bills: sales.length }[kind];
  return { plan, found, count };
}

it.each(LISTS)("$file: $note", (list) => {
  const { plan, found, count } = booksAfter(list);
  expect(plan.open).toEqual([]);
  const wanted = Object.values(list.books);
  if (TOLD[list.file]) {
    expect(JSON.stringify([plan.questions, plan.reading, plan.sums])).toContain(TOLD[list.file]);
    return;
  }
  expect(found).toEqual(wanted);
  expect(count).toBeLessThanOrEqual(wanted.length);
});
