/*
 * Follows money through a party's dues and back. The first tests check how `receivePartyPayment`
 * shares out an amount and what it hands back. The others check what happens to bills, invoices
 * and the log once a cheque bounces or clears. A cheque that is spread over several bills is
 * addressed by its `group`, so that its parts change together.
 */
import { describe, expect, it } from "vitest";
import { anInvoice, anItem, aParty, aPayment, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";
import type { BusinessDocument } from "../records/document";
import { saleBalance } from "./dues";
import { partyLedger } from "./ledger";

function aKhata(document: Partial<BusinessDocument>) {
  const store = createBiz(createTestPlatform());
  // The document is spread last, so a test that passes `contacts` replaces the party with its
  // opening balance of 1000. The getter is returned, not a state, so each `state()` shows what the
  // last action left.
  store.setState({ contacts: [aParty({ id: "sri", openingBalance: 1000 })], ...document });
  return store.getState;
}

const owing = (id: string, date: string, amount: number) => aSale({ id, date, amount, mode: "credit" });
const cheque = { no: "123456", status: "pending" as const };

describe("money from a party", () => {
  it.each([
    [1800, 0, 0, [400, 0]],
    [2500, 300, 0, [0, 0]],
    [0.1, 0, 999.9, [700, 500]],
    [0, 0, 1000, [700, 500]],
  ])("of ₹%d pays the opening balance, then the oldest bill", (amount, left, opening, bills) => {
    // The newer bill stands first in the list, so the order of payment must come from the dates.
    // Of 2500, the opening balance takes 1000, "a" 500 and "b" 700, which leaves 300. Of 1800, "b"
    // gets the last 300 and still owes 400.
    const state = aKhata({ sales: [owing("b", "2026-03-05", 700), owing("a", "2026-03-01", 500)] });
    expect(state().receivePartyPayment("sri", { date: "2026-07-17", amount, mode: "cash" })).toBe(left);
    const paid = state().contacts[0].openingPayments?.[0]?.amount ?? 0;
    expect([1000 - paid, state().sales.map(saleBalance)]).toEqual([opening, bills]);
  });

  it("pays the bill recorded last first when two are of one date, all under one receipt", () => {
    // Both have one date, so their place in the list decides. After 1000 for the opening balance,
    // "late" gets its 500 and "early" the last 100, which leaves it owing 400.
    const state = aKhata({ sales: [owing("late", "2026-03-01", 500), owing("early", "2026-03-01", 500)] });
    state().receivePartyPayment("sri", { date: "2026-07-17", amount: 1600, mode: "upi", group: "rcpt_1" });
    expect(state().sales.map(saleBalance)).toEqual([0, 400]);
    const parts = [...state().contacts[0].openingPayments!, ...state().sales.flatMap((sale) => sale.payments!)];
    expect(parts.map((part) => [part.group, part.amount])).toEqual([
      ["rcpt_1", 1000],
      ["rcpt_1", 500],
      ["rcpt_1", 100],
    ]);
  });

  it("is handed back whole for a party that is gone", () => {
    const state = aKhata({});
    expect(state().receivePartyPayment("gone", aPayment({ amount: 50 }))).toBe(50);
  });
});

describe("a cheque over two invoices", () => {
  const aChequeReceipt = () => {
    // This party replaces the one with an opening balance, so that the whole cheque goes to the
    // invoices.
    const state = aKhata({ contacts: [aParty({ id: "sri" })] });
    for (const rate of [500, 1000]) {
      state().addInvoice(anInvoice({ items: [anItem({ rate, gstRate: 0 })] }), { mode: "credit" });
    }
    state().receivePartyPayment("sri", { date: "2026-07-18", amount: 1200, mode: "cheque", group: "rcpt_1", cheque });
    return state;
  };

  it("bounces as a whole, once and for good", () => {
    const state = aChequeReceipt();
    // The invoice recorded last comes first, both in the list and in being paid: it takes 1000 of
    // the 1200, and the other one gets 200.
    expect(state().invoices.map((invoice) => invoice.paidAmount)).toEqual([1000, 200]);
    // A bill that is paid in full counts as collected even while the cheque is pending, so the
    // bounce has to take that back as well.
    const [closed] = state().sales;
    expect(closed.collected).toBe(true);

    state().setChequeStatus("rcpt_1", "bounced", "2026-07-25");
    expect(state().sales.map((sale) => [saleBalance(sale), sale.collected ?? false])).toEqual([
      [1000, false],
      [500, false],
    ]);
    expect(state().invoices.map((invoice) => invoice.paidAmount)).toEqual([0, 0]);
    expect(state().auditLogs[0]).toMatchObject({
      action: "cheque.bounced",
      outcome: "failure",
      summary: "Cheque of ₹1200 (Sri Traders) bounced on 2026-07-25",
    });

    // `toBe` compares the state object itself. A bounced cheque can't be cleared afterwards, and
    // the attempt must not even write an equal state.
    const before = state();
    state().setChequeStatus("rcpt_1", "cleared", "2026-07-26");
    expect(state()).toBe(before);
  });

  it("clears when the bank statement shows it, and keeps its first date", () => {
    const state = aChequeReceipt();
    state().markBanked([{ key: "rcpt_1", bankDate: "2026-07-20" }]);
    state().markBanked([{ key: "rcpt_1", bankDate: "2026-07-30" }]);
    const parts = state().sales.flatMap((sale) => sale.payments!);
    // Without this count, the loop below would pass if there were no payments at all.
    expect(parts).toHaveLength(2);
    for (const part of parts)
      expect(part).toMatchObject({ bankDate: "2026-07-20", cheque: { status: "cleared", on: "2026-07-20" } });
  });
});

it("keeps what was collected by hand when the cheque for the other part bounces", () => {
  const state = aKhata({});
  const { saleId = "" } = state().addInvoice(anInvoice({ items: [anItem({ gstRate: 0 })] }), { mode: "credit" });
  state().addSalePayment(saleId, { date: "2026-07-18", amount: 700, mode: "cheque", group: "rcpt_1", cheque });
  // Marking the bill as collected records what is still open as a payment: 1000 less the cheque of
  // 700 gives 300 by UPI.
  state().updateSale(saleId, { collected: true, collectedMode: "UPI", collectedDate: "2026-07-20" });
  state().setChequeStatus("rcpt_1", "bounced", "2026-07-25");

  const [sale] = state().sales;
  expect(sale.payments?.[1]).toMatchObject({ date: "2026-07-20", amount: 300, mode: "upi" });
  // Only the cheque's 700 is owed again. The bill is no longer collected, so its mode is gone,
  // while the 300 stays on both the sale and the invoice.
  expect([saleBalance(sale), sale.collectedMode, state().invoices[0].paidAmount]).toEqual([700, undefined, 300]);
  // The ledger works out the balance on its own path and must come to the same 700.
  expect(partyLedger(aParty({ id: sale.custId }), [sale]).at(-1)?.balance).toBe(700);
});

it("bounces a cheque given to a supplier", () => {
  const state = aKhata({ suppliers: [{ id: "mill", name: "Akash Mills" }] });
  state().addSupplierPayment({
    supplierId: "mill",
    date: "2026-07-18",
    amount: 900,
    mode: "cheque",
    group: "g1",
    cheque,
  });
  // A payment of nothing must not be recorded: the array match below allows just one entry, that
  // of the cheque.
  state().addSupplierPayment({ supplierId: "mill", date: "2026-07-18", amount: 0, mode: "cash" });
  // The payment's own id is used here, although it has a group, so the status can be set by
  // either.
  state().setChequeStatus(state().supplierPayments[0].id, "bounced", "2026-07-25");
  expect(state().supplierPayments).toMatchObject([{ cheque: { status: "bounced", on: "2026-07-25" } }]);
  expect(state().auditLogs[0].summary).toBe("Cheque of ₹900 (Akash Mills) bounced on 2026-07-25");
});
