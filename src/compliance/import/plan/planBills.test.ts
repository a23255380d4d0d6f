import { expect, it } from "vitest";
import { aParty } from "@/test/builders";
import { listRows } from "../rows/listRows";
import { testShop } from "../testShop";

const CUSTOMERS = "Name,Balance\nAgarwal,45200\nGupta,101000\nOm,700\nTara,90";
const BILLS =
  "Party,Bill no,Date,Amount\nAgarwal,410,2026-11-03,25200\nAgarwal,502,2026-11-16,20000\nGupta,590,2026-12-22,114280\nOm,9,2026-12-23,200.50";

const PART = "That is for the same bills";
const ON_TOP = "These ₹";

it.each([
  [PART, "Tara,90,Om,700,Gupta,114280,Agarwal,45200"],
  [ON_TOP, "Tara,90,Om,900.5,Gupta,215280,Agarwal,90400"],
])(
  "unpaid bills are part of what their customers owe already or come on top, also when they come again: %s",
  (pick, expected) => {
    const { biz, plan, bringIn, dues } = testShop({});
    bringIn("parties", CUSTOMERS);
    const before = dues();
    expect(plan("bills", BILLS).open).toMatchObject([
      {
        text: "Already owed in Khata: ₹1,46,900",
        options: [
          { label: "That is for the same bills as these ₹1,59,680.50. “Gupta” will owe more than before" },
          { label: "These ₹1,59,680.50 come on top" },
        ],
      },
    ]);
    expect(bringIn("bills", BILLS, [pick])).toMatchObject({ added: 4, losses: [] });
    expect(dues().join()).toBe(expected);

    const again = bringIn("bills", BILLS, [pick]);
    expect(again).toMatchObject({
      lines: [],
      updated: 4,
      batch: { label: "0 pending bills" },
      questions: [],
      losses: [],
    });
    bringIn("parties", CUSTOMERS);
    expect(dues().join()).toBe(expected);

    for (const { id } of biz
      .getState()
      .auditLogs.filter(({ action }) => action === "data.import")
      .slice(0, 3))
      biz.getState().undoActivity(id);
    expect(dues()).toEqual(before);
  },
);

it("bills that are part of an old balance leave there what was paid on it", () => {
  const { biz, shop, bringIn, dues } = testShop({});
  bringIn("parties", "Name,Balance\nRam,1000");
  biz.getState().receivePartyPayment(shop().contacts[0].id, { date: "2026-12-20", amount: 400, mode: "cash" });
  bringIn("bills", "Party,Bill no,Amount\nRam,7,800", [PART]);
  expect([dues(), shop().contacts[0].openingBalance]).toEqual([[["Ram", 800]], 400]);
});

it.each(["paid on", "whose customer took in another party", "whose customer was taken in"])(
  "an undo leaves bills %s since, and nobody owes them twice",
  (fate) => {
    const { biz, shop, bringIn, dues } = testShop({ contacts: [aParty({ id: "om", name: "Om", phone: "" })] });
    bringIn("parties", "Name,Balance\nRam,1000\nTara,500");
    bringIn("bills", "Party,Bill no,Amount\nRam,7,800\nTara,8,300", [PART]);
    const [importing] = biz.getState().auditLogs;
    const ram = shop().contacts.find(({ name }) => name === "Ram")!.id;
    const bill = shop().sales.find(({ amount }) => amount === 800)!.id;
    if (fate === "paid on") biz.getState().addSalePayment(bill, { date: "2026-12-27", amount: 250, mode: "cash" });
    else if (fate.endsWith("in")) biz.getState().mergeContacts("om", ram);
    else biz.getState().mergeContacts(ram, "om");

    biz.getState().undoActivity(importing.id);
    expect(shop().sales.map(({ id }) => id)).toEqual([bill]);
    expect(Object.fromEntries(dues())).toMatchObject({
      Tara: 500,
      [fate.endsWith("in") ? "Om" : "Ram"]: fate === "paid on" ? 750 : 1000,
    });
  },
);

it("bills that make exactly what their customers owe are part of it without a question", () => {
  const { bringIn, dues } = testShop({});
  bringIn("parties", "Name,Balance\nRam,1000.50\nTara,500");
  const file = "Party,Bill no,Amount\nRam,7,800.25\nRam,8,200.25\nOm,9,50";
  expect(bringIn("bills", file)).toMatchObject({ added: 3, questions: [] });
  expect(dues()).toEqual([["Om", 50], ["Tara", 500], ["Ram", 1000.5]]); // prettier-ignore
});

