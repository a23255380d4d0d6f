import { daysBetween, todayISO } from "@/base/dates";
import { cleanGstin } from "@/base/gstin";
import { invoiceGstin, isFiled, supplyState } from "@/compliance/shared/buyer";
import { hasValidHsn, hsnOf, isNotifiedRate, isService } from "@/compliance/shared/goodsCodes";
import { isPinOf } from "@/compliance/shared/pincodes";
import { gstinChecksum, gstinState, invoiceTotals } from "@/store/gst/gst";
import { stateName } from "@/store/gst/states";
import type { Business } from "@/store/records/business";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { cleanText, firstFilled, isSentElsewhere, vehicleOf, type EDocMode, type TransportDetails } from "./transport";

export interface EDocCheck {
  /** While there is one, no file is made. */
  errors: string[];
  warnings: string[];
}

/** All that a file is made of, and the day on which it is. */
interface Papers {
  invoice: Invoice;
  business: Business;
  transport: TransportDetails;
  mode: EDocMode;
  today: string;
}

/** What is wrong, in plain words; nothing where all is well. */
type Fault = string | false | undefined;

const PINCODE = /^[1-9]\d{5}$/;
const INVOICE_NO = /^[A-Za-z1-9][A-Za-z0-9/-]{0,15}$/;
/** Plates of the states, of the army, temporary ones, and those of Bhutan and Nepal. */
const vehicleNoPattern =
  /^([A-Z]{2}\d{2}[A-Z]{0,3}\d{4}|[A-Z]{2}\d{3}[A-Z]\d{4}|[A-Z]{3}\d{4}|DF[A-Z\d]{6}|(TM|BP|NP)[A-Z\d]{5,13})$/;
const NEEDS_EWB_ABOVE = 50_000;
const MOST_LINES = { einv: 1000, ewb: 250 };
const EWB_DAYS = 180;
/** Only large sellers have to keep to it, and the app does not know the turnover. */
const EINV_DAYS = 30;

/** What the portal would refuse in the file of an invoice, by its own published lists, and what is only worth knowing. */
export function checkEDoc(
  invoice: Invoice,
  business: Business,
  transport: TransportDetails,
  mode: EDocMode,
  today = todayISO(),
): EDocCheck {
  const papers = { invoice, business, transport, mode, today };
  const isMoved = mode === "ewb" || vehicleOf(transport) !== "";
  return {
    errors: named([
      ...partyFaults(papers),
      ...paperFaults(papers),
      ...invoice.items.flatMap((item, at) =>
        named(lineFaults(item, mode)).map((fault) => `Line ${at + 1} (${item.name}): ${fault}`),
      ),
      ...(isMoved ? journeyFaults(papers) : []),
    ]),
    warnings: named(mode === "ewb" ? journeyHints(papers) : [isLate(papers, EINV_DAYS) && LATE]),
  };
}

const LATE =
  "Bill is 30 days old or more: with a yearly turnover of ₹10 crore or more, the portal does not take it any longer.";

const named = (faults: Fault[]) => faults.filter((fault): fault is string => Boolean(fault));

/** What is wrong with each typed pincode and town. */
export function placeFaults({ invoice, business, transport, mode }: Omit<Papers, "today">) {
  const { fromPin, fromPlace, toPin, toPlace, toState, buyerPin, buyerPlace } = transport;
  const isElsewhere = isSentElsewhere(invoice);
  const pin = (whose: string, typed: string, state: string): Fault =>
    PINCODE.test(typed)
      ? !isPinOf(typed, state) && `${whose} pincode ${typed} is not in ${stateName(state)}. Correct it below.`
      : `${whose} pincode is missing. Type it below.`;
  const town = (whose: string, typed: string): Fault =>
    cleanText(typed, 50).length < 3 && `${whose} town / city is missing. Type it below.`;

  const target = isElsewhere ? "Delivery" : "Buyer";
  const asksBuyer = isElsewhere && mode === "einv";
  return {
    fromPin: pin("Your", fromPin, gstinState(business.gstin)),
    fromPlace: town("Your", fromPlace),
    toPin: pin(target, toPin, isElsewhere ? toState : supplyState(invoice)),
    toPlace: town(target, toPlace),
    buyerPin: asksBuyer && pin("Buyer", buyerPin, gstinState(invoice.billGstin)),
    buyerPlace: asksBuyer && town("Buyer", buyerPlace),
  };
}

function partyFaults(papers: Papers): Fault[] {
  const { invoice, business, mode } = papers;
  const isEInvoice = mode === "einv";
  const places = placeFaults(papers);
  const street = firstFilled([business.addrLine, business.address], 100);
  const gstin = invoiceGstin(invoice);
  return [
    !gstinChecksum(business.gstin) && "Your GSTIN is missing or wrong. Fix it in Settings > Business.",
    places.fromPin,
    (street.length < 3 || street.toLowerCase() === "india") &&
      "Your shop address (street) is missing. Add it in Settings > Business.",
    taxFault(papers),
    places.fromPlace,
    isEInvoice && !gstin && "E-invoice is only for B2B: the buyer needs a GSTIN.",
    isEInvoice && !isFiled(invoice) && "E-invoice is only for bills with GST.",
    isEInvoice &&
      firstFilled([business.legalName, business.name], 100).length < 3 &&
      "Your legal name needs 3 letters or more. Fix it in Settings > Business.",
    isEInvoice &&
      cleanText(invoice.billTo, 100).length < 3 &&
      "Buyer name needs 3 letters or more. Bill again with the full name.",
    gstin !== "" && !gstinChecksum(gstin) && `Buyer GSTIN ${gstin} is not valid. Check it on the invoice.`,
    gstin !== "" && gstin === cleanGstin(business.gstin) && "Buyer GSTIN is your own. Bill again with the buyer's.",
    !gstin && !invoice.placeOfSupply && "Buyer state is missing. Add a GSTIN or the state on the invoice.",
    places.buyerPin,
    places.buyerPlace,
    places.toPin,
    places.toPlace,
  ];
}

