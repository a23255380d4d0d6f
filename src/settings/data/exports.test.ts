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

it("reports from the first record to today, with the assets, and the returns of the sales that are still there", () => {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-07-20T12:00") });
  const returned = aCreditNote({ saleId: "s1" });
  const { report, start, end } = allTimeReport({
    ...EMPTY_STATE,
    sales: [aSale({ id: "s1", date: "2026-05-02" })],
    expenses: ["2026-06-30", "2026-04-01"].map((date) => ({ ...SHOP.expenses[0], date })),
    creditNotes: [returned, aCreditNote({ saleId: "deleted" })],
    jewellerySales: [aJewellerySale(), aJewellerySale({ date: "2026-08-01", status: "cancelled" })],
    assets: [
      {
        id: "plot",
        name: "Plot",
        category: "other",
        method: "none",
        cost: 900,
        boughtOn: "2020-01-01",
        status: "sold",
        disposedOn: "2026-07-19",
        saleAmount: 1000,
      },
    ],
  });
  expect([start, end, report.notes]).toMatchObject(["2026-04-01", "2026-07-20", [returned]]);
  expect(report.jewellery).toHaveLength(1);
  expect(report.assets.gain).toBe(100);
});
