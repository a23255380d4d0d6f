import { expect, it } from "vitest";
import { aParty } from "@/test/builders";
import { testShop } from "../testShop";

const CUSTOMERS = "Name,Balance\nAgarwal,45200\nGupta,101000\nOm,700\nTara,90";
const BILLS =
  "Party,Bill no,Date,Amount\nAgarwal,410,2026-11-03,25200\nAgarwal,502,2026-11-16,20000\nGupta,590,2026-12-22,114280\nOm,9,2026-12-23,200.50";

it.each([
  ["part", "Tara,90,Om,700,Gupta,114280,Agarwal,45200"],
  ["top", "Tara,90,Om,900.5,Gupta,215280,Agarwal,90400"],
] as const)(
  "unpaid bills are %s of what their customers owe already, also when they come again",
  (oldBills, expected) => {
    const { biz, bringIn, dues } = testShop({});
    bringIn("parties", CUSTOMERS);
    const before = dues();
    expect(bringIn("bills", BILLS, "update", { oldBills })).toMatchObject({ added: 4, oldUdhar: 146_900 });
    expect(dues().join()).toBe(expected);

    expect(bringIn("bills", BILLS, "update", { oldBills })).toMatchObject({ added: 0, oldUdhar: 0 });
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
