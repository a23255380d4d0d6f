import { expect, it } from "vitest";
import { schedule } from "@/store/assets/depreciation";
import type { Asset } from "@/store/records/money";
import { assetSheets } from "./assetSheets";

it("lists assets in use, sold and bought later, each with its years", () => {
  const van: Asset = {
    id: "van",
    name: "Van",
    category: "vehicle",
    cost: 100_000,
    boughtOn: "2024-04-01",
    method: "wdv",
    rate: 10,
    status: "active",
  };
  const sold: Asset = { ...van, name: "Scooter", status: "sold", disposedOn: "2025-04-01", saleAmount: 85_000 };
  const later: Asset = { ...van, name: "Truck", boughtOn: "2026-05-01", method: "slm", rate: undefined };
  const [register, years] = assetSheets([van, sold, later], 2025, schedule);

  expect(register.rows.map((row) => row.join("|"))).toEqual([
    "Asset|Category|Bought on|Cost|Method|Rate %|Opening value|Depreciation|Closing value|Status|Disposed on|Sale amount|Gain/loss on sale",
    "Van|vehicle|2024-04-01|100000|WDV|10|90000|9000|81000|active|||",
    "Scooter|vehicle|2024-04-01|100000|WDV|10||0||sold|2025-04-01|85000|-5000",
    "Truck|vehicle|2026-05-01|100000|SLM|||0||active|||",
  ]);
  expect(years.rows).toEqual([
    ["Asset", "Year", "Opening", "Depreciation", "Closing"],
    ["Van", "2024-25", 100_000, 10_000, 90_000],
    ["Van", "2025-26", 90_000, 9000, 81_000],
    ["Scooter", "2024-25", 100_000, 10_000, 90_000],
  ]);
});
