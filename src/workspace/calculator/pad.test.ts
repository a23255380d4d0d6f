import { expect, it } from "vitest";
import { askForCash, billOf, OPENING_PAD, type Pad, type PadKey, press, recall, switchQtyRate } from "./pad";
import { billFacts, breakdownOf, captionOf, displayOf, grouped } from "./padTexts";

const keys = (pressed: string, pad = OPENING_PAD) => (pressed.split(" ") as PadKey[]).reduce(press, pad);
const display = (pad: Pad) => Object.values(displayOf(pad, billOf(pad)));
const tape = (pad: Pad) => pad.tape.map((line) => [captionOf(line), line.amount]);

it.each([
  ["0 5", "05"],
  ["0 00", "00"],
  [". 5 . 0", "0.50"],
  ["1 2 back", "1"],
  ["1 2 clear back", ""],
  ["1 00 00 00 00 00 7", "10000000000"],
  ["1 2 00 00 00 00 00", "1200000000"],
  ["1 00 00 00 00 00 . 5", "10000000000."],
])("types %s as %j", (pressed, entry) => {
  expect(keys(pressed).entry).toBe(entry);
});

it("groups what is typed in the Indian way", () => {
  const shown = ["", "999", "1234567", "0005.", "1000.12345"].map(grouped);
  expect(shown).toEqual(["0", "999", "12,34,567", "0,005.", "1,000.12345"]);
});

it("adds up lines as typed, skips those worth nothing, and puts discount and GST on the bill", () => {
  const pad = keys("add 0 add clear 1 00 add");
  expect([billFacts(pad, billOf(pad)), billOf(pad).total]).toEqual(["1 line · GST ₹18", 118]);

  const more = keys(". 00 4 add . 00 4 add", { ...pad, terms: { ...pad.terms, discountValue: "50" } });
  expect([billFacts(more, billOf(more)), billOf(more).total]).toEqual(["3 lines · ₹50 off · GST ₹9", 59.01]);
  expect(display(more)).toEqual(["Item amount", "0", "3 lines on this bill"]);
});

it("asks for a quantity, then its rate; no quantity is one", () => {
  const rate = keys("0 add clear 3 add add 3 3 . 3 3 3", switchQtyRate(keys("9")));
  expect(display(rate)).toEqual(["Rate per item", "33.333", "3 x 33.333 = ₹100"]);
  const pad = keys("add add 4 0 add", rate);
  expect(tape(pad)).toEqual([
    ["1 x ₹40", 40],
    ["3 x ₹33.33", 100],
  ]);
  expect(display(pad)[0]).toBe("Quantity");
  expect(display(switchQtyRate(rate))).toEqual(["Item amount", "0", "Type the amount, then Add"]);
});

it("keeps the bill when the cash is done, and begins a new one on request", () => {
  const cash = keys("5 00", askForCash(keys("1 00 add 7")));
  expect(display(cash)).toEqual(["Cash received", "500", "Bill total ₹118"]);
  expect(keys("add", cash)).toMatchObject({ mode: "items", entry: "", cash: "500", tape: cash.tape });
  expect(keys("action", cash)).toMatchObject({ mode: "items", entry: "", cash: "", tape: [] });
  expect(askForCash(keys("add", cash)).cash).toBe("");
});

it("works on the amount on the GST tab, also while the bill waits for cash", () => {
  const waiting = askForCash(keys("5 add"));
  const terms = { ...waiting.terms, gstRate: "12", gstMode: "incl", discountKind: "pct", discountValue: "10" } as const;
  const pad = keys("add 9 9 9 action", { ...waiting, tab: "gst", terms });
  expect(display(pad)).toEqual(["Amount with GST", "999", "GST inside at 12%"]);
  expect(Object.fromEntries(breakdownOf(pad, billOf(pad)))).toEqual({
    "Amount entered": "₹999",
    "Discount given": "- ₹99.90",
    "Amount after discount": "₹802.77",
    "GST at 12%": "₹96.33",
    CGST: "₹48.17",
    SGST: "₹48.16",
    IGST: "₹0",
  });
  expect(tape(keys("add", pad))).toEqual([
    ["GST entry", 999],
    ["Item", 5],
  ]);
});

it("brings a line back to the tab of its kind, and off the tape", () => {
  const pad = askForCash(keys("2 . 5 add", { ...keys("4 0 add"), tab: "gst" }));
  const [gst, item] = pad.tape;
  expect(recall({ ...pad, tab: "tape" }, gst!)).toMatchObject({
    tab: "gst",
    mode: "items",
    entry: "2.5",
    tape: [item],
  });
  expect(recall({ ...pad, step: "rate" }, item!)).toMatchObject({ tab: "bill", step: "qty", entry: "40", tape: [gst] });
});
