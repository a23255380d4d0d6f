import { beforeEach, describe, expect, it } from "vitest";
import { createBiz, type BizStore } from "../createBiz";
import { aPayment, aProduct, aSale, anInvoice, anItem } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { saleBalance } from "../parties/dues";
import type { CreditNote } from "../records/sales";

let shop: BizStore;
const books = () => shop.getState();
const stockOf = (id: string) => books().products.find((product) => product.id === id)?.stock;

const soap = aProduct({ id: "soap", name: "Soap", stock: 10, gstRate: 18 });
const flour = aProduct({ id: "flour", name: "Flour", stock: 10, gstRate: 5 });
const syrup = aProduct({
  id: "syrup",
  name: "Syrup",
  stock: 6,
  batchTrack: true,
  batches: [
    { no: "B1", exp: "2027-01", qty: 2 },
    { no: "B2", exp: "2027-05", qty: 4 },
  ],
});
const line = (productId: string, qty: number, price: number) => ({ productId, name: productId, qty, price });

beforeEach(() => {
  shop = createBiz(createTestPlatform());
  shop.setState({ products: [soap, flour, syrup], godowns: [{ id: "gd_shop", name: "Shop" }] });
});

describe("a sale at the counter", () => {
  it("works out the GST inside its total, unless the business has none", () => {
    const sale = aSale({ amount: 210, lines: [line("flour", 2, 50), line("soap", 1, 118)] });
    books().addSale(sale);
    expect(books().sales[0]).toMatchObject({ tax: 21.93, lines: [{ gst: 5 }, { gst: 18 }] });

    shop.setState({ business: { ...books().business, gstStatus: "composition" } });
    books().addSale(sale);
    expect(books().sales[0].tax).toBeUndefined();
  });

  it("draws from the counter's godown unless it names the main stock", () => {
    shop.setState({ business: { ...books().business, counterGodownId: "gd_shop" } });
    shop.setState({ products: [{ ...soap, stockAt: { gd_shop: 6 } }] });
    books().addSale(aSale({ lines: [line("soap", 2, 50)] }));
    books().addSale(aSale({ lines: [line("soap", 1, 50)], godownId: "" }));
    expect(books().products[0]).toMatchObject({ stock: 7, stockAt: { gd_shop: 4 } });
  });

  it("notes on each line the batches that it took, and gives them back when deleted", () => {
    const id = books().addSale(aSale({ lines: [line("syrup", 1, 90), line("syrup", 3, 90)] }));
    expect(books().sales[0].lines?.map((sold) => sold.taken)).toEqual([
      [{ no: "B1", qty: 1 }],
      [
        { no: "B1", qty: 1 },
        { no: "B2", qty: 2 },
      ],
    ]);
    books().deleteSale(id);
    expect(stockOf("syrup")).toBe(6);
    expect(books().products[2].batches?.toSorted((a, b) => a.no.localeCompare(b.no))).toEqual(syrup.batches);
    expect(books().auditLogs.map((entry) => entry.action)).toEqual([
      "sale.delete",
      "crm.contacts_create",
      "sale.create",
    ]);
  });

  it("uses up what a restaurant cooks with, until the sale is deleted, whatever its recipes say by then", () => {
    shop.setState({
      business: { ...books().business, workshop: "restaurant" },
      ingredients: [{ id: "ing_milk", name: "Milk", unit: "l", stock: 1 }],
      recipes: { soap: [{ ingredientId: "ing_milk", qty: 0.15 }] },
    });
    const id = books().addSale(aSale({ lines: [line("soap", 2, 50), line("soap", 1, 50)] }));
    expect(books().ingredients[0].stock).toBe(0.55);
    books().setRecipe("soap", [{ ingredientId: "ing_milk", qty: 0.2 }]);
    books().deleteSale(id);
    expect(books().ingredients[0].stock).toBe(1);
  });
});

it("puts back only what a return has not put back already", () => {
  const id = books().addSale(aSale({ lines: [line("soap", 5, 100)] }));
  const note: CreditNote = {
    id: "cn_1",
    no: "CN-0001",
    date: "2026-07-18",
    saleId: id,
    customer: "Sri Traders",
    taxType: "cgst-sgst",
    items: [{ productId: "soap", name: "Soap", qty: 2, rate: 100, gstRate: 0 }],
    total: 200,
    cost: 0,
    restock: true,
  };
  books().adjustStock("soap", 2, "return");
  shop.setState({ creditNotes: [note] });
  books().deleteSale(id);
  expect(stockOf("soap")).toBe(10);
});

