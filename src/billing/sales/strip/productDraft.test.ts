import { expect, it } from "vitest";
import { aProduct } from "@/test/builders";
import { addedProduct, draftOf, draftPatch } from "./productDraft";

it("gives a new product the next SKU and a low-stock level of 5, unless they are typed", () => {
  const draft = { name: " Tea ", sku: " ", barcode: " 890 ", price: 250, stock: 12 };
  expect(addedProduct(draft, 7)).toEqual({
    kind: "product",
    name: "Tea",
    sku: "SKU-8",
    barcode: "890",
    price: 250,
    cost: 0,
    stock: 12,
    lowAt: 5,
    duration: "",
  });
  expect(addedProduct({ ...draft, sku: "T1", lowAt: 0, offerPrice: 0 }, 7)).toMatchObject({
    sku: "T1",
    lowAt: 0,
    offerPrice: 0,
  });
});

it("takes emptied fields of an edited product as 0 and no offer, and lets staff change no cost", () => {
  const tea = aProduct({ name: "Tea", price: 250, cost: 200, lowAt: 3, offerPrice: 240 });
  const draft = { ...draftOf(tea), sku: "", lowAt: undefined, offerPrice: undefined };
  const patch = { name: "Tea", sku: "", barcode: "", price: 250, lowAt: 0, offerPrice: undefined };
  expect(draftPatch(draft, true)).toStrictEqual({ ...patch, cost: 200 });
  expect(draftPatch(draft, false)).toStrictEqual(patch);
});
