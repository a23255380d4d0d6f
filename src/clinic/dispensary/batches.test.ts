import { expect, it } from "vitest";
import { idOf } from "@/base/lists";
import type { ClinicStockItem } from "@/store/records/clinic";
import { batchFrom, dispenseFault, findBatches, NO_BATCH, stockCounts } from "./batches";

const aBatch = (fields: Partial<ClinicStockItem>) => ({ id: "b", name: "Feveril", qty: 10, unit: "tubes", ...fields });
const MIDNIGHT = Date.parse("2026-10-01T00:00Z");

it.each([
  ["2026-10-01", MIDNIGHT, { soon: 1, expired: 0 }],
  ["2026-10-01", MIDNIGHT + 1, { soon: 0, expired: 1 }],
  ["2026-11-30", MIDNIGHT, { soon: 1, expired: 0 }],
  ["2026-11-30", MIDNIGHT - 1, { soon: 0, expired: 0 }],
  ["next year", MIDNIGHT, { soon: 0, expired: 0 }],
  [undefined, MIDNIGHT, { soon: 0, expired: 0 }],
])("counts an expiry of %s from 00:00 UTC (at %d)", (expiryDate, now, counts) => {
  expect(stockCounts([aBatch({ expiryDate })], now)).toMatchObject(counts);
});

it("is low at the reorder level, and values a batch without a cost at its price", () => {
  const batches = [
    aBatch({ reorderLevel: 10, purchaseCost: 0, dispensePrice: 12 }),
    aBatch({ reorderLevel: 9, purchaseCost: 1.25, dispensePrice: 12 }),
    aBatch({ qty: 0 }),
  ];
  expect(stockCounts(batches)).toMatchObject({ low: 1, worth: 132.5 });
});

it.each([
  [{ search: " PARA " }, ["a"]],
  [{ search: "fv22" }, ["a"]],
  [{ search: "fridge" }, ["b"]],
  [{ schedule: "OTC" }, ["a"]],
  [{ schedule: "Schedule H" }, []],
  [{ search: "fever", schedule: "Schedule H1" }, ["c"]],
])("finds batches by %o", (filter, ids) => {
  const batches = [
    aBatch({ id: "a", genericName: "Paracetamol", batchNo: "FV2208", schedule: "OTC" }),
    aBatch({ id: "b", location: "Fridge" }),
    aBatch({ id: "c", rackLocation: "Safe", location: "Fridge", schedule: "Schedule H1" }),
  ];
  expect(findBatches(batches, filter).map(idOf)).toEqual(ids);
});

it.each([
  [0, "", MIDNIGHT, "Quantity must be greater than zero."],
  [11, "", MIDNIGHT, "Only 10 tubes available in batch stock."],
  [10, " ", MIDNIGHT, "Please select or enter the patient name."],
  [10, "Asha", MIDNIGHT + 1, "This batch has expired and cannot be dispensed."],
  [10, "Asha", MIDNIGHT, ""],
])("judges %d tubes for '%s' at %d", (quantity, patient, now, fault) => {
  expect(dispenseFault(aBatch({ expiryDate: "2026-10-01" }), quantity, patient, now)).toBe(fault);
});

it("fills in what the form leaves empty", () => {
  const typed = { name: " Feveril ", genericName: " ", batchNo: " fv22 ", expiryDate: "2027-01-31", rackLocation: "" };
  expect(batchFrom({ ...NO_BATCH, ...typed, qty: undefined, reorderLevel: 0, purchaseCost: undefined })).toEqual({
    name: "Feveril",
    genericName: "Feveril",
    category: "tablet",
    batchNo: "FV22",
    expiryDate: "2027-01-31",
    schedule: "Schedule H",
    qty: 0,
    reorderLevel: 10,
    unit: "tablets",
    purchaseCost: 0,
    dispensePrice: 10,
    rackLocation: "Rack A-1",
    location: "Rack A-1",
  });
});

it("keeps a price in paise, so that the total is the rate shown times the quantity", () => {
  const batch = batchFrom({ ...NO_BATCH, purchaseCost: 1.234, dispensePrice: 2.345 });
  expect([batch.purchaseCost, batch.dispensePrice]).toEqual([1.23, 2.35]);
});
