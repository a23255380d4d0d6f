import { expect, it } from "vitest";
import { APP_NAME } from "@/base/config";
import { t as inLanguage } from "@/language/dictionary";
import type { PayRow } from "@/store/staff/payroll";
import { findPayRows, paymentOf, upiIdOf } from "./payment";
import { paymentConfirmation, salarySlipEmail, slipCsv, slipFileName } from "./slip";

const t = (key: string) => inLanguage("en", key);
const pay: PayRow = {
  member: { id: "ravi", name: "Ravi  <Kale>", post: "Driver", email: "ravi@example.com", status: "active" },
  present: 24,
  half: 2,
  leave: 1,
  absent: 3,
  days: 26,
  gross: 13_000,
  advance: 1500.5,
  net: 11_499.5,
  paid: false,
  payments: [],
  next: {
    days: 26,
    daysBefore: 0,
    gross: 13_000,
    keptBack: [{ advanceId: "adv_1", amount: 1500.5 }],
    net: 11_499.5,
  },
  unearned: { id: "", amount: 0 },
};
const slip = { month: "2026-07", pay, business: { name: "Navrangi Traders", email: "asha@example.com" } };

it("writes the same figures into message, spreadsheet and e-mail", () => {
  expect(paymentConfirmation(slip, "Cash").split("\n")).toEqual([
    "*Salary Slip — July 2026*",
    "Navrangi Traders",
    "",
    "Employee: Ravi  <Kale>",
    "Present: 24 · Half: 2 · Leave: 1 · Absent: 3",
    "Gross: ₹13,000",
    "Advance deducted: ₹1,500.50",
    "*Net payable: ₹11,499.50*",
    "Paid via Cash.",
  ]);
  expect(slipFileName(slip)).toBe("salary-slip-2026-07-Ravi-<Kale>");
  expect(slipCsv(slip, t).split("\n")).toEqual([
    '"Salary Slip","July 2026"',
    '"Business","Navrangi Traders"',
    '"Employee","Ravi  <Kale>"',
    '"Present","24"',
    '"Half","2"',
    '"Leave","1"',
    '"Absent","3"',
    '"Gross","13000"',
    '"Advance deducted","1500.5"',
    '"Net payable","11499.5"',
  ]);
  expect(salarySlipEmail(slip, t)).toMatchObject({
    to: "ravi@example.com",
    replyTo: "asha@example.com",
    subject: "Salary slip — Ravi  <Kale> (July 2026)",
    html: expect.stringMatching(/Ravi {2}&lt;Kale&gt;.*24 \/ 2 \/ 1.*₹13,000.*₹1,500.50.*Net payable.*₹11,499.50/),
  });
});

it("stands in for a business without a name", () => {
  const { text, html, replyTo } = salarySlipEmail({ ...slip, business: { name: "", email: "" } }, t);
  expect([text.split("\n")[1], replyTo]).toEqual([APP_NAME, undefined]);
  expect(html).toContain("Sent by your employer");
});

it.each([
  [undefined, " ravi@okbank ", "ravi@okbank"],
  ["upi", "9800000001@upi", "9800000001@upi"],
  ["upi", "9800000001", ""],
  ["upi", "ravi@", ""],
  ["upi", "@okbank", ""],
  ["upi", "ask ravi@okbank", ""],
  ["upi", undefined, ""],
  ["bank", "ravi@okbank", ""],
])("paid by %s to %j, the code goes to %j", (payMethod, payHandle, upiId) => {
  expect(upiIdOf({ ...pay.member, payMethod, payHandle })).toBe(upiId);
});

it("dates a payment by the shop's day, also in its first hours", () => {
  expect(paymentOf(pay, "2026-03", "Bank", new Date("2026-04-01T01:00+05:30"))).toEqual({
    staffId: "ravi",
    month: "2026-03",
    ...pay.next,
    paidDate: "2026-04-01",
    paidMode: "Bank",
  });
});

it("finds by name, post or phone, and keeps among those to pay only who has earned", () => {
  const idle = { ...pay, next: { ...pay.next, gross: 0 }, member: { ...pay.member, post: "Cook" } };
  const paid = { ...idle, paid: true, member: { id: "m", name: "Meena", phone: "98001", status: "active" as const } };
  const rows = [pay, idle, paid];
  expect(findPayRows(rows, "", "unpaid")).toEqual([pay]);
  expect(findPayRows(rows, " COOK ", "all")).toEqual([idle]);
  expect(findPayRows(rows, "800", "paid")).toEqual([paid]);
  expect(findPayRows(rows, "kale", "paid")).toEqual([]);
});