it("rows with the same number, date and amount are one bill, but for those without a number", () => {
  const { bringIn, dues } = testShop({});
  const rows = ["Ram,101,01-12-2026,500", "RAM,101,01-12-2026,500", "Ram,101,01-12-2026,80", "Ram,,01-12-2026,50"];
  const file = ["Party,Bill no,Date,Amount", ...rows, rows[3]].join("\n");
  const losses = ["Same bill as in a row above, taken once: “RAM”, ₹500."];
  expect(bringIn("bills", file)).toMatchObject({ added: 4, updated: 0, losses });
  expect(bringIn("bills", file)).toMatchObject({ added: 0, updated: 5 });
  expect(dues()).toEqual([["Ram", 680]]);
});

it.each(["Total,,", ",Grand Total,", "Total for April,,"])(
  "the total of a register is no bill of its last party: %s",
  (total) => {
    const { bringIn, dues } = testShop({});
    const file = `Date,Bill no,Party,Balance\n1-12-2026,1,Om,300\n2-12-2026,2,Ram,500\n${total},800`;
    expect(bringIn("bills", file)).toMatchObject({ added: 2, notes: [] });
    expect(dues()).toEqual([["Ram", 500], ["Om", 300]]); // prettier-ignore
  },
);

it.each([
  ["Ram,1,500\n,2,200\nOm,3,90", [], "Om,90,Ram,700"],
  ["Ram,1,500\n-do-,2,200\n〃,3,90", [], "Ram,790"],
  ["Ram,1,500\nRam,2,200\n,3,90", ["No name, skipped: row 4."], "Ram,700"],
  ["Ram,1,500\nRam,2,200\n-do-,3,90\n-,4,60", ["No name, skipped: row 5."], "Ram,790"],
  ["Ram,1,500\nजो\u095c,,500\n,3,90", ["No name, skipped: row 4."], "Ram,500"],
  ["Ram,1,500\n?????,2,500\n,3,90\nTotal,,500\n-do-,4,60", ["No name, skipped: row 3, row 4, row 6."], "Ram,500"],
])("a bill without a name is one of the party above unless each row has its name: %s", (rows, losses, expected) => {
  const { bringIn, dues } = testShop({});
  expect(bringIn("bills", `Party,Bill no,Amount\n${rows}`).losses).toEqual(losses);
  expect(dues().join()).toBe(expected);
});

it("bills without a number are known by their day, since many owe the same each month", () => {
  const { bringIn, dues } = testShop({});
  const april = "Party,Date,Amount\nRam,1-4-2026,5000";
  bringIn("bills", april);
  expect(bringIn("bills", `${april}\nRam,1-5-2026,5000`)).toMatchObject({ added: 1, updated: 1 });
  expect(bringIn("bills", "Party,Amount\nRam,5000")).toMatchObject({ added: 0, updated: 1 });
  expect(dues()).toEqual([["Ram", 10000]]);
});

it("what was paid beyond a bill, as for several in one cell, is named", () => {
  const { bringIn, dues } = testShop({});
  const { losses } = bringIn("bills", "Party,Bill no,Amount,Paid\nRam,7,1000,1500\nRam,8,1000,");
  expect([losses, dues()]).toEqual([["More paid than its bill has, left out: “Ram”, ₹500."], [["Ram", 1000]]]);
});

it.each([
  // Typed as 4/5 and 1/5, where Excel expects the month first.
  [
    ["13/04/2026", "2026-04-05", "2026-01-05"],
    ["2026-04-13", "2026-05-04", "2026-05-01"],
  ],
  [
    ["13/04/2026", "2026-04-05", "2026-04-20"],
    ["2026-04-13", "2026-04-05", "2026-04-20"],
  ],
  [
    ["12/04/2026", "2026-04-05"],
    ["2026-04-12", "2026-04-05"],
  ],
  // No Excel makes a date of one with dots.
  [
    ["13.04.2026", "2026-04-05"],
    ["2026-04-13", "2026-04-05"],
  ],
  [
    ["04/13/2026", "04/05/2026"],
    ["2026-04-13", "2026-04-05"],
  ],
])("bills dated %j are of %j", (written, dates) => {
  const rows = written.map((date, at) => `Ram,${at},${date},500`);
  const { batch } = testShop({}).plan("bills", ["Party,Bill no,Date,Amount", ...rows].join("\n"));
  expect(batch.sales.map(({ date }) => date)).toEqual(dates);
});

