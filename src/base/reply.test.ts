import { expect, it } from "vitest";
import { listOf, maybe, number, object, soundOf, text } from "./reply";

const bill = object({ no: text, total: number, note: maybe(text) });

it("hands on a sound reply with all that it holds", () => {
  expect(bill({ no: "INV-1", total: 118, note: null, later: [1] })).toEqual({ no: "INV-1", total: 118, later: [1] });
});

it("refuses a list with one malformed entry, or hands on the others where it may", () => {
  const bills = [{ no: "INV-1", total: 118 }, { no: "INV-2", total: "118" }, null];
  expect(() => listOf(bill)(bills)).toThrow("The server's answer could not be read.");
  expect(soundOf(bill)(bills)).toEqual(bills.slice(0, 1));
  expect(() => soundOf(bill)({ 0: bills[0] })).toThrow();
});
