import { expect, it } from "vitest";
import { anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";
import { indexInvoices } from "../gst/profit";
import { lineNets } from "./lineNets";

it("takes GST and the discount of its bill off a line, also once only the invoice is deleted", () => {
  const biz = createBiz(createTestPlatform());
  biz.setState({ cloudOff: true, products: [aProduct({ id: "soap", gstRate: 18 })] });
  const { addInvoice, addSale, deleteInvoice, updateSale } = biz.getState();
  const nets = () => biz.getState().sales.map((sale) => lineNets(sale, indexInvoices(biz.getState().invoices)));
  const soap = { productId: "soap", name: "Soap", qty: 10 };
  const lessTwoHundred = anItem({ ...soap, rate: 100, gstRate: 18, discount: 200 });

  const { id } = addInvoice(anInvoice({ items: [lessTwoHundred, anItem({ rate: 50 })] }), { mode: "cash" });
  expect(nets()).toEqual([[800, 50]]);
  deleteInvoice(id);
  expect(nets()).toEqual([[800, 50]]);

  // What was paid at the counter stays, whatever its invoice says later.
  const saleId = addSale(aSale({ amount: 1180, lines: [{ ...soap, price: 118 }] }));
  updateSale(saleId, { invoiceId: addInvoice(anInvoice({ saleId, items: [lessTwoHundred] })).id });
  expect(nets()).toEqual([[1000], [800, 50]]);
});
