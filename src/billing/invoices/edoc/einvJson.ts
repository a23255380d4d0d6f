import { cleanGstin } from "@/base/gstin";
import { gstinState, invoiceTotals, type LineTotals } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { invoiceGstin, stateCode, supplyState } from "@/compliance/shared/buyer";
import { hsnOf, isService, uqc } from "@/compliance/shared/goodsCodes";
import { firstFilled, isSentElsewhere, kmOf, portalDate, vehicleOf, type TransportDetails } from "./transport";

/** The portal refuses double quotes and backslashes in every text. */
const portalText = (max: number, ...texts: (string | undefined)[]) =>
  firstFilled(texts, max).replaceAll('"', "'").replaceAll("\\", "/");

/** It refuses a name of under three letters too, so one that is not required is left out then. */
const optional = <Key extends string>(key: Key, name: string) =>
  (name.length >= 3 ? { [key]: name } : {}) as Partial<Record<Key, string>>;

/** The upload file for the e-invoice portal, for an invoice in which `checkEDoc` found no error. */
export function einvJson(invoice: Invoice, business: Business, transport: TransportDetails) {
  const totals = invoiceTotals(invoice);
  const isElsewhere = isSentElsewhere(invoice);
  const { buyerPin, buyerPlace, toPin, toPlace, toState } = transport;
  const [pin, place] = isElsewhere ? [buyerPin, buyerPlace] : [toPin, toPlace];
  const LglNm = portalText(100, invoice.billTo);
  const document = {
    Version: "1.1",
    TranDtls: { TaxSch: "GST", SupTyp: "B2B", RegRev: invoice.reverseCharge ? "Y" : "N", IgstOnIntra: "N" },
    DocDtls: { Typ: "INV", No: invoice.no, Dt: portalDate(invoice.date) },
    SellerDtls: {
      Gstin: cleanGstin(business.gstin),
      LglNm: portalText(100, business.legalName, business.name),
      ...optional("TrdNm", portalText(100, business.name)),
      Addr1: portalText(100, business.addrLine, business.address),
      Loc: portalText(50, transport.fromPlace),
      Pin: Number(transport.fromPin),
      Stcd: gstinState(business.gstin),
    },
    BuyerDtls: {
      Gstin: invoiceGstin(invoice),
      LglNm,
      Pos: stateCode(supplyState(invoice)),
      Addr1: portalText(100, invoice.billAddress, isElsewhere ? "" : invoice.shipTo, place),
      Loc: portalText(50, place),
      Pin: Number(pin),
      Stcd: stateCode(gstinState(invoice.billGstin) || supplyState(invoice)),
    },
    ...(isElsewhere && {
      ShipDtls: {
        LglNm,
        Addr1: portalText(100, invoice.shipTo, toPlace),
        Loc: portalText(50, toPlace),
        Pin: Number(toPin),
        Stcd: toState,
      },
    }),
    ItemList: invoice.items.map((item, place) => einvItem(item, totals.lines[place], place)),
    ValDtls: {
      AssVal: totals.taxable,
      CgstVal: totals.cgst,
      SgstVal: totals.sgst,
      IgstVal: totals.igst,
      CesVal: totals.cess,
      OthChrg: totals.charges,
      RndOffAmt: totals.roundOff,
      TotInvVal: totals.grandTotal,
    },
    ...(vehicleOf(transport) ? { EwbDtls: journeyOf(transport) } : {}),
  };
  return [document];
}

/** The portal takes no finer figures. */
const toThousandths = (figure: number) => Number(figure.toFixed(3));

const einvItem = (item: InvoiceItem, line: LineTotals, place: number) => ({
  SlNo: String(place + 1),
  ...optional("PrdDesc", portalText(300, item.name)),
  IsServc: isService(hsnOf(item)) ? "Y" : "N",
  HsnCd: hsnOf(item),
  Qty: toThousandths(item.qty),
  Unit: uqc(item.unit),
  UnitPrice: toThousandths(item.rate),
  TotAmt: line.gross,
  Discount: line.discount,
  AssAmt: line.taxable,
  GstRt: item.gstRate,
  IgstAmt: line.igst,
  CgstAmt: line.cgst,
  SgstAmt: line.sgst,
  CesRt: item.cessRate ?? 0,
  CesAmt: line.cess,
  TotItemVal: line.total,
});

/** With it the portal makes the e-way bill in the same step. */
function journeyOf(transport: TransportDetails) {
  const id = cleanGstin(transport.transporterId);
  return {
    ...(id ? { TransId: id } : {}),
    ...optional("TransName", portalText(100, transport.transporterName)),
    Distance: kmOf(transport),
    TransMode: "1",
    VehNo: vehicleOf(transport),
    VehType: "R",
  };
}
