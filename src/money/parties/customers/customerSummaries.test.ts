import { expect, it } from "vitest";
import { blankJewelleryLine } from "@/store/jewellery/lines";
import type { JewellerySale } from "@/store/records/jewellery";
import { aParty, aPayment, aSale } from "@/test/builders";
import { canDelete, customerSummaries, findCustomers } from "./customerSummaries";

it("counts a bill for the first party that fits, and offers to delete only a party without money on it", () => {
  const parties = [
    aParty({ name: "Walk-in", phone: "", notes: "At the Gate" }),
    aParty({ openingBalance: 1500, openingPayments: [aPayment({ amount: 500 })] }),
    aParty({ name: "Sri copy" }),
    aParty({ name: "old udhar", phone: "", openingBalance: 12_500 }),
    aParty({ name: "Paid off", phone: "", openingPayments: [aPayment()] }),
  ];
  const sales = [
    aSale({
      date: "2026-07-20",
      amount: 500,
      mode: "credit",
      custPhone: "9800000147",
      payments: [aPayment({ amount: 250 })],
    }),
    aSale({ date: "2026-07-01" }),
    aSale({ customer: "Walk-in" }),
  ];
  const summaries = customerSummaries(parties, sales, []);
  expect(summaries[0]).toEqual({ contact: parties[1], total: 1500, count: 2, last: "2026-07-20", pending: 1250 });
  expect(
    summaries.map((summary) => [summary.contact.name, summary.count, summary.pending, canDelete(summary)]),
  ).toEqual([
    ["Sri Traders", 2, 1250, false],
    ["old udhar", 0, 12_500, false],
    ["Paid off", 0, 0, false],
    ["Sri copy", 0, 0, true],
    ["Walk-in", 0, 0, true],
  ]);
  expect(findCustomers(summaries, " the gate").map(({ contact }) => contact)).toEqual([parties[0]]);
});

it("keeps a party whose phone a walk-in buyer on credit gave, or whom his bill notes", () => {
  const bill = (mode: string) => aSale({ customer: "Walk-in", custPhone: "9800000147", mode, amount: 70 });
  const noted = { ...bill("cash"), custId: "sri" };
  const [summary] = customerSummaries([aParty({ id: "sri" })], [bill("credit"), bill("cash"), noted], []);
  expect(summary).toMatchObject({ total: 140, count: 2, pending: 70 });
  expect(canDelete(summary)).toBe(false);
});

it("counts a jewellery bill for its linked party, and leaves unpaid what the bill itself does", () => {
  const line = {
    ...blankJewelleryLine(undefined),
    grossWt: 10,
    stoneWt: 0.5,
    metalRate: 6000,
    wastagePct: 2,
    makingCharge: 1500,
    gstRate: 3,
  };
  const bill: JewellerySale = {
    id: "j1",
    date: "2026-07-17",
    customer: "Sri Traders",
    custId: "meena",
    lines: [line],
    taxType: "cgst-sgst",
    oldGold: { metal: "Gold", purity: "22K", grossWt: 2, deductionPct: 10, rate: 5000 },
    advanceAdjusted: 1000,
    payments: [],
    status: "unpaid",
  };
  const bills: JewellerySale[] = [bill, { ...bill, id: "j2", status: "cancelled" }];
  const [meena, sri] = customerSummaries([aParty(), aParty({ id: "meena", name: "Meena" })], [], bills);
  expect(meena).toMatchObject({ contact: { id: "meena" }, total: 122_858.4, pending: 51_429.2, count: 2 });
  expect(sri.count).toBe(0);
});
