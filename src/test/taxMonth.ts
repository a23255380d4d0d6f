import { createBiz } from "@/store/createBiz";
import { EMPTY_BUSINESS, type Business } from "@/store/records/business";
import { EMPTY_STATE, persistedDocument, type BusinessDocument } from "@/store/records/document";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { returnRows } from "@/store/sales/returns";
import { soldBill } from "@/store/sales/soldBill";
import { aProduct } from "./builders";
import { aGstin } from "./busyShop/shop";
import { createTestPlatform } from "./testPlatform";

/** Maharashtra is state 27, Gujarat 24. */
export const PUNE_BUYER = aGstin("27", "BBBPS", 1);
export const SURAT_BUYER = aGstin("24", "CCCPS", 2);
export const PUNE_SELLER: Business = {
  ...EMPTY_BUSINESS,
  name: "Navrangi Traders",
  type: "Wholesale",
  addrLine: "14, Market Yard",
  city: "Pune",
  pin: "411037",
  gstin: aGstin("27", "AAAPN", 0),
};

export const SOAP: InvoiceItem = { productId: "soap", name: "Soap", hsn: "3401", qty: 1, rate: 100, gstRate: 18 };
export const DAL: InvoiceItem = { productId: "dal", name: "Dal", hsn: "0713", qty: 1, rate: 100, gstRate: 5 };
export const SOAP_AND_DAL = [
  aProduct({ id: "soap", name: "Soap", hsn: "3401", gstRate: 18, unit: "pcs", cost: 80, stock: 2000 }),
  aProduct({ id: "dal", name: "Dal", hsn: "0713", gstRate: 5, unit: "kg", cost: 80, stock: 100 }),
];

/**
 * A month that can be worked out by hand, booked through the store.
 *
 *                                            taxable   CGST = SGST     IGST      total
 *   INV-0001  with GSTIN, 3 boxes of soap      3,000           270
 *             and dal, 40 of charges           1,000            25               4,630
 *   INV-0002  a consumer in Gujarat         1,00,000                 18,000   1,18,000
 *   INV-0003  a consumer in town, dal            200             5                 210
 *   counter   10 soaps, 20 off                 1,000            90               1,180
 *   CN-0001   a box of INV-0001                1,000            90               1,180
 *   CN-0002   100 soaps of INV-0002           10,000                  1,800     11,800
 *   CN-0003   2 soaps of the counter sale        200            18                 236
 */
export function taxMonth(month = "2026-07"): BusinessDocument {
  const { getState, setState } = createBiz(createTestPlatform());
  setState({ business: PUNE_SELLER, products: SOAP_AND_DAL });
  const bill = (day: string, billTo: string, items: InvoiceItem[], more: Partial<Invoice> = {}) => ({
    invoiceId: getState().addInvoice(
      { date: `${month}-${day}`, billTo, items, taxType: "cgst-sgst", ...more },
      { mode: "cash" },
    ).id,
  });
  const boxes = { ...SOAP, qty: 3, unit: "box", packSize: 10, rate: 1000 };
  const registered = { billGstin: PUNE_BUYER, shipping: 40.4, roundOff: true };
  const b2b = bill("03", "Sri & Sons", [boxes, { ...DAL, qty: 10.5, discount: 50 }], registered);
  const large = bill("05", "Meena Shah", [{ ...SOAP, qty: 1000 }], { taxType: "igst", placeOfSupply: "24" });
  bill("06", "Ravi", [{ ...DAL, qty: 2 }]);
  const lines = [{ productId: "soap", name: "Soap", qty: 10, price: 120, cost: 80 }];
  const sale = { date: `${month}-10`, time: "11:30", customer: "", lines, amount: 1180, cost: 800, mode: "cash" };
  const counter = { saleId: getState().addSale(sale) };

  const takeBack = (ids: { invoiceId?: string; saleId?: string }, qty: number) => {
    const [{ line }] = returnRows(soldBill(getState(), ids)!);
    getState().addCreditNote({ ...ids, date: `${month}-20`, items: [{ ...line, qty }], restock: true });
  };
  takeBack(b2b, 1);
  takeBack(large, 100);
  takeBack(counter, 2);
  return { ...EMPTY_STATE, ...persistedDocument(getState()) };
}
