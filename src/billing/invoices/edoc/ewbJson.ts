import { cleanGstin } from "@/base/gstin";
import { round2 } from "@/base/money";
import { gstinState, invoiceTotals } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { invoiceGstin, supplyState } from "@/compliance/shared/buyer";
import { hsnOf, uqc } from "@/compliance/shared/goodsCodes";
import { cleanText, firstFilled, kmOf, portalDate, vehicleOf, type TransportDetails } from "./transport";

/**
 * The bulk upload file for the e-way bill portal, for an invoice in which `checkEDoc` found no error. Five of its names
 * differ from those of the portal's API, such as `transType` and `OthValue`.
 */
export function ewbJson(invoice: Invoice, business: Business, transport: TransportDetails) {
  const totals = invoiceTotals(invoice);
  const gstin = cleanGstin(business.gstin);
  const [ownStateCode, buyerStateCode] = [Number(gstinState(gstin)), Number(supplyState(invoice))];
  const vehicleNo = vehicleOf(transport);
  const values = totals.lines.map((line) => line.taxable);
  const bill = {
    userGstin: gstin,
    supplyType: "O",
    subSupplyType: 1,
    subSupplyDesc: "",
    docType: "INV",
    docNo: invoice.no,
    docDate: portalDate(invoice.date),
    fromGstin: gstin,
    fromTrdName: firstFilled([business.legalName, business.name], 100),
    fromAddr1: firstFilled([business.addrLine, business.address], 120),
    fromAddr2: "",
    fromPlace: cleanText(transport.fromPlace, 50),
    fromPincode: Number(transport.fromPin),
    actualFromStateCode: ownStateCode,
    fromStateCode: ownStateCode,
    toGstin: invoiceGstin(invoice) || "URP",
    toTrdName: cleanText(invoice.billTo, 100),
    toAddr1: firstFilled([invoice.shipTo, invoice.billAddress], 120),
    toAddr2: "",
    toPlace: cleanText(transport.toPlace, 50),
    toPincode: Number(transport.toPin),
    actualToStateCode: buyerStateCode,
    toStateCode: buyerStateCode,
    transType: 1,
    totalValue: totals.taxable,
    cgstValue: totals.cgst,
    sgstValue: totals.sgst,
    igstValue: totals.igst,
    cessValue: totals.cess,
    TotNonAdvolVal: 0,
    OthValue: round2(totals.charges + totals.roundOff),
    totInvValue: totals.grandTotal,
    transMode: vehicleNo ? 1 : "",
    transDistance: kmOf(transport),
    transporterName: cleanText(transport.transporterName, 100),
    transporterId: cleanGstin(transport.transporterId),
    transDocNo: "",
    transDocDate: "",
    vehicleNo,
    vehicleType: vehicleNo ? "R" : "",
    mainHsnCode: hsnNumber(invoice.items[values.indexOf(Math.max(...values))]),
    itemList: invoice.items.map((item, place) => ewbItem(item, place, values[place], invoice.taxType === "igst")),
  };
  return { version: "1.0.0621", billLists: [bill] };
}

const hsnNumber = (item: Partial<InvoiceItem> = {}) => Number(hsnOf(item)) || 0;

const ewbItem = (item: InvoiceItem, place: number, taxableAmount: number, isIgst: boolean) => ({
  itemNo: place + 1,
  productName: cleanText(item.name, 100),
  productDesc: firstFilled([item.desc, item.name], 100),
  hsnCode: hsnNumber(item),
  quantity: item.qty,
  qtyUnit: uqc(item.unit),
  taxableAmount,
  sgstRate: isIgst ? 0 : item.gstRate / 2,
  cgstRate: isIgst ? 0 : item.gstRate / 2,
  igstRate: isIgst ? item.gstRate : 0,
  cessRate: item.cessRate ?? 0,
  cessNonAdvol: 0,
});
