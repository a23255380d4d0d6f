import { expect, it } from "vitest";
import { indexById } from "@/base/lists";
import type { Advance, Staff } from "@/store/records/staff";
import { type AdvanceFilter, advanceTotals, findAdvances, voucherText } from "./advances";

const members = indexById<Staff>([{ id: "ravi", name: "Ravi", status: "active" }]);
const advances: Advance[] = [
  { id: "a", staffId: "ravi", date: "2026-06-01", amount: 2000, adjusted: true },
  { id: "b", staffId: "ravi", date: "2026-07-02", amount: 100.1, note: "Medical", adjusted: false },
  { id: "c", staffId: "gone", date: "2026-07-02", amount: 200.2, adjusted: false },
  { id: "d", staffId: "ravi", date: "2026-07-09", amount: 500, adjusted: false },
];

it("sums what was given, what is open and what came back", () => {
  expect(advanceTotals(advances)).toEqual({ given: 2800.3, due: 800.3, settled: 2000, open: 3, people: 2 });
});

it.each<[Partial<AdvanceFilter>, string]>([
  [{}, "dbca"],
  [{ status: "unadjusted", staffId: "ravi" }, "db"],
  [{ status: "adjusted" }, "a"],
  [{ search: " MED" }, "b"],
  [{ search: "rav" }, "dba"],
])("lists for %j: %s", (filter, ids) => {
  const found = findAdvances(advances, members, { staffId: "all", status: "all", search: "", ...filter });
  expect(found.map(({ id }) => id).join("")).toBe(ids);
});

it("words the voucher", () => {
  expect(voucherText(advances[1], "Ravi", "Navrangi Traders")).toBe(
    "*Advance Voucher*\nNavrangi Traders\n\nEmployee: Ravi\nAmount: ₹100.10\nDate: 2 Jul 2026\n" +
      "Status: Pending Payroll Adjustment\nNote: Medical",
  );
  expect(voucherText(advances[0], "Ravi", "")).toMatch(/\nStatus: Settled$/);
});
