import { expect, it } from "vitest";
import { aParty } from "@/test/builders";
import { testShop } from "../testShop";

const CUSTOMERS = "Name,Balance\nAgarwal,45200\nGupta,101000\nOm,700\nTara,90";
const BILLS =
  "Party,Bill no,Date,Amount\nAgarwal,410,2026-11-03,25200\nAgarwal,502,2026-11-16,20000\nGupta,590,2026-12-22,114280\nOm,9,2026-12-23,200.50";

const RAISED = [
  "These bills come to more than was owed: “Gupta”, ₹13,280.",
  "If that was paid on account, enter the payment in Khata.",
];

it.each([
  ["part", "Tara,90,Om,700,Gupta,114280,Agarwal,45200", RAISED],
  ["top", "Tara,90,Om,900.5,Gupta,215280,Agarwal,90400", []],
] as const)(
  "unpaid bills are %s of what their customers owe already, also when they come again",
  (oldBills, expected, losses) => {
    const { biz, bringIn, dues } = testShop({});
    bringIn("parties", CUSTOMERS);
    const before = dues();
    expect(bringIn("bills", BILLS, "update", { oldBills })).toMatchObject({ added: 4, oldUdhar: 146_900, losses });
    expect(dues().join()).toBe(expected);

    expect(bringIn("bills", BILLS, "update", { oldBills })).toMatchObject({
      fates: ["skip", "skip", "skip", "skip"],
      batch: { label: "0 pending bills" },
      oldUdhar: 0,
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
  bringIn("bills", "Party,Bill no,Amount\nRam,7,800", "update", { oldBills: "part" });
  expect([dues(), shop().contacts[0].openingBalance]).toEqual([[["Ram", 800]], 400]);
});

it.each(["paid on", "whose customer took in another party", "whose customer was taken in"])(
  "an undo leaves bills %s since, and nobody owes them twice",
  (fate) => {
    const { biz, shop, bringIn, dues } = testShop({ contacts: [aParty({ id: "om", name: "Om", phone: "" })] });
    bringIn("parties", "Name,Balance\nRam,1000\nTara,500");
    bringIn("bills", "Party,Bill no,Amount\nRam,7,800\nTara,8,300", "update", { oldBills: "part" });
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
  expect(bringIn("bills", file)).toMatchObject({ added: 3, oldUdhar: 0 });
  expect(dues()).toEqual([["Om", 50], ["Tara", 500], ["Ram", 1000.5]]); // prettier-ignore
});

it("rows with the same number, date and amount are one bill, but for those without a number", () => {
  const { bringIn, dues } = testShop({});
  const rows = ["Ram,101,01-12-2026,500", "RAM,101,01-12-2026,500", "Ram,101,01-12-2026,80", "Ram,,01-12-2026,50"];
  const file = ["Party,Bill no,Date,Amount", ...rows, rows[3]].join("\n");
  const notes = [{ row: 3, msg: "Same bill as in a row above, taken once" }];
  expect(bringIn("bills", file)).toMatchObject({ added: 4, updated: 0, repeatedBills: 1, notes });
  expect(bringIn("bills", file)).toMatchObject({ added: 0, updated: 4, repeatedBills: 1 });
  expect(dues()).toEqual([["Ram", 680]]);
});
