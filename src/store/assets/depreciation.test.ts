/*
 * Checks the depreciation sums with assets small enough to work out by hand. The yearly schedule
 * comes first, since book value, gain and the charges of a period are all derived from its rows;
 * renewals and the names of years stand apart from it.
 */
import { describe, expect, it } from "vitest";
import type { Asset } from "../records/money";
import { assetCharges, assetDues, bookValue, depBetween, disposalGain, fyLabel, fyOf, schedule } from "./depreciation";

const anAsset = (fields: Partial<Asset>): Asset => ({
  id: "ast_1",
  name: "Asset",
  category: "other",
  cost: 100_000,
  boughtOn: "2025-04-01",
  status: "active",
  ...fields,
});

describe("depreciation by year", () => {
  const sold = (disposedOn: string, saleAmount: number) => ({ status: "sold" as const, disposedOn, saleAmount });
  // The computer is used for 168 days, so its first year takes half of 40%: 20,000, then 40% of
  // 80,000. The machine loses 95,000 / 15 a year, of which 182 of 365 days count at first. The
  // furniture's last year takes 183 of 365 days of 4050. The vehicle's only year is halved as a
  // first year, not shared out by days.
  it.each([
    ["a computer used for less than 180 days", { category: "computer", putToUseOn: "2025-10-15" }, [20_000, 32_000]],
    [
      "a machine on the straight line",
      { category: "machinery", method: "slm" as const, lifeYears: 15, putToUseOn: "2025-10-01" },
      [3157.99, 6333.33],
    ],
    [
      "furniture sold within a year",
      { category: "furniture", cost: 50_000, boughtOn: "2023-04-10", ...sold("2025-10-01", 40_000) },
      [5000, 4500, 2030.55],
    ],
    [
      "a vehicle sold in its first year",
      { category: "vehicle", boughtOn: "2025-06-01", ...sold("2025-09-01", 95_000) },
      [7500],
    ],
    ["an asset that keeps its value", { method: "none" as const }, [0, 0]],
    ["an asset brought in at its later value", { openingValue: 1000, openingOn: "2026-04-01" }, [150]],
  ])("%s", (_, fields, charges) => {
    expect(schedule(anAsset(fields), 2026).map((row) => row.dep)).toEqual(charges);
  });

  it("never takes a straight line below what the asset brings at the end", () => {
    // Each year takes (100,000 - 10,000) / 2 = 45,000 until only the residual is left; the later
    // rows charge 0.
    const rows = schedule(anAsset({ method: "slm", lifeYears: 2, residual: 10_000 }), 2030);
    expect(rows.map((row) => row.closing)).toEqual([55_000, 10_000, 10_000, 10_000, 10_000, 10_000]);
  });
});

it("gives gain, book value and the charges of a period", () => {
  const vehicle = anAsset({
    category: "vehicle",
    boughtOn: "2025-06-01",
    status: "sold",
    disposedOn: "2025-09-01",
    saleAmount: 95_000,
  });
  // The book value on the last day of use, August 31, is 92,500.
  expect(disposalGain(vehicle)).toBe(2500);
  expect(bookValue(vehicle, "2025-01-01")).toBe(100_000);
  expect(depBetween(vehicle, "2025-01-01", "2025-05-31")).toBe(0);
  // 46 of 92 days of use.
  expect(depBetween(vehicle, "2025-07-17", "2026-03-31")).toBe(3750);
  // The charges stop at today, December 1, but use ended before that, so the full 7500 counts.
  expect(assetCharges([vehicle], "2025-04-01", "2026-03-31", "2025-12-01")).toEqual({
    depreciation: 7500,
    gain: 2500,
    any: true,
  });
});

it("lists renewals that are late or come up within a week", () => {
  // Seven days ahead still counts and eight does not. The empty date and the sold copy are passed
  // over.
  const van = anAsset({ due: { insurance: "2026-07-24", puc: "2026-07-25", service: "2026-07-14", warranty: "" } });
  const dues = assetDues([van, { ...van, status: "sold" }], "2026-07-17");
  expect(dues.map((due) => [due.kind, due.daysLeft])).toEqual([
    ["service", -3],
    ["insurance", 7],
  ]);
});

it("names financial years by their April", () => {
  expect([fyOf("2026-03-31"), fyOf("2026-04-01")]).toEqual([2025, 2026]);
  expect([fyLabel(2025), fyLabel(2099)]).toEqual(["2025-26", "2099-00"]);
});
