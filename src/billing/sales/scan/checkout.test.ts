import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import { aParty, aProduct } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import {
  type Cart,
  type CartLine,
  cartTotal,
  otherPacking,
  plainRupees,
  scannedLine,
  unitPrice,
  unknownLine,
  withLine,
} from "./cart";
import { NOBODY } from "../../shared/whoBuys";
import { buyerKept, type Checkout, saleOf } from "./checkout";

const cash: Checkout = { ...NOBODY, date: "2026-07-17", time: "10:05", mode: "cash", isPaid: false };
const soap = aProduct({ id: "soap", name: "Soap", price: 10.1, cost: 7.35, pack: { unit: "box", size: 12 } });

it("counts boxes in the cart and pieces in the sale, to the paisa", () => {
  const oneBox = [{ ...unknownLine("8901234567"), price: 0.1, qty: 3 }, otherPacking(scannedLine([], soap))];
  const cart = withLine(oneBox, scannedLine(oneBox, soap));
  expect(plainRupees(unitPrice(cart[1]))).toBe("₹121.20");

  expect(saleOf(cart, cash)).toEqual({
    date: "2026-07-17",
    time: "10:05",
    customer: "Walk-in",
    productId: "soap",
    lines: [
      { name: "Item 234567", qty: 3, price: 0.1, cost: 0 },
      { productId: "soap", name: "Soap", qty: 24, price: 10.1, cost: 7.35 },
    ],
    qty: 27,
    amount: 242.7,
    cost: 176.4,
    mode: "cash",
    collected: true,
  });
  expect(cartTotal([otherPacking(cart[1])])).toBe(20.2);
});

const bulk = aProduct({ ...soap, price: 10, slabs: [{ minQty: 24, price: 8.5 }] });
it.each([
  ["24 pieces", 24, (line: CartLine) => line],
  ["2 boxes", 2, otherPacking],
])("charges the price for the quantity: %s", (_, scans, packed) => {
  const once = [packed(scannedLine([], bulk))];
  const cart = Array.from({ length: scans - 1 }).reduce<Cart>((all) => withLine(all, scannedLine(all, bulk)), once);
  expect(saleOf(cart, cash)).toMatchObject({ qty: 24, amount: 204, lines: [{ price: 8.5 }] });
});

const parties = [
  aParty({ id: "om", name: "Om", phone: "", email: "om@shop.in" }),
  aParty({ id: "asha", name: "Asha", phone: "98000 00001", email: "" }),
  aParty({ id: "ravi", name: "Ravi", phone: "", email: "Ravi@Shop.in" }),
];

it.each([
  [
    "by phone, filling its blank",
    { phone: " 98000 00001", email: "A@B.in" },
    { id: "asha", name: "Asha", phone: "98000 00001", email: "a@b.in" },
  ],
  [
    "by e-mail in any case",
    { phone: "97", email: "ravi@SHOP.in" },
    { id: "ravi", name: "Ravi", phone: "97", email: "Ravi@Shop.in" },
  ],
  ["by name alone", { billTo: "asha " }, { id: "asha", name: "Asha", phone: "98000 00001", email: "" }],
  ["as new when only the name fits a phone", { billTo: "Asha", phone: "97" }, { name: "Asha", phone: "97", email: "" }],
  [
    "of a known name with another's phone, and leaves it there",
    { billTo: "Om", phone: "9800000001", custId: "om" },
    { id: "om", name: "Om", phone: "", email: "om@shop.in" },
  ],
  [
    "by phone, however it is written",
    { phone: "+91 9800000001" },
    { id: "asha", name: "Asha", phone: "98000 00001", email: "" },
  ],
  ["by the phone that a walk-in gave", { billTo: "Walk-in", phone: "97" }, { name: "97", phone: "97", email: "" }],
  [
    "by name, to learn its first phone",
    { billTo: "ravi", phone: "97" },
    { id: "ravi", name: "Ravi", phone: "97", email: "Ravi@Shop.in" },
  ],
  [
    "by phone rather than by e-mail",
    { phone: "9800000001", email: "om@shop.in" },
    { id: "asha", name: "Asha", phone: "98000 00001", email: "om@shop.in" },
  ],
])("takes a buyer %s", (_, typed, party) => {
  const shop = createBiz(createTestPlatform());
  shop.setState({ contacts: parties });
  const { custId } = buyerKept(shop.getState, { ...cash, ...typed });
  expect(shop.getState().contacts.find(({ id }) => id === custId)).toMatchObject(party);
});
