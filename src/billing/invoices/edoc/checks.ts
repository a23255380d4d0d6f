import { gstinChecksum, gstinState, invoiceTotals } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import { invoiceGstin, supplyState } from "@/compliance/shared/buyer";
import { hasValidHsn, hsnOf } from "@/compliance/shared/goodsCodes";
import { cleanText, firstFilled, vehicleOf, type EDocMode, type TransportDetails } from "./transport";

export interface EDocCheck {
  /** While there is one, no file is made. */
  errors: string[];
  warnings: string[];
}

/** What the portal gave back, as typed. */
export type PasteBack = Pick<Invoice, "ewbNo" | "irn" | "ackNo" | "signedQr">;

type Rule = [isBroken: boolean, text: string];

const PINCODE = /^[1-9]\d{5}$/;
const INVOICE_NO = /^[A-Za-z1-9][A-Za-z0-9/-]{0,15}$/;
const vehicleNoPattern = /^[A-Z]{2}\d{1,2}[A-Z]{0,3}\d{4}$/;
const NEEDS_EWB_ABOVE = 50_000;

const broken = (rules: Rule[]) => rules.filter(([isBroken]) => isBroken).map(([, text]) => text);

/** What the portal would refuse in the file of an invoice, and what is only worth knowing. */
export function checkEDoc(
  invoice: Invoice,
  business: Business,
  transport: TransportDetails,
  mode: EDocMode,
): EDocCheck {
  const errors = broken([
    ...sellerRules(invoice, business, transport),
    ...(mode === "einv" ? eInvoiceRules(invoice, business) : []),
    ...invoiceRules(invoice, transport),
    ...(mode === "ewb" ? journeyRules(transport) : []),
  ]);
  return { errors, warnings: mode === "ewb" ? broken(journeyHints(invoice, transport)) : [] };
}

/** Which of the pincodes and towns the portal would not take. */
export const missingPlaces = ({ fromPin, fromPlace, toPin, toPlace }: TransportDetails) => ({
  fromPin: !PINCODE.test(fromPin),
  fromPlace: cleanText(fromPlace, 50).length < 3,
  toPin: !PINCODE.test(toPin),
  toPlace: cleanText(toPlace, 50).length < 3,
});

function sellerRules(invoice: Invoice, business: Business, transport: TransportDetails): Rule[] {
  const isMissing = missingPlaces(transport);
  const street = firstFilled([business.addrLine, business.address], 100);
  const [own, theirs] = [gstinState(business.gstin), supplyState(invoice)];
  const areKnown = Boolean(own && theirs);
  const isIgst = invoice.taxType === "igst";
  return [
    [!gstinChecksum(business.gstin), "Your GSTIN is missing or wrong. Fix it in Settings > Business."],
    [isMissing.fromPin, "Your pincode is missing. Type it below."],
    [
      street.length < 3 || street.toLowerCase() === "india",
      "Your shop address (street) is missing. Add it in Settings > Business.",
    ],
    [
      areKnown && own !== theirs && !isIgst,
      "Buyer is in another state but this bill charges CGST+SGST. The portal will reject it: return it with a credit note and bill again with IGST.",
    ],
    [
      areKnown && own === theirs && isIgst,
      "Buyer is in your state but this bill charges IGST. The portal will reject it: return it with a credit note and bill again with CGST+SGST.",
    ],
    [isMissing.fromPlace, "Your town / city is missing. Type it below."],
  ];
}

function eInvoiceRules(invoice: Invoice, { legalName, name }: Business): Rule[] {
  return [
    [!invoiceGstin(invoice), "E-invoice is only for B2B: the buyer needs a GSTIN."],
    [
      firstFilled([legalName, name], 100).length < 3,
      "Your legal name needs 3 letters or more. Fix it in Settings > Business.",
    ],
    [cleanText(invoice.billTo, 100).length < 3, "Buyer name needs 3 letters or more. Bill again with the full name."],
  ];
}

function invoiceRules(invoice: Invoice, transport: TransportDetails): Rule[] {
  const isMissing = missingPlaces(transport);
  const { no, items, placeOfSupply } = invoice;
  const gstin = invoiceGstin(invoice);
  return [
    [gstin !== "" && !gstinChecksum(gstin), `Buyer GSTIN ${gstin} is not valid. Check it on the invoice.`],
    [!gstin && !placeOfSupply, "Buyer state is missing. Add a GSTIN or the state on the invoice."],
    [isMissing.toPin, "Buyer pincode is missing. Type it below."],
    [isMissing.toPlace, "Buyer town / city is missing. Type it below."],
    [!INVOICE_NO.test(no), `Invoice no "${no}" must be 1-16 letters, digits, / or -, not starting with 0.`],
    ...items.map((item, place): Rule => [
      !hasValidHsn(item),
      `Line ${place + 1} (${item.name}): HSN code ${/^0+$/.test(hsnOf(item)) ? "cannot be all zeros" : "must be 4, 6 or 8 digits"}.`,
    ]),
  ];
}

function journeyRules(transport: TransportDetails): Rule[] {
  const { distance, vehicleNo, transporterId } = transport;
  const vehicle = vehicleOf(transport);
  return [
    [!(distance >= 0 && distance <= 4000), "Distance must be 0 to 4000 km (0 = portal works it out)."],
    [vehicle !== "" && !vehicleNoPattern.test(vehicle), `Vehicle no ${vehicleNo} looks wrong. Format: MH12AB1234.`],
    [
      transporterId.trim() !== "" && !gstinChecksum(transporterId),
      "Transporter ID must be a valid 15-character GSTIN / TRANSIN.",
    ],
  ];
}

function journeyHints(invoice: Invoice, transport: TransportDetails): Rule[] {
  const names = invoice.items.filter((item) => hsnOf(item).startsWith("0")).map((item) => item.name);
  return [
    [
      names.length > 0,
      `HSN starting with 0 (${names.join(", ")}) goes as a number without the 0. If the portal rejects it, use the e-invoice tab with the vehicle no instead.`,
    ],
    [
      !vehicleOf(transport),
      "No vehicle no: the e-way bill is made with Part A only. Add the vehicle on the portal before the goods move.",
    ],
    [
      invoiceTotals(invoice).grandTotal <= NEEDS_EWB_ABOVE,
      "Bill is ₹50,000 or less: an e-way bill is usually not needed (some states differ).",
    ],
  ];
}

/** The first of the pasted numbers that cannot be right; empty when all can. An empty field is no fault. */
export function checkPasteBack({ ewbNo, signedQr, irn, ackNo }: PasteBack): string {
  const misses = (text: string | undefined, form: RegExp) => Boolean(text && !form.test(text));
  const faults = broken([
    [misses(ewbNo, /^\d{12}$/), "E-way bill no is 12 digits."],
    [
      misses(signedQr, /^[\w-]+\.[\w-]+\.[\w-]+$/),
      "Signed QR should be the long text from the IRP (three parts joined by dots).",
    ],
    [misses(irn, /^[\da-f]{64}$/i), "IRN is 64 letters and digits (0-9, a-f)."],
    [misses(ackNo, /^\d{10,20}$/), "Ack no is digits only."],
  ]);
  return faults[0] ?? "";
}
