import { expect, it } from "vitest";
import { aCreditNote, anInvoice, anItem, aPayment, aProduct, aSale } from "@/test/builders";
import { hasReturn, listSales, profitsWith } from "./salesList";
import { reminderLink, sharedReceipt } from "./saleTexts";

const credit = { mode: "credit", amount: 1180.1 };
const partPaid = aSale({
  ...credit,
  id: "sale_9x7kq2ab",
  customer: "Sri Traders",
  date: "2026-07-17",
  time: "14:05",
  cost: 900,
  payments: [aPayment({ amount: 180 })],
});

it("lists every sale, however old, and those that are owed, and leaves services out of all", () => {
  const cash = Array.from({ length: 61 }, (_, n) =>
    aSale({ id: `c${n}`, mode: "cash", amount: 0.1, productId: "gone" }),
  );
  const service = aSale({ ...credit, id: "service", productId: "repair" });
  const line = { name: "", qty: 1, price: 10 };
  const lines = [
    { ...line, productId: "repair" },
    { ...line, productId: "bulb" },
  ];
  const withGoods = aSale({ ...credit, amount: 20, productId: "repair", lines });
  const settled = [aSale({ ...credit, collected: true }), aSale({ ...credit, returned: 1180.1 })];

  const oldDebt = aSale({ ...credit, amount: 8400, broughtForward: true });

  const sales = [service, ...cash, ...settled, withGoods, partPaid, oldDebt];
  expect(listSales(sales, [aProduct({ id: "repair", kind: "service" })])).toEqual({
    goods: [...cash, ...settled, withGoods, partPaid, oldDebt],
    credits: [withGoods, partPaid, oldDebt],
    // What the shop's former program sold is owed here, and no sale.
    total: 3566.4,
    owed: 9420.1,
  });
});

it.each([
  [{ id: "s1" }, { saleId: "s1" }, true],
  [{ id: "s1", invoiceId: "i1" }, { saleId: undefined, invoiceId: "i1" }, true],
  [{ id: "s1" }, { saleId: "s2", invoiceId: undefined }, false],
])("knows whether %o has a return in %o", (sale, note, expected) => {
  expect(hasReturn(aSale(sale), [aCreditNote(note)])).toBe(expected);
});

it("takes the tax of a sale from its invoice, unless it was made with that and knows it", () => {
  const profitOf = profitsWith({
    invoices: [anInvoice({ id: "i1", items: [anItem({ qty: 1, rate: 1000, gstRate: 18 })] })],
  });
  const sale = aSale({ invoiceId: "i1", amount: 1180, cost: 900 });
  expect([profitOf(sale), profitOf({ ...sale, tax: 50, madeWith: "i1" })]).toEqual([100, 230]);
});

it("reminds of the balance, not of the whole bill", () => {
  const link = new URL(reminderLink(partPaid, "9876543210"));
  expect([link.pathname, link.searchParams.get("text")]).toEqual([
    "/919876543210",
    "Hi Sri Traders, a balance of ₹1,000.10 from 17 Jul 2026 is pending. Please pay at your convenience. Thanks!",
  ]);
});

it("shares a receipt as a message and a table, which tells staff no cost", () => {
  const shop = { name: "Navrangi", title: "Cash memo", seesCosts: true };
  expect(sharedReceipt(partPaid, shop)).toMatchObject({
    title: "Receipt 7KQ2AB",
    text: "Cash memo — Navrangi\nSri Traders · 17 Jul 2026 14:05\nTotal: ₹1,180.10 (CREDIT)",
    imageName: "receipt-7kq2ab.png",
    csv: { filename: "receipt-7kq2ab.csv" },
  });
  const rows = (seesCosts: boolean) =>
    sharedReceipt(partPaid, { ...shop, seesCosts })
      .csv.content.replaceAll('"', "")
      .split(/\r?\n/);
  expect(rows(true).join("|")).toBe(
    "Receipt,7KQ2AB|Business,Navrangi|Date,2026-07-17|Time,14:05|Customer,Sri Traders|Amount,1180.1|Cost,900|Payment,credit",
  );
  expect(rows(false)[6]).toBe("Cost,—");
});