describe("a delete moves back just what was moved", () => {
  const back = (saleId: string, qty: number) =>
    books().addCreditNote({ date: "2026-07-18", saleId, restock: true, items: [anItem({ productId: "soap", qty })] });

  it("when a bill has half a piece", () => {
    const id = books().addSale(aSale({ lines: [line("soap", 2.5, 100)] }));
    expect(stockOf("soap")).toBe(8);
    books().deleteSale(id);
    expect(stockOf("soap")).toBe(10);
  });

  it("when the item is weighed since", () => {
    const saleId = books().addSale(aSale({ lines: [line("soap", 2.5, 100)] }));
    const { saleId: invoiced = "" } = books().addInvoice(
      anInvoice({ items: [anItem({ productId: "soap", qty: 0.4 })] }),
      { mode: "cash" },
    );
    expect(stockOf("soap")).toBe(8);
    books().updateProduct("soap", { unit: "kg" });
    back(saleId, 2.5);
    expect(stockOf("soap")).toBe(10);
    for (const id of [saleId, invoiced]) books().deleteSale(id);
    expect(stockOf("soap")).toBe(10);
  });

  it("when it is counted in kg since, and no more in g", () => {
    const stock = { stock: 5000, stockAt: { gd_1: 2000 }, batches: [{ no: "B1", qty: 5000 }] };
    shop.setState({ products: [aProduct({ id: "soap", unit: "g", batchTrack: true, ...stock })] });
    const id = books().addSale({ ...aSale({ lines: [line("soap", 500, 1)] }), id: undefined });
    books().updateProduct("soap", { unit: "kg", unitPrecision: 3, stock: 4.5 });
    back(id, 100);
    expect(stockOf("soap")).toBe(4.6);
    books().deleteSale(id);
    expect(books().products[0]).toMatchObject({ stock: 5, stockAt: { gd_1: 2 }, batches: [{ no: "B1", qty: 5 }] });
    expect(books().products[0].stockLog?.map(({ delta }) => delta)).toEqual([-500, 0.1, 0.4]);
  });

  it("when half pieces come back one by one", () => {
    const id = books().addSale(aSale({ lines: [line("soap", 2.5, 100)] }));
    const [first] = [1.5, 0.5, 0.5].map((qty) => back(id, qty));
    expect(stockOf("soap")).toBe(10);
    books().deleteCreditNote(first);
    expect(stockOf("soap")).toBe(9);
    books().deleteSale(id);
    expect(stockOf("soap")).toBe(10);
  });

  it("when the godown held less than was billed from it", () => {
    shop.setState({ products: [{ ...soap, stockAt: { gd_shop: 3 } }] });
    books().deleteSale(books().addSale(aSale({ lines: [line("soap", 8, 50)], godownId: "gd_shop" })));
    expect(books().products[0]).toMatchObject({ stock: 10, stockAt: { gd_shop: 3 } });
  });

  it("when the main stock was below nothing before", () => {
    shop.setState({ products: [{ ...soap, stock: -25, stockAt: { gd_shop: 8 } }] });
    books().deleteSale(books().addSale(aSale({ lines: [line("soap", 8, 50)], godownId: "gd_shop" })));
    expect(books().products[0]).toMatchObject({ stock: -25, stockAt: { gd_shop: 8 } });
  });

  it("when more was billed than there was", () => {
    shop.setState({ products: [{ ...syrup, stockAt: { gd_shop: 6 } }] });
    const lines = [line("syrup", 5, 90), line("syrup", 4, 90)];
    books().deleteSale(books().addSale(aSale({ lines, godownId: "gd_shop" })));
    expect(books().products[0]).toMatchObject({ stock: 6, stockAt: { gd_shop: 6 }, batches: syrup.batches });
  });
});

describe("payments on a credit sale", () => {
  const invoiced = (fields: object) => {
    const sale = aSale({ mode: "credit", amount: 1180, invoiceId: "inv_1", ...fields });
    shop.setState({ sales: [sale], invoices: [anInvoice({ id: "inv_1", saleId: sale.id, paidAmount: 0 })] });
    return sale.id;
  };
  const paidOnPaper = () => books().invoices[0].paidAmount;

  it("close the sale with the last rupee, and open it again when one is removed", () => {
    const id = invoiced({});
    books().addSalePayment(id, aPayment({ amount: 180 }));
    expect(books().sales[0].collected).toBeUndefined();
    books().addSalePayment(id, aPayment({ amount: 1000, mode: "upi", date: "2026-07-20" }));
    expect(books().sales[0]).toMatchObject({ collected: true, collectedMode: "upi", collectedDate: "2026-07-20" });
    expect(paidOnPaper()).toBe(1180);

    books().removeSalePayment(id, books().sales[0].payments![1].id);
    expect(books().sales[0].collected).toBe(false);
    expect(books().sales[0]).not.toHaveProperty("collectedMode");
    expect(paidOnPaper()).toBe(180);
  });

  it("take nothing off the invoice when a bounced cheque is removed", () => {
    const bounced = aPayment({ id: "pay_1", amount: 700, mode: "cheque", cheque: { no: "12", status: "bounced" } });
    const id = invoiced({ payments: [bounced, aPayment({ amount: 300 })] });
    shop.setState({ invoices: [{ ...books().invoices[0], paidAmount: 300 }] });
    books().removeSalePayment(id, "pay_1");
    expect(paidOnPaper()).toBe(300);
  });

  it("leave what was collected by hand when one of them is removed", () => {
    const id = invoiced({});
    books().addSalePayment(id, aPayment({ amount: 180 }));
    books().updateSale(id, { collected: true, collectedMode: "Cash", collectedDate: "2026-07-20" });
    expect(paidOnPaper()).toBe(1180);
    books().removeSalePayment(id, books().sales[0].payments![0].id);
    expect(saleBalance(books().sales[0])).toBe(180);
    expect(paidOnPaper()).toBe(1000);
  });
});
