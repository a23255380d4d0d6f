import { expect, it } from "vitest";
import { aJewellerySale, aRing } from "@/test/jewelleryBills";
import { billsShown, dayStats } from "./billList";

const silver = aRing({ metal: "Silver", grossWt: 0.601, metalRate: 0, makingCharge: 0, stoneValue: 200, gstRate: 0 });
const paidInPart = [{ id: "p", date: "2026-07-01", amount: 60_000, mode: "Cash" }];
const sales = [
  aJewellerySale({ id: "silver", customer: "Ravi", lines: [silver, silver, silver] }),
  aJewellerySale({ id: "cancelled", status: "cancelled" }),
  aJewellerySale({ id: "old", invoiceNo: "INV-0001", date: "2026-07-01", status: "partial", payments: paidInPart }),
];

it("counts a cancelled bill in today's figures, and only standing bills in what is due", () => {
  expect(dayStats(sales, "2026-07-17")).toEqual({ bills: 2, billed: 62_450.2, weight: 9.803, due: 2450.2 });
});

it.each([
  ["all", " MEERA ", ["cancelled", "old"]],
  ["all", "inv-0001", ["old"]],
  ["unpaid", "", ["silver"]],
  ["partial", "ravi", []],
] as const)("lists under %s and “%s”", (status, search, ids) => {
  expect(billsShown(sales, status, search).map(({ id }) => id)).toEqual(ids);
});
