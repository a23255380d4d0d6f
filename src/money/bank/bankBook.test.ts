import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import { partyDue } from "@/store/parties/dues";
import { partyLedger } from "@/store/parties/ledger";
import type { Cheque } from "@/store/records/sales";
import { anInvoice, anItem, aParty, aPayment, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { bankBook, isUnbanked, whoseMoney } from "./bankBook";
import { bounceWarning, chequeFacts, chequeTotals, hasCheque, isPostDated, listCheques } from "./cheques";

const byCheque = (no: string, more: Partial<Cheque> = {}) => ({
  mode: "cheque",
  cheque: { no, status: "pending" as const, ...more },
});
const receipt = { group: "spread", date: "2026-03-02", ...byCheque("004512", { bank: "SBI", date: "2026-03-20" }) };

const book = bankBook({
  contacts: [aParty({ openingPayments: [aPayment({ ...receipt, amount: 2000.1 })] })],
  sales: [
    aSale({
      customer: "Sri",
      payments: [
        aPayment({ ...receipt, amount: 3000.2 }),
        aPayment({ group: "spread", mode: "tds", amount: 10 }),
        aPayment({ mode: "cash" }),
        aPayment({
          id: "back",
          date: "2026-03-01",
          amount: 700,
          ...byCheque("77", { status: "bounced", on: "2026-03-04" }),
        }),
      ],
    }),
    aSale({
      customer: "",
      payments: [
        aPayment({ ...receipt, amount: 4999.7 }),
        aPayment({ group: "upi", date: "2026-03-02", mode: "upi", amount: 0.1 }),
        aPayment({ group: "upi", date: "2026-03-03", mode: "upi", amount: 0.2, bankDate: "2026-03-05" }),
      ],
    }),
  ],
  suppliers: [{ id: "mill", name: "Latur Mills" }],
  supplierPayments: [
    { id: "given", supplierId: "mill", date: "2026-03-01", amount: 1250.5, ...byCheque("900") },
    { id: "neft", supplierId: "gone", date: "2026-03-09", amount: 40, mode: "bank" },
  ],
});
const cheques = book.filter(hasCheque);
const [spread, back, given] = cheques;
const keys = (entries: readonly { key: string }[]) => entries.map(({ key }) => key);

it("makes one entry of each receipt, newest first, without cash and TDS", () => {
  expect(book.map(({ key, date, party, amount, bankDate }) => [key, date, party, amount, bankDate])).toEqual([
    ["neft", "2026-03-09", "Supplier", -40, undefined],
    ["spread", "2026-03-02", "Sri Traders", 10_000, undefined],
    ["upi", "2026-03-02", "Customer", 0.3, "2026-03-05"],
    ["back", "2026-03-01", "Sri", 700, undefined],
    ["given", "2026-03-01", "Latur Mills", -1250.5, undefined],
  ]);
  expect(keys(book.filter(isUnbanked))).toEqual(["neft", "spread", "given"]);
});

it("knows whose money it is, whatever the bill calls him", () => {
  const [sri, other] = [aParty({ id: "sri", phone: "9800000001" }), aParty({ id: "other", phone: "9800000002" })];
  const bills = [
    { custId: "sri", customer: "Old Name" },
    { custPhone: "+91 98000 00002" },
    { custPhone: "9800000003" },
  ];
  const sales = bills.map((bill) =>
    aSale({ ...bill, payments: [aPayment({ id: bill.customer ?? bill.custPhone, mode: "upi" })] }),
  );
  expect(bankBook({ contacts: [sri, other], sales }).map(whoseMoney)).toEqual([
    "id sri",
    "id other",
    "phone 9800000003",
  ]);
});

it("sums up the cheques, and lists the open ones as they fall due", () => {
  expect(chequeTotals(cheques)).toEqual({
    toCollect: { count: 1, amount: 10_000 },
    toPay: { count: 1, amount: 1250.5 },
    bounced: { count: 1, amount: 700 },
  });
  expect(keys(listCheques(cheques, "pending"))).toEqual(["given", "spread"]);
  expect(keys(listCheques(cheques, "all"))).toEqual(["spread", "back", "given"]);
  expect([isPostDated(spread, "2026-03-19"), isPostDated(spread, "2026-03-20")]).toEqual([true, false]);
});

it("describes a cheque, and what its bouncing does", () => {
  expect([spread, back, given].map(chequeFacts)).toEqual([
    "Received · Chq 004512 · SBI · dated 20 Mar 2026",
    "Received · Chq 77 · dated 1 Mar 2026 · bounced 4 Mar 2026",
    "Given · Chq 900 · dated 1 Mar 2026",
  ]);
  expect(bounceWarning(given)).toBe('You owe Latur Mills ₹1,250.50 again. The supplier khata adds a "bounced" line.');
});

it("follows a cheque that came with its bill, and the party owes it again once it bounces", () => {
  const { getState: state, setState } = createBiz(createTestPlatform());
  setState({ contacts: [aParty()] });
  const cheque: Cheque = { no: "004512", date: "2026-07-20", status: "pending" };
  const bill = anInvoice({ items: [anItem({ rate: 1000, gstRate: 0 })] });
  state().addInvoice(bill, { mode: "credit", paidNow: 1500, paidMode: "cheque", cheque });
  const figures = () => {
    const { sales, invoices, contacts } = state();
    return [partyDue(contacts[0], sales), partyLedger(contacts[0], sales).at(-1)?.balance, invoices[0].paidAmount];
  };
  expect(figures()).toEqual([0, 0, 1000]);

  const [received] = bankBook(state());
  expect(received).toMatchObject({ party: "Sri Traders", amount: 1000, cheque });
  expect(state().setChequeStatus(received.key, "bounced", "2026-07-25")).toBe(true);
  expect(figures()).toEqual([1000, 1000, 0]);
});
