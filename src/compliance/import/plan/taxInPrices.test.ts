import { expect, it } from "vitest";
import type { ColumnMap } from "../columns/fields";
import { detectHeader } from "../columns/matchColumns";
import { parseRows } from "../rows/parseRows";
import { aProduct } from "@/test/builders";
import { testShop } from "../testShop";
import { buildImportBatch } from "./buildImportBatch";
import { previewLine } from "./previewLine";
import { questionsOf } from "./questions";
import { taxInPrices } from "./taxInPrices";

function read(lines: string[], picked: ColumnMap = {}) {
  const grid = lines.map((line) => line.split("|"));
  const { headerRow, map: found } = detectHeader(grid, "items");
  const map = { ...found, ...picked };
  const parsed = parseRows(grid, headerRow, map, "items", "2026-12-26");
  return { map, parsed, taxed: taxInPrices(grid, headerRow, map, parsed) };
}

it.each([
  ["Price (incl. GST)", "", ["Item|Price (incl. GST)", "Lux|35.40"]],
  ["Rate (GST sahit)", "", ["Item|Cost (bina GST)|Rate (GST sahit)", "Lux|25|35.40"]],
  ["रेट", ", as “सभी रेट जीएसटी सहित” says", ["सभी रेट जीएसटी सहित", "सामान|रेट", "Lux|35.40"]],
  ["Rate", ", as “Inclusive Of Tax” says", ["Item|Rate|Inclusive Of Tax", "Lux|35.40|Yes", "Dove|59|Y"]],
  ["Rate", " for “Lux”, as “Tax” says", ["Item|Rate|Tax", "Lux|35.40|18% incl.", "Dove|50|18%"]],
  ["Rate", " for “Lux”, as “Tax Type” says", ["Item|Rate|Tax Type", "Lux|35.40|With Tax", "Dove|50|Without Tax"]],
  ["Rate", ", as “All rates inclusive of GST” says", ["All rates inclusive of GST", "Item|Rate", "Lux|35.40"]],
  ["Rate", ", as “Basic” shows", ["Item|Basic|GST %|Rate", "Lux|30|GST@18%|35.40", "Salt|9|0|9", "Dove|50|0.18|59"]],
  ["Rate", ", as “MRP” shows", ["Item|Rate|MRP|GST", "Lux|38|40|18", "Ghee|600|650|5"]],
  ["Cost", ", as “MRP” shows", ["Item|Cost|MRP|GST", "Lux|37|40|18"]],
])("tells that “%s” has GST in it%s", (heading, how, lines) => {
  expect(read(lines).taxed?.told).toBe(`“${heading}” has GST in it${how}`);
});

it("tells that the MRP has GST in it where the shop sells at that", () => {
  expect(read(["Item|MRP", "Lux|40"]).taxed).toBeUndefined();
  expect(read(["Item|MRP", "Lux|40"], { price: 1 }).taxed?.told).toBe("“MRP” has GST in it");
});

it.each(["Purchase", "Wholesale"])(
  "leaves who sells by invoice no GST in a %s Rate that is the only price",
  (called) => {
    const { parsed, taxed } = read([`Item|${called} Rate (incl. GST)|GST`, "Lux|35.40|18"]);
    const { batch } = buildImportBatch(parsed, "update", testShop({}).shop(), "2026-12-26", {
      taxed,
      sellsBy: "invoice",
    });
    expect(batch.products.add[0]).toMatchObject({ price: 30 });
  },
);

it.each([
  ["All prices", 25],
  ["Sale prices", 29.5],
])("is in the purchase price too where a title says so of all: %s", (whose, cost) => {
  const { parsed, taxed } = read([`${whose} incl. GST`, "Item|Cost|Rate|GST", "Lux|29.50|35.40|18"]);
  const answers = { taxed, sellsBy: "invoice" } as const;
  const { batch } = buildImportBatch(parsed, "update", testShop({}).shop(), "2026-12-26", answers);
  expect(batch.products.add[0]).toMatchObject({ price: 30, cost });
});

it.each([
  ["37.76", 32],
  ["30", 30],
])("is in a purchase price of ₹%s beside an MRP of ₹40 only where it would go over that", (paid, cost) => {
  const { parsed, taxed } = read(["Item|MRP|Cost|GST", `Lux|40|${paid}|18`], { price: 1 });
  const answers = { taxed, sellsBy: "invoice" } as const;
  const { batch } = buildImportBatch(parsed, "update", testShop({}).shop(), "2026-12-26", answers);
  expect(batch.products.add[0]).toMatchObject({ price: 33.9, cost });
});

it("is in no price of who sells by invoice, and in all at the counter, each with its own rate", () => {
  const { map, parsed, taxed } = read([
    "Item|Cost|Rate|Wholesale|MRP|GST|Tax Type",
    "Lux|25|35.40|33.04|40|18|With Tax",
    "Ghee|500|630|||5|With Tax",
    "Dove|45|50||70|18|Without Tax",
    "Atta||210||||With Tax",
    "Pen||11.8||||With Tax",
  ]);
  const shop = testShop({ products: [aProduct({ name: "Atta", price: 190, gstRate: 5 })] }).shop();
  const planFor = (sellsBy?: "invoice" | "counter") =>
    buildImportBatch(parsed, "update", shop, "2026-12-26", { taxed, sellsBy });
  const preview = (sellsBy: "invoice" | "counter") =>
    parsed.recs.map((_, place) => previewLine(parsed, planFor(sellsBy), place, map).summary.split(" · ")[0]);
  expect(questionsOf(parsed, planFor(), map, taxed).map(({ key }) => key)).toEqual(["sellsBy", "reading"]);
  expect(preview("counter")).toEqual(["₹35.40", "₹630", "₹59", "₹210", "₹11.80"]);
  expect(preview("invoice")).toEqual(["₹30", "₹600", "₹50", "₹200", "₹10"]);
  const { add, update } = planFor("invoice").batch.products;
  expect(add[0]).toMatchObject({ price: 30, cost: 25, prices: { wholesale: 28 }, mrp: 40 });
  expect(update[0].patch).toMatchObject({ price: 200 });
});

it.each([
  [["With effect from 1-4-26, GST extra", "Item|Rate|GST", "Lux|30|18"]],
  [["रेट जीएसटी के बिना", "सामान|रेट", "Lux|30"]],
  [["MRP incl. of all taxes", "Item|Rate|MRP", "Lux|30|40"]],
  [["Maximum Retail Price inclusive of all taxes", "Item|Rate|MRP", "Lux|30|40"]],
  [["Item|Purchase Price|Tax Type|Sale Price|Tax Type", "Lux|30|With Tax|33|Without Tax"]],
  [["Item|Rate|Tax Included", "Lux|30|No"]],
  [["Item|Price incl. GST|GST", "Milk|30|0"]],
  [["Item|Rate|MRP|GST", "Lux|85|100|18", "Dove|120|100|18"]],
  [["Item|Cost|GST|Rate", "Lux|30|18|33", "Dove|50|18|55"]],
])("says nothing of the prices in %j", (lines) => {
  expect(read(lines).taxed).toBeUndefined();
});
