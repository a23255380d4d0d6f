/*
 * Runs small sets of bills, payments and returns through the two ledgers and compares either the
 * written rows or just the closing balance. `written` folds debit and credit into one signed
 * amount, so a row's order, text, sign and balance are checked together. Sales built without an
 * amount count 1000, and the expected balances rest on that.
 */
import { expect, it } from "vitest";
import { aCreditNote, aParty, aPayment, aSale } from "@/test/builders";
import { partyLedger, supplierLedger } from "./ledger";
import type { LedgerRow } from "./ledger";

const written = (rows: LedgerRow[]) => rows.map((row) => [row.date, row.ref, row.debit - row.credit, row.balance]);

it("writes a party's account in order, with the cheque that bounced", () => {
  const party = aParty({ openingBalance: 500, openingPayments: [aPayment({ date: "2026-04-02", amount: 500 })] });
  const cheque = { no: "123456", status: "bounced" as const, on: "2026-04-20" };
  // Newest first, as the ledger expects: it reverses the list, and the stable sort then keeps sale
  // b00002 ahead of INV-0003 on their shared day.
  const sales = [
    aSale({ date: "2026-04-12", note: "Invoice INV-0003", amount: 40, mode: "credit" }),
    aSale({ id: "sale_b00002", date: "2026-04-12", amount: 250, mode: "upi" }),
    aSale({
      date: "2026-04-10",
      note: "Invoice INV-0001",
      mode: "credit",
      payments: [
        aPayment({ date: "2026-04-10", amount: 700, mode: "cheque", cheque }),
        aPayment({ date: "2026-04-15", amount: 20, mode: "tds", section: "194Q", note: "April" }),
      ],
    }),
  ];
  // Within a day bills rank before payments, so the UPI receipt follows both bills of the 12th.
  // The bounced cheque keeps its credit of 700 and gets a later debit: 320 + 700 = 1020.
  expect(written(partyLedger(party, sales))).toEqual([
    ["2026-04-01", "Opening balance", 500, 500],
    ["2026-04-02", "CASH · opening", -500, 0],
    ["2026-04-10", "Invoice INV-0001", 1000, 1000],
    ["2026-04-10", "CHEQUE · Chq 123456", -700, 300],
    ["2026-04-12", "Sale b00002", 250, 550],
    ["2026-04-12", "Invoice INV-0003", 40, 590],
    ["2026-04-12", "UPI", -250, 340],
    ["2026-04-15", "TDS · April u/s 194Q", -20, 320],
    ["2026-04-20", "Cheque 123456 bounced", 700, 1020],
  ]);
});

it.each([
  ["returned before the rest was paid", { returned: 400, payments: [aPayment({ amount: 600 })] }, 0],
  ["marked as collected, then returned for cash", { returned: 400, refunded: 400 }, 400],
])("comes to nothing for a collected bill: %s", (_, sale, refund) => {
  const bill = aSale({ mode: "credit", collected: true, ...sale });
  // In the first case 1000 - 600 - 400 leaves nothing to count as collected by hand. In the second
  // the refund cancels the return, so the whole 1000 must count.
  const notes = [aCreditNote({ saleId: bill.id, total: 400, refund })];
  expect(partyLedger(aParty(), [bill], notes).at(-1)?.balance).toBe(0);
});

it("counts a return with its bill, also when it names a party that was merged into this one", () => {
  const bill = aSale({ mode: "credit", returned: 400 });
  // With a `saleId` set, the name and phone on the note are not compared at all: 1000 - 400 = 600.
  const notes = [aCreditNote({ saleId: bill.id, customer: "Shri Traders", custPhone: "9811111111", total: 400 })];
  expect(partyLedger(aParty(), [bill], notes).at(-1)?.balance).toBe(600);
});

it("leaves out the return of a bill that was deleted", () => {
  const cancelled = aCreditNote({ saleId: "sale_gone", custPhone: "9800000147", total: 400 });
  expect(partyLedger(aParty(), [], [cancelled])).toEqual([]);

  const sentBack = { id: "dn_1", no: "DN-0001", supplierId: "sup_1", date: "2026-04-07", items: [], total: 600 };
  // `standingReturns` drops the note because its `billId` is not among the bills; a note without a
  // `billId` would count.
  expect(supplierLedger({ id: "sup_1", name: "Akash Mills" }, [], [], [{ ...sentBack, billId: "pur_gone" }])).toEqual(
    [],
  );
});

it("writes a supplier's account", () => {
  const supplier = { id: "sup_1", name: "Akash Mills", openingBalance: 100, createdDate: "2026-04-01" };
  const bill = { id: "pur_1", supplierId: "sup_1", billNo: "A-7", date: "2026-04-05", items: [], total: 900 };
  const rows = supplierLedger(
    supplier,
    [
      { ...bill, paidNow: 300, paidMode: "upi" },
      { ...bill, supplierId: "sup_2" },
    ],
    [{ id: "spay_1", supplierId: "sup_1", date: "2026-04-06", amount: 200, mode: "cash" }],
    [{ id: "dn_1", no: "DN-0001", supplierId: "sup_1", date: "2026-04-07", items: [], total: 600, refund: 100 }],
  );
  // The bill of sup_2 adds no row. The return takes 500 down to -100, and the refund, a debit,
  // brings it back to 0.
  expect(written(rows)).toEqual([
    ["2026-04-01", "Opening balance", 100, 100],
    ["2026-04-05", "Bill A-7", 900, 1000],
    ["2026-04-05", "Paid with bill (UPI)", -300, 700],
    ["2026-04-06", "CASH", -200, 500],
    ["2026-04-07", "Return DN-0001", -600, -100],
    ["2026-04-07", "Refund received CASH · DN-0001", 100, 0],
  ]);
});
