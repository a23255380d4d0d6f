import { afterEach, expect, it, vi } from "vitest";
import { inSlices } from "@/platform/inSlices";
import { EMPTY_STATE } from "@/store/records/document";
import { backupText } from "@/store/session/backupFile";
import { aCreditNote, aSale } from "@/test/builders";
import { busyShop } from "@/test/busyShop/busyShop";
import { aJewellerySale } from "@/test/jewelleryBills";
import { allTimeReport, backupFile } from "./exports";

const SHOP = busyShop({ bills: 450 });

afterEach(() => void vi.useRealTimers());

it.each([EMPTY_STATE, SHOP])("writes in portions the very text that one go would", async (shop) => {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-07-15T01:00:00+05:30") });
  const file = await inSlices(backupFile(shop));
  expect([file.name, file.type]).toEqual(["ravelkit-backup-2026-07-14.json", "application/json"]);
  expect(await file.text()).toBe(backupText(shop));
});

it("reports from the first sale or expense to the last, with the returns of the sales that are still there", () => {
  const returned = aCreditNote({ saleId: "s1" });
  const report = allTimeReport({
    ...EMPTY_STATE,
    sales: [aSale({ id: "s1", date: "2026-05-02" })],
    expenses: ["2026-06-30", "2026-04-01"].map((date) => ({ ...SHOP.expenses[0], date })),
    creditNotes: [returned, aCreditNote({ saleId: "deleted" })],
    jewellerySales: [aJewellerySale(), aJewellerySale({ date: "2026-08-01", status: "cancelled" })],
  });
  expect([report.start, report.end, report.creditNotes]).toMatchObject(["2026-04-01", "2026-07-17", [returned]]);
  expect(report.jewellerySales).toHaveLength(1);
});
