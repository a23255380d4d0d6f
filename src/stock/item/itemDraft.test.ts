import { describe, expect, it } from "vitest";
import { editedFields } from "@/base/edited";
import { readNumber } from "@/base/figures";
import { startDevice } from "@/test/startDevice";
import { aProduct, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { gstOptions, soldLoose } from "./itemChoices";
import { type ItemDraft, itemFault, itemFields, startDraft } from "./itemDraft";

const STOCK = { label: "Stock now", signed: true };
const typed = (fields: Partial<ItemDraft>) => itemFields({ ...startDraft(), name: "Soap", price: 24.5, ...fields });

it("stores a packaged item with its pack, scheme, rates and breaks", () => {
  const fields = typed({
    name: " Soap ",
    packSize: 48,
    schemeBuy: 10,
    schemeFree: 1,
    wholesale: 23,
    distributor: 0,
    slabs: [
      { minQty: 100, price: 9 },
      { minQty: 50, price: 9.5 },
      { minQty: 10, price: 0 },
    ],
    gstRate: "0",
    stock: readNumber("1,00,000", STOCK),
  });
  expect(fields).toMatchObject({
    kind: "product",
    name: "Soap",
    unitPrecision: 0,
    price: 24.5,
    cost: 0,
    lowAt: 5,
    pack: { unit: "box", size: 48 },
    scheme: { buy: 10, free: 1 },
    prices: { wholesale: 23, distributor: undefined },
    slabs: [
      { minQty: 50, price: 9.5 },
      { minQty: 100, price: 9 },
    ],
    gstRate: 0,
    stock: 100_000,
  });
  expect(fields.unit).toBeUndefined();
});

it.each<[string, Partial<ItemDraft>, object]>([
  ["a pack of 1 is none", { packSize: 1 }, { pack: undefined }],
  ["loose goods have no pack", { loose: true, unit: "g", packSize: 12 }, { pack: undefined, unitPrecision: 0 }],
  ["stock is counted as finely as its unit", { loose: true, unit: "kg", stock: 12.3456 }, { stock: 12.346 }],
  ["half a dozen counts", { unit: "dozen", stock: 2.5 }, { stock: 2.5 }],
  ["a scheme needs both figures", { schemeBuy: 10 }, { scheme: undefined }],
  ["the usual GST rate is not stored", {}, { gstRate: undefined }],
  ["a new category without a name is none", { category: "Oil", newCategory: " " }, { category: undefined }],
])("%s", (_, fields, stored) => expect(typed(fields)).toMatchObject(stored));

it("sells loose goods by the kilogram unless their unit has fractions", () => {
  expect(soldLoose(startDraft())).toMatchObject({ loose: true, unit: "kg" });
  expect(soldLoose({ ...startDraft(), unit: "l" })).toEqual({ loose: true });
});

it("offers an unusual GST rate that an item has", () => {
  expect(gstOptions(7.5).map(({ value }) => value)).toEqual([
    "",
    "0",
    "0.25",
    "1.5",
    "3",
    "5",
    "7.5",
    "12",
    "18",
    "28",
    "40",
  ]);
});

describe("an item that is changed", () => {
  const item = aProduct({ id: "p_dal", stock: 12, barcode: "890123", image: "data:old", cost: 800 });

  it("keeps what was sold while its editor was open", async () => {
    const { getState, setState } = await startDevice(createTestPlatform());
    setState({ products: [item] });
    const draft = { ...startDraft(item), barcode: "", price: 1100 };
    getState().addSale(aSale({ lines: [{ productId: "p_dal", name: item.name, qty: 5, price: 1000, cost: 800 }] }));
    getState().updateProduct("p_dal", itemFields(draft, item));
    expect(getState().products[0]).toMatchObject({ stock: 7, price: 1100, barcode: undefined, image: "data:old" });
  });

  it("takes a stock that was typed, and refuses one that is no number", () => {
    expect(itemFields({ ...startDraft(item), stock: 20 }, item).stock).toBe(20);
    expect(itemFields({ ...startDraft(item), stock: undefined }, item)).not.toHaveProperty("stock");
    expect(itemFault({ ...startDraft(item), stock: readNumber("2O", STOCK) })).toBe("Stock now: “2O” is not a number.");
  });

  it("loses its photo only where that is removed: another device may have changed it meanwhile", () => {
    const changed = (fields: Partial<ItemDraft>) =>
      Object.keys(
        editedFields(itemFields(startDraft(item), item), itemFields({ ...startDraft(item), ...fields }, item)),
      );
    expect([changed({ image: undefined }), changed({ price: 1100 })]).toEqual([["image"], ["price"]]);
  });

  it("is held back neither by an odd figure that was stored nor by the pack that loose goods do not show", () => {
    const packSize = readNumber("2x6", { label: "Pack" });
    const draft = { ...startDraft({ ...item, lowAt: -1 }), packSize };
    expect([itemFault(draft), itemFault({ ...draft, loose: true })]).toEqual(["Pack: “2x6” is not a number.", ""]);
  });
});