/** The e-invoice portal splits the tax by the place of supply, the e-way bill portal by the state of the buyer's GSTIN. */
function taxFault({ invoice, business, mode }: Papers): Fault {
  const supply = supplyState(invoice);
  const [own, theirs] = [gstinState(business.gstin), (mode === "ewb" && gstinState(invoice.billGstin)) || supply];
  if (!own || !theirs) return false;
  if (!isFiled(invoice)) return own !== theirs && "A composition dealer cannot sell to another state.";
  const isIgst = invoice.taxType === "igst";
  if (isIgst === (own !== theirs)) return false;
  if (theirs !== supply)
    return `Billed to ${stateName(theirs)}: the e-way bill portal wants ${isIgst ? "CGST+SGST" : "IGST"}, wherever the goods go. Return it with a credit note and bill again with that state as Place of supply.`;
  return isIgst
    ? "Buyer is in your state but this bill charges IGST. The portal will reject it: return it with a credit note and bill again with CGST+SGST."
    : "Buyer is in another state but this bill charges CGST+SGST. The portal will reject it: return it with a credit note and bill again with IGST.";
}

const isLate = ({ invoice, today }: Papers, days: number) => daysBetween(invoice.date, today) >= days;

function paperFaults(papers: Papers): Fault[] {
  const { invoice, mode, today } = papers;
  const { no, items, irn, ewbNo } = invoice;
  const isEInvoice = mode === "einv";
  return [
    isEInvoice && irn && "This bill has its IRN. The portal gives no second one; if it is wrong, clear it below.",
    !isEInvoice &&
      ewbNo &&
      "This bill has its e-way bill. The portal makes no second one; if it is wrong, clear it below.",
    !isEInvoice && !ewbNo && irn && "This bill has an IRN: its e-way bill is made from that, on the e-invoice portal.",
    !INVOICE_NO.test(no) && `Invoice no "${no}" must be 1-16 letters, digits, / or -, not starting with 0.`,
    invoice.date > today && "The bill's date lies ahead. The portal takes it from that day on.",
    !isEInvoice && isLate(papers, EWB_DAYS + 1) && `Bill is older than ${EWB_DAYS} days: too old for an e-way bill.`,
    items.length === 0 && "The bill has no items.",
    items.length > MOST_LINES[mode] &&
      `The portal takes ${MOST_LINES[mode]} lines at most. Make two bills of this one.`,
  ];
}

function lineFaults(item: InvoiceItem, mode: EDocMode): Fault[] {
  const hsn = hsnOf(item);
  const isEInvoice = mode === "einv";
  const wanted = /^0+$/.test(hsn) ? "cannot be all zeros" : `must be ${isEInvoice ? "" : "4, "}6 or 8 digits`;
  return [
    (!hasValidHsn(item) || (isEInvoice && hsn.length < 6)) &&
      `HSN code ${wanted}. ${item.productId ? "Correct it on the item in Inventory." : "Bill again with it."}`,
    !isNotifiedRate(item.gstRate) && `there is no GST rate of ${item.gstRate}%. Bill again with the right one.`,
  ];
}

function journeyFaults({ invoice, transport, mode }: Papers): Fault[] {
  const { distance, vehicleNo, transporterId, fromPin, toPin } = transport;
  const vehicle = vehicleOf(transport);
  const isSamePin = fromPin === toPin && PINCODE.test(toPin);
  return [
    invoice.items.length > 0 &&
      invoice.items.every((item) => isService(hsnOf(item))) &&
      "An e-way bill is for goods, and this bill has only services.",
    !(distance >= 0 && distance <= 4000)
      ? "Distance must be 0 to 4000 km (0 = portal works it out)."
      : isSamePin &&
        !(distance >= 1 && distance <= 100) &&
        "Both pincodes are the same: type the distance, 1 to 100 km.",
    vehicle !== "" && !vehicleNoPattern.test(vehicle) && `Vehicle no ${vehicleNo} looks wrong. Format: MH12AB1234.`,
    transporterId.trim() !== ""
      ? !gstinChecksum(transporterId) && "Transporter ID must be a valid 15-character GSTIN / TRANSIN."
      : mode === "ewb" && !vehicle && "Type the vehicle no, or the ID of the transporter who will add it.",
  ];
}

function journeyHints({ invoice, transport }: Papers): Fault[] {
  const names = invoice.items.filter((item) => hsnOf(item).startsWith("0")).map((item) => item.name);
  return [
    names.length > 0 &&
      `HSN starting with 0 (${names.join(", ")}) goes as a number without the 0. If the portal rejects it, use the e-invoice tab with the vehicle no instead.`,
    !vehicleOf(transport) &&
      transport.transporterId.trim() !== "" &&
      "No vehicle no: the e-way bill is made with Part A only. Add the vehicle on the portal before the goods move.",
    invoiceTotals(invoice).grandTotal <= NEEDS_EWB_ABOVE &&
      "Bill is ₹50,000 or less: an e-way bill is usually not needed (some states differ).",
  ];
}
