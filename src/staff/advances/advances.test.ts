import { expect, it } from "vitest";
import { indexById } from "@/base/lists";
import type { Staff } from "@/store/records/staff";
import type { OwedAdvance } from "@/store/staff/wages";
import { type AdvanceFilter, advanceTotals, findAdvances, voucherText } from "./advances";

const members = indexById<Staff>([{ id: "ravi", name: "Ravi", status: "active" }]);
const advances: OwedAdvance[] = [
  { id: "a", staffId: "ravi", date: "2026-06-01", amount: 2000, adjusted: true, due: 0 },
  { id: "b", staffId: "ravi", date: "2026-07-02", amount: 100.1, note: "Medical", adjusted: false, due: 100.1 },
  { id: "c", staffId: "gone", date: "2026-07-02", amount: 200.2, adjusted: false, due: 200.2 },
  { id: "d", staffId: "ravi", date: "2026-07-09", amount: 500, adjusted: false, due: 300 },
];

it("sums what was given, what is open and what came back", () => {
  expect(advanceTotals(advances)).toEqual({ given: 2800.3, due: 600.3, settled: 2200, open: 3, people: 2 });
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
  expect(voucherText(advances[3], "Ravi", "")).toMatch(
    /Amount: ₹500\n.*\nStatus: Pending Payroll Adjustment\nBalance: ₹300$/,
  );
});
