/*
 * Follows an order form from the choice of a party to the booked order. The tests switch a draft
 * between parties to see which terms go with the party and which stay, then check the message for
 * each incomplete draft and the record that a complete one becomes. They share one product, two
 * parties and one draft, which are spread into new objects for each case.
 */
import { expect, it } from "vitest";
import { typedOver, withUnread } from "@/billing/shared/lines/draftLine";
import { readNumber } from "@/base/figures";
import { anItem, aParty, aProduct } from "@/test/builders";
import { emptyOrder, NEW_PARTY, type OrderDraft, orderOf, salesmanOf, whatIsMissing, withParty } from "./orderDraft";

const soap = aProduct({
  id: "soap",
  name: "Soap",
  price: 120,
  prices: { wholesale: 90 },
  scheme: { buy: 10, free: 1 },
});
const goods = { products: [soap], noGst: false };
/**
 * Sri brings a wholesale rate, an extra discount and a salesman; the next party has none of these,
 * so anything left over after a switch shows.
 */
const sri = aParty({ priceTier: "wholesale", extraDiscount: 10, salesmanId: "ravi" });
const doBhai = aParty({ name: "Do Bhai Mart", phone: "" });
const line = anItem({ name: "Soap", productId: "soap", qty: 10, rate: 120 });
const draft: OrderDraft = { ...emptyOrder(false, doBhai), date: "2026-07-17", items: [line] };
const forNew = { party: undefined, isNew: true };

const terms = (order: OrderDraft) => [salesmanOf(order), order.items[0].rate, order.items[0].discount];

it.each([
  ["another party", doBhai],
  ["a new party", NEW_PARTY],
  ["no party", undefined],
] as const)("gives %s neither the salesman nor the prices of the one before", (_, next) => {
  const forSri = withParty(draft, sri, goods);
  // The wholesale price of 90 replaces 120, and 10% of 10 × 90 gives a discount of 90 rupees.
  expect(terms(forSri)).toEqual(["ravi", 90, 90]);
  expect(terms(withParty(forSri, next, goods))).toEqual(["", 120, undefined]);
});

it("keeps what no party supplied: a salesman chosen by hand, and a typed rate for a new party", () => {
  const forSri = withParty({ ...draft, ownSalesman: "meena" }, sri, goods);
  expect([salesmanOf(forSri), salesmanOf(withParty(forSri, doBhai, goods))]).toEqual(["meena", "meena"]);
  // A rate marked as typed outlives the switch, even to Sri, whose wholesale price would be 90.
  const typed = { ...draft, items: [typedOver(line, { rate: 115 })] };
  for (const next of [sri, NEW_PARTY] as const) expect(withParty(typed, next, goods).items[0].rate).toBe(115);
});

// The first fault found wins, so each row is complete up to the point it tests. " A " trims to one
// letter and is too short, while "Om" is just enough. An unreadable quantity is reported even
// beside a complete line.
it.each<[Partial<OrderDraft>, string]>([
  [{}, ""],
  [{ party: undefined }, "Choose a party to continue."],
  [{ ...forNew, billTo: " A " }, "Add the party's name to continue."],
  [{ ...forNew, billTo: "Om" }, ""],
  [{ items: [anItem({ name: " " }), anItem({ qty: 0 })] }, "Add at least one item with a name."],
  [{ items: [anItem({ rate: 0 }), anItem({ name: "" })] }, "The total is still zero — add a quantity and rate."],
  [{ items: [line, withUnread(line, "qty", readNumber("x", { label: "Qty" }))] }, "Qty: “x” is not a number."],
  [{ date: "" }, "Add a date to continue."],
  [{ deliverBy: "2026-07-16" }, "Deliver by: The date cannot be before 17 Jul 2026."],
])("says what is missing, case %#", (fields, missing) => {
  expect(whatIsMissing({ ...draft, ...fields })).toBe(missing);
});

it("books the complete lines with their free goods, and leaves out what is empty", () => {
  const forSri = withParty({ ...draft, items: [line, anItem({ name: "" })], note: "  " }, sri, goods);
  const typed = withParty(forSri, doBhai, goods);
  // The strict comparison also fails on a key that is present but undefined, so the blank note,
  // phone, salesman and delivery day must be absent altogether. Ten pieces at 10+1 earn one free.
  expect(orderOf(typed, "")).toStrictEqual({
    date: "2026-07-17",
    customer: "Do Bhai Mart",
    items: [{ ...line, rate: 120 }, expect.objectContaining({ name: "Soap (free, 10+1)", qty: 1, scheme: true })],
  });
});
