/*
 * Runs the monthly summary of salesmen over one small set of books, in which June and July
 * records, shared bills and a bounced cheque meet, and compares every figure of every row.
 */
import { expect, it } from "vitest";
import { createBooks } from "@/store/books/createBooks";
import { EMPTY_STATE } from "@/store/records/document";
import { anItem, anOrder, aParty, aPayment, aSale } from "@/test/builders";
import { salesmenSummary } from "./salesmen";

it("adds up each salesman's July, with a bill once for each who had a hand in it", () => {
  // Paid in June but bounced in July, so it takes 300 off July's collections.
  const bounced = aPayment({
    amount: 300,
    date: "2026-06-29",
    cheque: { no: "41", date: "2026-06-29", status: "bounced", on: "2026-07-02" },
  });
  // Ravi collects 590.20 on the second bill, 500 on the June one and 40 marked as collected in
  // July, less the 300 bounced: 830.20. The first bill reaches him through both party and order,
  // yet counts once. The second also counts for Meena, through her cancelled order.
  const document = {
    ...EMPTY_STATE,
    contacts: [
      aParty({ name: "Om Kirana", phone: "", salesmanId: "idle", openingBalance: 75, createdDate: "2026-07-01" }),
      aParty({ name: "Sri Traders", salesmanId: "ravi" }),
    ],
    sales: [
      aSale({ invoiceId: "first", amount: 1180.1, mode: "credit" }),
      aSale({ invoiceId: "second", amount: 590.2 }),
      aSale({
        invoiceId: "june",
        date: "2026-06-20",
        amount: 2000,
        mode: "credit",
        payments: [aPayment({ amount: 500 })],
      }),
      aSale({ date: "2026-06-21", amount: 300, mode: "credit", payments: [bounced] }),
      aSale({ date: "2026-06-22", amount: 40, mode: "credit", collected: true, collectedDate: "2026-07-03" }),
      aSale({ invoiceId: "stranger", customer: "Do Bhai Mart", amount: 9000 }),
    ],
    salesOrders: [
      anOrder({ customer: "Do Bhai Mart", status: "done", invoiceIds: ["stranger"] }),
      anOrder({ status: "part", items: [anItem({ qty: 3, supplied: 1 })], invoiceIds: ["first"] }),
      anOrder({ status: "cancelled", salesmanId: "meena", invoiceIds: ["second", "deleted"] }),
      anOrder({ status: "part", salesmanId: "meena", date: "2026-06-18", invoiceIds: ["june"] }),
    ],
  };

  // The row without a salesman comes last despite the highest billing, and Meena's June order
  // shows only as pending.
  expect(
    salesmenSummary(
      document,
      createBooks(() => document),
      "2026-07",
    ),
  ).toEqual([
    { id: "ravi", parties: 1, orders: 1, orderValue: 3540, billed: 1770.3, collected: 830.2, due: 2980.1, pending: 1 },
    { id: "meena", parties: 0, orders: 0, orderValue: 0, billed: 590.2, collected: 0, due: 0, pending: 1 },
    { id: "idle", parties: 1, orders: 0, orderValue: 0, billed: 0, collected: 0, due: 75, pending: 0 },
    { id: "", parties: 0, orders: 1, orderValue: 1180, billed: 9000, collected: 0, due: 0, pending: 0 },
  ]);
});