it("bills of one day stand in the khata in the order of their list", () => {
  const { biz, bringIn, shop } = testShop({});
  bringIn("bills", "Party,Bill no,Date,Amount\nRam,7,5-4-2026,500\nRam,8,5-4-2026,300");
  const rows = biz.books.ledger(shop().contacts[0]);
  expect(rows.map(({ ref, balance }) => [ref, balance])).toEqual([
    ["Old bill 7", 500],
    ["Old bill 8", 800],
  ]);
});

it("a bill that is in the books keeps its amount, and the page names the one of the file", () => {
  const { bringIn, dues } = testShop({});
  const file = "Party,Bill no,Date,Amount,Paid\nRam,7,1-4-2026,5000,\nOm,8,1-4-2026,300,100";
  bringIn("bills", file);
  expect(bringIn("bills", file)).toMatchObject({ added: 0, updated: 2, losses: [] });
  const losses = ["Already in with another amount, which stays: “Ram”, ₹3,000."];
  for (const less of ["3000,", "5000,2000"])
    expect(bringIn("bills", file.replace("5000,", less))).toMatchObject({ added: 0, updated: 2, losses });
  expect(dues()).toEqual([["Om", 200], ["Ram", 5000]]); // prettier-ignore
});

it("bills of a new customer are in one khata, though only some have his phone", () => {
  const { bringIn, dues } = testShop({});
  const rows = ["Ram,9800000147,500", "Ram,,200", "Ram,9800000258,90", "Shri Ram,9800000147,10"];
  expect(bringIn("bills", ["Party,Mobile,Amount", ...rows].join("\n")).newParties).toBe(2);
  expect(dues()).toEqual([["Shri Ram", 10], ["Ram", 790]]); // prettier-ignore
});

it("bills of several names with one phone are in one khata only if the user says so", () => {
  const duesAfter = (pick: string) => {
    const { bringIn, dues } = testShop({ contacts: [aParty({ name: "Amit", phone: "9800000147" })] });
    const rows = ["Amit Kumar,9800000147,500", "Ram,9999999999,200", "Om,9999999999,90"];
    const { open } = bringIn("bills", ["Party,Mobile,Amount", ...rows].join("\n"), [pick]);
    expect(open).toEqual([]);
    return dues().join();
  };
  expect(duesAfter("They are not the same")).toBe("Om,90,Ram,200,Amit Kumar,500,Amit,0");
  expect(duesAfter("“Amit Kumar” is “Amit”")).toBe("Om,90,Ram,200,Amit,500");
});

it.each([
  "Date,Ref. No.,Opening,Pending\nOm,,1900,1400\n1-Apr-26,SB/7,1400,900\n2-Apr-26,SB/8,500,500\nSri,,20,20\n3-Apr-26,SB/9,20,20\n,,1920,1420",
  "Bill No,Date,Balance\nOm\nSB/7,1-4-2026,900\nSB/8,2-4-2026,500\nSri\nSB/9,3-4-2026,20\nTotal,,1420",
])("a party that has no column stands above its bills: %s", (file) => {
  const { bringIn, dues } = testShop({});
  expect(bringIn("bills", file)).toMatchObject({ added: 3, losses: [], open: [] });
  expect(dues()).toEqual([["Sri", 20], ["Om", 1400]]); // prettier-ignore
});

it("a party may stand above its bills in the column of their numbers, if the user picks that for both", () => {
  const grid = [["Bill", "Date", "Due"], ["Om"], ["7", "1-11-2026", "90"], ["8", "2-11-2026", "50"], ["Sri"], ["9", "3-11-2026", "20"]]; // prettier-ignore
  const map = { party: 0, billNo: 0, date: 1, amount: 2 };
  const rows = listRows({ grid, headerRow: 0, headings: grid[0], map, kind: "bills" }, []);
  expect(rows.map(({ name, cells }) => `${name} ${cells[0]}`)).toEqual(["Om 7", "Om 8", "Sri 9"]);
});
