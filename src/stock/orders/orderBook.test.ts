/*
 * Checks which orders and parties a salesman sees, how a day's parties are laid out as a route,
 * and the short texts that describe an order. The same five parties serve both the scope and the
 * route tests, while the text tests build their own orders and lines.
 */
import { expect, it } from "vitest";
import { anItem, anOrder, aParty } from "@/test/builders";
import { beatRoute } from "./beatRoute";
import { orderBook } from "./orderBook";
import { isLate, pendingSummary, qtyText } from "./orderTexts";

/**
 * "Station " and "Station" must fall under one beat, and a beat of blanks counts as none. The last
 * party has no visit day, so no route shows it.
 */
const parties = [
  aParty({ name: "Sri Traders", phone: "9800000147", salesmanId: "ravi", visitDay: 0, beat: "Station " }),
  aParty({ name: "anand Stores", phone: "", salesmanId: "meena", visitDay: 0, beat: "Station" }),
  aParty({ name: "Om Kirana", phone: "", salesmanId: "ravi", visitDay: 0, beat: " " }),
  aParty({ name: "Do Bhai Mart", phone: "", visitDay: 0, beat: "Camp" }),
  aParty({ name: "Never Visited", phone: "" }),
];

// A phone number decides before the name: "S. T." is Sri Traders by its number, while the namesake
// with another number is not. Without a number the name matches in any case, as with "om kirana".
it("shows a salesman his own orders and those of his parties, and no others", () => {
  const orders = [
    anOrder({ no: "by phone", customer: "S. T.", custPhone: "+91 98000 00147", salesmanId: "meena" }),
    anOrder({ no: "namesake", customer: "Sri Traders", custPhone: "9800000999" }),
    anOrder({ no: "his own", customer: "Do Bhai Mart", salesmanId: "ravi", status: "part" }),
    anOrder({ no: "by name", customer: "om kirana", status: "cancelled" }),
    anOrder({ no: "hers", customer: "anand Stores", status: "done" }),
  ];
  const book = orderBook(orders, parties, "ravi");
  expect(book.pending.map(({ no }) => no)).toEqual(["by phone", "his own"]);
  expect(book.finished.map(({ no }) => no)).toEqual(["by name"]);
  expect(book.parties).toEqual([parties[0], parties[2]]);
});

it.each([
  [0, "", ["Camp · 1", "Do Bhai Mart", "No beat set · 1", "Om Kirana", "Station · 2", "anand Stores", "Sri Traders"]],
  [0, "ravi", ["No beat set · 1", "Om Kirana", "Station · 1", "Sri Traders"]],
  [1, "", []],
])("walks the route of day %i for salesman '%s' beat by beat", (day, salesman, lines) => {
  const route = beatRoute(parties, day, salesman);
  expect(route.map((line) => ("party" in line ? line.party.name : line.heading))).toEqual(lines);
});

// Of 10 pieces 6 are left: 600 less 30, their share of the discount, is 570, or 672.60 with 18%
// tax. The other order adds 1,180.
it("counts only what is left to deliver, with its share of a rupee discount", () => {
  const part = anOrder({ status: "part", items: [anItem({ qty: 10, supplied: 4, rate: 100, discount: 50 })] });
  expect(pendingSummary([part, anOrder()])).toBe("2 pending · ₹1,852.60 to deliver");
});

// In floating point 0.3 − 0.1 falls just short of 0.2, so the text needs a rounded figure.
it.each([
  [{ qty: 10, packSize: 12 }, "× 10 box"],
  [{ qty: 0.3, supplied: 0.1 }, "0.2 of 0.3 left"],
  [{ qty: 10, supplied: 10 }, "× 10"],
])("writes the line %o as %s", (fields, text) => expect(qtyText(anItem(fields))).toBe(text));

// The promised day itself is not late yet, and an order without one never is.
it.each([
  [{ deliverBy: "2026-07-19", status: "part" }, true],
  [{ deliverBy: "2026-07-20" }, false],
  [{ deliverBy: "2026-07-19", status: "done" }, false],
  [{}, false],
] as const)("on 20 July, an order with %o is late: %s", (fields, late) => {
  expect(isLate(anOrder(fields), "2026-07-20")).toBe(late);
});
