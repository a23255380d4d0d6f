import { describe, expect, it } from "vitest";
import { aParty, aProduct } from "@/test/builders";
import type { ImportKind } from "../columns/fields";
import { testShop } from "../testShop";
import { importSum } from "./importSum";

const PHONE = "9800000147";
const GSTIN = "27AABPR0000B1ZN";

describe("names that share", () => {
  it.each<[string, ImportKind, string, string[], string]>([
    [
      "a phone",
      "parties",
      `Name,Mobile,Balance\nSri Traders,${PHONE},500\nSri Medical,${PHONE},300`,
      [`Sri Traders ${PHONE} 500`, "Sri Medical  300"],
      "Dues imported: ₹800",
    ],
    [
      "a GSTIN, which they keep",
      "suppliers",
      `Name,GSTIN,Balance\nSri Pune,${GSTIN},500\nSri Nashik,${GSTIN},300.50`,
      [`Sri Pune ${GSTIN} 500`, `Sri Nashik ${GSTIN} 300.5`],
      "Dues imported: ₹800.50",
    ],
    [
      "a phone on their bills",
      "bills",
      `Party,Mobile,Bill no,Amount\nSri Traders,${PHONE},1,500\nSri Medical,${PHONE},2,300`,
      [`Sri Traders ${PHONE} 500`, "Sri Medical  300"],
      "Dues imported: ₹800",
    ],
    [
      "the code of their company",
      "items",
      "Code,Item,Qty\nHUL,Lux,40\nHUL,Dove,12.5",
      ["Lux HUL 40", "Dove  12.5"],
      "Stock imported: 52.5",
    ],
  ])("%s stay apart, all together and one by one", (_, kind, file, expected, sum) => {
    const { biz, shop, bringIn } = testShop({});
    const found = () => {
      const { products, contacts, suppliers } = shop();
      return [
        ...products.map(({ name, sku, stock }) => `${name} ${sku ?? ""} ${stock}`),
        ...contacts.map((party) => `${party.name} ${party.phone} ${biz.books.due(party)}`),
        ...suppliers.map(({ name, gstin, openingBalance }) => `${name} ${gstin} ${openingBalance}`),
      ].toSorted();
    };
    expect(importSum(kind, bringIn(kind, file).batch)).toBe(sum);
    expect(found()).toEqual(expected.toSorted());

    const [heading, first, second] = file.split("\n");
    for (const rows of [[first, second], [second, first], [second]]) {
      expect(bringIn(kind, [heading, ...rows].join("\n"))).toMatchObject({ added: 0, renamed: [] });
      expect(found()).toEqual(expected.toSorted());
    }
  });
});

describe("a new name with the phone or the code of another one here", () => {
  const shopOf = () =>
    testShop({
      contacts: [aParty({ name: "Sri Traders", phone: PHONE, openingBalance: 500 })],
      products: [aProduct({ name: "Dove", sku: "2", barcode: "890", stock: 12 })],
    });

  it.each([
    ["same", [["Sri Traders", 300]], [["Vim", 5]]],
    ["others", [["Sri Medical", 300], ["Sri Traders", 500]], [["Dove", 12], ["Vim", 5]]], // prettier-ignore
  ] as const)("is what the user says: %s", (renamed, parties, items) => {
    const { shop, bringIn, dues } = shopOf();
    const file = `Name,Mobile,Balance\nSri Medical,${PHONE},300`;
    expect(bringIn("parties", file, "update", { renamed }).renamed).toEqual([["Sri Medical", "Sri Traders"]]);
    expect(dues()).toEqual(parties);
    expect(bringIn("items", "Code,Item,Qty\n2,Vim,5", "update", { renamed }).renamed).toEqual([["Vim", "Dove"]]);
    expect(shop().products.map(({ name, stock }) => [name, stock])).toEqual(items);
  });

  it("is no question where the barcode tells, or where the file has that one too", () => {
    const { bringIn, dues } = shopOf();
    expect(bringIn("items", "Code,Barcode,Item\n2,890,Dove 100 g")).toMatchObject({ updated: 1, renamed: [] });
    const file = `Name,Mobile,Balance\nSri Medical,${PHONE},300\nSri Traders,,500`;
    expect(bringIn("parties", file)).toMatchObject({ added: 1, renamed: [] });
    expect(dues()).toEqual([["Sri Medical", 300], ["Sri Traders", 500]]); // prettier-ignore
  });
});
