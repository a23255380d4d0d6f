/*
 * Walks one shop through a month of linked trades, from a purchase through sales, a bounced cheque
 * and returns to the last payment, and checks stock, dues, ledgers and profit by exact figures.
 * The steps build on each other, so a changed amount shifts the figures after it. New sales and
 * credit notes come first in their lists, which is why index 0 is the latest. The small readers at
 * the top fetch the state anew at each call, so they show it as the last action left it.
 */
import { expect, it } from "vitest";
import { aProduct, aSale, anInvoice, anItem } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "./createBiz";
import { pnl } from "./sales/pnl";
import { withReturns } from "./sales/invoiceSale";

it("keeps every figure right through a month of trade", () => {
  const shop = createBiz(createTestPlatform());
  const books = () => shop.getState();
  const product = (id: string) => books().products.find((each) => each.id === id)!;
  const due = () => shop.books.due(books().contacts[0]);
  const paidOnPaper = () => books().invoices[0].paidAmount;

  shop.setState({
    products: [
      aProduct({ id: "soap", name: "Soap", gstRate: 18, pack: { size: 12, unit: "box" } }),
      aProduct({ id: "syrup", name: "Syrup", gstRate: 12, batchTrack: true }),
    ],
    suppliers: [{ id: "sup_1", name: "Bharat Soaps" }],
    godowns: [{ id: "gd_shop", name: "Shop" }],
    business: { ...books().business, counterGodownId: "gd_shop" },
  });

  // 10 boxes of soap and 20 bottles come in; half of the bill is paid.
  const boxOfSoap = anItem({ productId: "soap", name: "Soap", packSize: 12, gstRate: 18 });
  const syrup = anItem({ productId: "syrup", name: "Syrup", gstRate: 12 });
  // Goods of 2,400 + 1,000 and tax of 432 + 120 make 3,952, and 1,952 paid leaves 2,000. One soap
  // costs 240 / 12 = 20.
  books().addPurchaseBill({
    supplierId: "sup_1",
    billNo: "77",
    date: "2026-07-01",
    items: [
      { ...boxOfSoap, qty: 10, rate: 240 },
      { ...syrup, qty: 20, rate: 50, batch: "B1", exp: "2027-06" },
    ],
    total: 3952,
    paidNow: 1952,
    paidMode: "upi",
  });
  expect([product("soap").stock, product("soap").cost, product("syrup").cost]).toEqual([120, 20, 50]);
  expect(shop.books.supplierLedger(books().suppliers[0]).at(-1)?.balance).toBe(2000);
  books().transferStock("soap", "", "gd_shop", 48);

  // Four soaps over the counter, tax included, and a bill on credit.
  const soaps = { productId: "soap", name: "Soap", qty: 4, price: 29.5, cost: 20 };
  const counterSale = books().addSale(
    aSale({ date: "2026-07-04", customer: "", amount: 118, cost: 80, lines: [soaps] }),
  );
  // 600 + 18% and 400 + 12% come to 708 + 448 = 1,156, so 156 paid leaves 1,000 due.
  const bill = {
    date: "2026-07-05",
    items: [
      { ...boxOfSoap, qty: 2, rate: 300 },
      { ...syrup, qty: 5, rate: 80 },
    ],
  };
  const invoice = books().addInvoice(anInvoice(bill), { mode: "credit", paidNow: 156 });
  expect(invoice.items[1].batch).toBe("B1");
  expect([due(), paidOnPaper()]).toEqual([1000, 156]);

  // A cheque comes in, and bounces.
  const cheque = { no: "004512", status: "pending" as const };
  books().receivePartyPayment(books().contacts[0].id, { date: "2026-07-10", amount: 600, mode: "cheque", cheque });
  expect([due(), paidOnPaper()]).toEqual([400, 756]);
  // Payment 0 is the 156 given with the bill, payment 1 the cheque. A pending cheque already
  // lowers the dues, so its bouncing must put the 600 back.
  const { group } = books().sales[0].payments![1];
  books().setChequeStatus(group!, "bounced", "2026-07-14");
  expect([due(), paidOnPaper()]).toEqual([1000, 156]);

  // A bottle comes back from the party, a soap over the counter.
  const restock = { date: "2026-07-15", restock: true };
  // The bottle is worth 448 / 5 = 89.6, which comes off the dues, so nothing is refunded. The soap
  // was paid for, so its 29.5 is.
  books().addCreditNote({ ...restock, invoiceId: invoice.id, items: [{ ...invoice.items[1], qty: 1 }] });
  const oneSoap = anItem({ productId: "soap", name: "Soap", qty: 1, rate: 29.5, gstRate: 0 });
  books().addCreditNote({ ...restock, saleId: counterSale, items: [oneSoap] });
  expect(books().creditNotes.map(({ total, refund }) => [total, refund])).toEqual([
    [29.5, 29.5],
    [89.6, 0],
  ]);
  expect(due()).toBe(910.4);
  expect(withReturns(books().invoices[0], books().sales)).toMatchObject({ paidAmount: 156, returned: 89.6 });

  // A bill made by mistake is undone; the party pays the rest.
  books().undoInvoice(books().addInvoice(anInvoice(bill), { mode: "credit" }).id);
  books().receivePartyPayment(books().contacts[0].id, { date: "2026-07-20", amount: 910.4, mode: "upi" });
  books().addExpense({ date: "2026-07-31", category: "Rent", amount: 100 });

  expect(due()).toBe(0);
  expect(shop.books.ledger(books().contacts[0]).at(-1)?.balance).toBe(0);
  // The counter sells from the 48 in the shop and the bill from the main stock: 48 - 4 + 1 = 45
  // there, 120 - 28 + 1 = 93 in total.
  expect(product("soap")).toMatchObject({ stock: 93, stockAt: { gd_shop: 45 } });
  expect(product("syrup")).toMatchObject({ stock: 16, batches: [{ no: "B1", exp: "2027-06", qty: 16 }] });
  // Revenue is without tax: 100 + 1,000 - 80 - 25 = 995. Cost is 80 + 730 - 50 - 20 = 740, and 995
  // - 740 - 100 leaves 155. The undone bill counts nowhere.
  expect(pnl(books(), (date) => date.startsWith("2026-07"))).toEqual({
    revenue: 995,
    gst: 159.9,
    cost: 740,
    expense: 100,
    stockBought: 0,
    profit: 155,
    bills: 2,
  });
});
