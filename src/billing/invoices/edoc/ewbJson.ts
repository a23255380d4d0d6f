import { cleanGstin } from "@/base/gstin";
import { round2 } from "@/base/money";
import { gstinState, invoiceTotals } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { invoiceGstin, isFiled, supplyState } from "@/compliance/shared/buyer";
import { hsnOf, isService, uqc } from "@/compliance/shared/goodsCodes";
import {
  cleanText,
  firstFilled,
  isSentElsewhere,
  kmOf,
  portalDate,
  vehicleOf,
  type TransportDetails,
} from "./transport";

/** The portal's own tool lets only these signs stand in names and addresses. */
const portalText = (max: number, ...texts: (string | undefined)[]) =>
  cleanText(
    firstFilled(texts, Infinity)
      .replace(/['’]/g, "")
      .replace(/[^\p{L}\p{M}\p{N} @#\-/,&.]/gu, " "),
    max,
  );

/**
 * The bulk upload file for the e-way bill portal, for an invoice in which `checkEDoc` found no error. Five of its names
 * differ from those of the portal's API, such as `transType` and `OthValue`.
 */
export function ewbJson(invoice: Invoice, business: Business, transport: TransportDetails) {
  const totals = invoiceTotals(invoice);
  const gstin = cleanGstin(business.gstin);
  const ownStateCode = Number(gstinState(gstin));
  const buyerStateCode = Number(gstinState(invoice.billGstin) || supplyState(invoice));
  const isElsewhere = isSentElsewhere(invoice);
  const vehicleNo = vehicleOf(transport);
  const values = totals.lines.map((line) => line.taxable);
  // The journey is of the goods, though a service may cost more.
  const goods = values.map((value, place) => (isService(hsnOf(invoice.items[place])) ? -1 : value));
  const bill = {
    userGstin: gstin,
    supplyType: "O",
    subSupplyType: 1,
    subSupplyDesc: "",
    docType: isFiled(invoice) ? "INV" : "BIL",
    docNo: invoice.no,
    docDate: portalDate(invoice.date),
    fromGstin: gstin,
    fromTrdName: portalText(100, business.legalName, business.name),
    fromAddr1: portalText(120, business.addrLine, business.address),
    fromAddr2: "",
    fromPlace: portalText(50, transport.fromPlace),
    fromPincode: Number(transport.fromPin),
    actualFromStateCode: ownStateCode,
    fromStateCode: ownStateCode,
    toGstin: invoiceGstin(invoice) || "URP",
    toTrdName: portalText(100, invoice.billTo),
    toAddr1: portalText(120, invoice.shipTo, isElsewhere ? transport.toPlace : invoice.billAddress),
    toAddr2: "",
    toPlace: portalText(50, transport.toPlace),
    toPincode: Number(transport.toPin),
    actualToStateCode: isElsewhere ? Number(transport.toState) : buyerStateCode,
    toStateCode: buyerStateCode,
    transType: isElsewhere ? 2 : 1,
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
    transporterName: portalText(100, transport.transporterName),
    transporterId: cleanGstin(transport.transporterId),
    transDocNo: "",
    transDocDate: "",
    vehicleNo,
    vehicleType: vehicleNo ? "R" : "",
    mainHsnCode: hsnNumber(invoice.items[goods.indexOf(Math.max(...goods))]),
    itemList: invoice.items.map((item, place) => ewbItem(item, place, values[place], invoice.taxType === "igst")),
  };
  return { version: "1.0.0621", billLists: [bill] };
}

const hsnNumber = (item: Partial<InvoiceItem> = {}) => Number(hsnOf(item)) || 0;

const ewbItem = (item: InvoiceItem, place: number, taxableAmount: number, isIgst: boolean) => ({
  itemNo: place + 1,
  productName: portalText(100, item.name),
  productDesc: portalText(100, item.desc, item.name),
  hsnCode: hsnNumber(item),
  quantity: round2(item.qty),
  qtyUnit: uqc(item.unit),
  taxableAmount,
  sgstRate: isIgst ? 0 : item.gstRate / 2,
  cgstRate: isIgst ? 0 : item.gstRate / 2,
  igstRate: isIgst ? item.gstRate : 0,
  cessRate: item.cessRate ?? 0,
  cessNonAdvol: 0,
});
