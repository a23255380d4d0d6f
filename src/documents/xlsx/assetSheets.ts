import { type DepreciationRow, disposalGain } from "@/store/assets/depreciation";
import type { Asset } from "@/store/records/money";
import { hundredths } from "./figures";
import type { XlsxCell, XlsxSheet } from "./worksheet";

/** The columns with which every list of assets begins. */
export const ASSET_HEADS = ["Asset", "Category", "Bought on", "Cost", "Method"];

/** An asset in those columns. One that names no method is written down by WDV. */
export function assetCells({ name, category, boughtOn, cost, method = "wdv" }: Asset): XlsxCell[] {
  return [name, category, boughtOn, hundredths(cost), method.toUpperCase()];
}

/** The asset register of the financial year that starts in `year`, and each asset's years up to it. */
export function assetSheets(
  assets: readonly Asset[],
  year: number,
  schedule: (asset: Asset, year: number) => readonly DepreciationRow[],
): XlsxSheet[] {
  const years = assets.map((asset) => schedule(asset, year));
  const register = assets.map((asset, at) => {
    const { rate, status, disposedOn, saleAmount } = asset;
    const { opening, dep = 0, closing } = years[at].find(({ fy }) => fy === year) ?? {};
    return [...assetCells(asset), rate, opening, dep, closing, status, disposedOn, saleAmount, disposalGain(asset)];
  });
  const history = assets.flatMap(({ name }, at) =>
    years[at].map(({ label, opening, dep, closing }) => [name, label, opening, dep, closing]),
  );
  return [
    {
      name: "Asset register",
      widths: [28, 12, 12, 12, 8, 8, 14, 14, 14, 10, 12, 12, 14],
      rows: [
        [
          ...ASSET_HEADS,
          "Rate %",
          "Opening value",
          "Depreciation",
          "Closing value",
          "Status",
          "Disposed on",
          "Sale amount",
          "Gain/loss on sale",
        ],
        ...register,
      ],
    },
    {
      name: "Year-wise schedule",
      widths: [28, 10, 14, 14, 14],
      rows: [["Asset", "Year", "Opening", "Depreciation", "Closing"], ...history],
    },
  ];
}
