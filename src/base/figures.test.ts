import { expect, it } from "vitest";
import { faultIn, numberOf, numberOrNone, readNumber } from "./figures";

const QTY = { label: "Qty" };

it.each([
  ["", undefined],
  ["  ", undefined],
  ["0", 0],
  [" 12. ", 12],
  [".5", 0.5],
  ["1,25,000.50", 125000.5],
  ["०१२३४५६७८९", 123456789],
  ["১২.৫", 12.5],
])("reads “%s” as %s", (text, figure) => {
  expect(readNumber(text, QTY)).toBe(figure);
});

it.each(["12+1", "1/2", "Rs. 50", "1.2.3", "12 5", "1e3", "0x10", "Infinity", ".", ",", "5-", "1.50,000"])(
  "keeps “%s” as typed, counts it as 0 and names it",
  (text) => {
    const typed = readNumber(text, QTY);
    expect(typed).toMatchObject({ unreadable: text });
    expect([numberOf(typed), numberOrNone(typed)]).toEqual([0, undefined]);
    expect(faultIn(typed)).toBe(`Qty: “${text}” is not a number.`);
  },
);

it("takes a minus and a fraction only where they are allowed", () => {
  expect(faultIn(readNumber("-5", QTY))).toBe("Qty: A minus is not allowed here.");
  expect(readNumber("-5", { ...QTY, signed: true })).toBe(-5);
  expect(readNumber("-0", { ...QTY, signed: true })).toBe(0);
  expect(faultIn(readNumber("1.5", { ...QTY, whole: true }))).toBe("Qty: Type a whole number.");
  expect(faultIn(readNumber("986", { ...QTY, most: 115 }))).toBe("Qty: This can be 115 at most.");
  expect(faultIn(readNumber("8901030865278", QTY))).toBe("Qty: This number is too large.");
});

it("finds an unreadable field anywhere in a draft, and no fault in a stored figure", () => {
  const counted = new Map([["rice", { qty: readNumber("x", QTY) }]]);
  expect(faultIn({ note: null, pages: [{ counted }] })).toBe("Qty: “x” is not a number.");
  expect(faultIn({ name: "12+1", lines: [{ rate: -5, qty: undefined }] })).toBe("");
});
