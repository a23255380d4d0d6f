import { describe, expect, it } from "vitest";
import { todayISO } from "@/base/dates";
import { readNumber } from "@/base/figures";
import { BAD_CHEQUE_NO } from "@/billing/shared/cheque";
import { blankPayment, canRecord, type PaymentEntry, paymentsOf } from "./paymentEntry";

const date = todayISO();
const tds = (text: string) => ({ on: true, amount: readNumber(text, { label: "TDS amount" }), section: "194C" });
const row = (typed: Partial<PaymentEntry>) => ({ ...blankPayment(), ...typed });

describe("a cheque", () => {
  it.each([
    ["04512", "2026-07-17", BAD_CHEQUE_NO],
    ["004512", "0026-07-17", "Cheque date: Type the year with four digits, 2000 or later."],
    ["004512", "20266-07-17", "Cheque date: Type the year with four digits, 2000 or later."],
  ])("numbered %s of %s records neither the money nor its TDS", (no, dated, error) => {
    const entry = row({ amount: 1000, mode: "cheque", cheque: { no, bank: "", date: dated }, tds: tds("10") });
    expect(paymentsOf(entry)).toEqual({ payments: [], error });
  });
});

describe("a payment row", () => {
  it("records the money and the TDS apart, each rounded to paise", () => {
    const cheque = { no: "004512", bank: " Canara ", date: "2031-01-05" };
    expect(paymentsOf(row({ amount: 999.999, mode: "cheque", cheque, tds: tds("1.005") })).payments).toStrictEqual([
      { date, amount: 1000, mode: "cheque", cheque: { ...cheque, bank: "Canara", status: "pending" } },
      { date, amount: 1.01, mode: "tds", section: "194C" },
    ]);
  });

  it("asks for no cheque number for TDS alone, nor for cash", () => {
    expect(paymentsOf(row({ mode: "cheque", tds: tds("10") }))).toEqual({
      payments: [{ date, amount: 10, mode: "tds", section: "194C" }],
      error: "",
    });
    expect(paymentsOf(row({ amount: 50 })).payments).toStrictEqual([{ date, amount: 50, mode: "cash" }]);
  });

  it.each([
    ["less than half a paisa", row({ amount: 0.004 })],
    ["TDS that is switched off", row({ tds: { ...tds("10"), on: false } })],
    ["money beside a TDS that is no number", row({ amount: 1000, tds: tds("1.2.3") })],
  ])("records nothing for %s", (_, entry) => {
    expect([canRecord(entry), paymentsOf(entry).payments]).toEqual([false, []]);
  });
});
