import { expect, it } from "vitest";
import { aProduct } from "@/test/builders";
import { testShop } from "../testShop";

const pricesIn = ({ shop }: ReturnType<typeof testShop>) =>
  shop().products.map(({ name, price, cost, prices }) => [name, price, cost, prices?.wholesale]);

it("takes GST out of new prices only, and leaves what the shop has already", () => {
  const trade = testShop({ products: [aProduct({ name: "Soap", price: 100, cost: 80, gstRate: 18 })] });
  trade.bringIn("items", "Item,Rate,Cost,GST\nSoap,100,80,18\nOil,236,118,18", [
    "Yes, and also in the purchase prices",
  ]);
  expect(pricesIn(trade)).toEqual([
    ["Soap", 100, 80, undefined],
    ["Oil", 200, 100, undefined],
  ]);
});

it("does not ask where the last of several rows has the price of the shop", () => {
  const { plan } = testShop({ products: [aProduct({ name: "Crocin", price: 25 })] });
  const { open } = plan("items", "Item,Batch,Rate,Stock\nCrocin,A1,24,40\nCrocin,B2,25,25", ["Add up", "The stock in"]);
  expect(open).toEqual([]);
});

it("takes it out of each selling price that has it", () => {
  const trade = testShop({});
  const file = "Item,Wholesale Price (Incl. GST),Retail Price (Incl. GST),GST\nCooker,1180,1298,18";
  trade.bringIn("items", file, ["Yes: Cooker ₹1,100 at the counter"]);
  expect(pricesIn(trade)).toEqual([["Cooker", 1100, 0, 1000]]);
});
