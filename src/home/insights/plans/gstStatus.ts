import { addMonths, monthISO } from "@/base/dates";
import { indexById, sumOf } from "@/base/lists";
import { gstr1Json } from "@/compliance/shared/gstr1";
import { purchaseTax } from "@/compliance/shared/purchaseTax";
import { invoiceTax, pnl } from "@/store/gst/profit";
import type { BusinessDocument } from "@/store/records/document";
import { whole } from "../figures";
import { noPhones } from "../noPhones";
import { gstDue } from "./gstDue";

const LISTED = 10;
/** What was typed as a buyer's GSTIN may have any shape; the file writer has taken its blanks out. */
const QUOTED_GSTIN = /buyer GSTIN \S+ is not valid/g;

/** Where the business stands with GST: due dates, tax and input tax of two months, and what would fail. */
export function gstStatus(state: BusinessDocument, now = new Date()) {
  if (!state.business.gstin)
    return { gstRegistered: false, note: "No GSTIN in Settings > Business, so no GST returns are tracked." };
  const thisMonth = monthISO(now);
  const lastMonth = addMonths(thisMonth, -1);
  return {
    gstRegistered: true,
    dueDates: gstDue(now),
    dueDatesNote:
      "Next due date per return, monthly filer dates. The app cannot see whether a return was filed: if last month's was not filed by its date, it is late. Quarterly (QRMP) filers have different dates; confirm with the CA.",
    lastMonth: taxOf(state, lastMonth),
    thisMonthSoFar: taxOf(state, thisMonth),
    gstr1WarningsLastMonth: warningsOf(state, lastMonth),
    suppliersWithoutGstin: unregisteredSuppliers(state, [thisMonth, lastMonth]),
    itcNote: "ITC counts only if the supplier filed: match purchases in Purchases > GSTR-2B.",
  };
}

function taxOf(state: BusinessDocument, period: string) {
  const within = (date: string) => date.startsWith(period);
  const invoices = state.invoices.filter(({ date }) => within(date));
  const bills = state.purchaseBills.filter(({ date }) => within(date));
  const inputTax = sumOf(bills, ({ items }) => {
    const { cgst, sgst, igst, cess } = purchaseTax(items, "cgst-sgst");
    return cgst + sgst + igst + cess;
  });
  return {
    period,
    gstOnSales: whole(sumOf(invoices, invoiceTax) || pnl({ ...state, expenses: [] }, within).gst),
    itcFromPurchases: whole(inputTax),
  };
}

function warningsOf(state: BusinessDocument, month: string): string[] {
  try {
    const { warnings } = gstr1Json(state.invoices, state.creditNotes, state.business, month, state);
    return warnings
      .slice(0, LISTED)
      .map((warning) => noPhones(warning.replace(QUOTED_GSTIN, "buyer GSTIN [GSTIN] is not valid")));
  } catch {
    return ["Could not check last month's GSTR-1 here; open Reports > GST."];
  }
}

function unregisteredSuppliers({ suppliers, purchaseBills }: BusinessDocument, months: string[]): string[] {
  const known = indexById(suppliers);
  const names = purchaseBills
    .filter(({ date }) => months.includes(date.slice(0, 7)))
    .map(({ supplierId }) => known.get(supplierId ?? ""))
    .filter((supplier) => !supplier?.gstin)
    .map((supplier) => supplier?.name ?? "?");
  return [...new Set(names)].slice(0, LISTED);
}
