import { invoiceGstin, supplyState } from "@/compliance/shared/buyer";
import { statesOfPin } from "@/compliance/shared/pincodes";
import { gstinState } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";

/** The e-invoice or the e-way bill. */
export type EDocMode = "einv" | "ewb";

/** What the portals ask beyond the invoice. It is typed for each file and never stored. */
export interface TransportDetails {
  fromPin: string;
  fromPlace: string;
  /** Where the goods go. */
  toPin: string;
  toPlace: string;
  /** The state code there. The three from here on count only where that is not the buyer's own address. */
  toState: string;
  buyerPin: string;
  buyerPlace: string;
  /** In km; at 0 the portal works it out. */
  distance: number;
  vehicleNo: string;
  transporterId: string;
  transporterName: string;
}

/** The last pincode that stands by itself in an address; empty when there is none. */
export const pinIn = (text?: string) => text?.match(/\b[1-9]\d{5}\b/g)?.at(-1) ?? "";

/** Tells whether a registered buyer has the goods sent elsewhere: the portals want both addresses then. */
export function isSentElsewhere(invoice: Invoice): boolean {
  const [shipTo, billed] = [invoice.shipTo, invoice.billAddress].map((text) => cleanText(text, Infinity).toLowerCase());
  const hasTwoAddresses = shipTo !== "" && billed !== "" && shipTo !== billed;
  return invoiceGstin(invoice) !== "" && (hasTwoAddresses || supplyState(invoice) !== gstinState(invoice.billGstin));
}

/** What the business and the invoice tell already. */
export function knownTransport(invoice: Invoice, business: Business): TransportDetails {
  const buyerPin = pinIn(invoice.billAddress);
  const toPin = pinIn(invoice.shipTo) || (isSentElsewhere(invoice) ? "" : buyerPin);
  const states = statesOfPin(toPin);
  return {
    fromPin: business.pin || pinIn(business.address),
    fromPlace: business.city ?? "",
    toPin,
    toPlace: "",
    toState: states.length === 1 ? states[0] : supplyState(invoice),
    buyerPin,
    buyerPlace: "",
    distance: 0,
    vehicleNo: "",
    transporterId: "",
    transporterName: "",
  };
}

/** A text in one line, as long as the portal allows. */
export const cleanText = (text: string | undefined, max: number) =>
  (text ?? "").replace(/\s+/g, " ").trim().slice(0, max);

/** The first of some texts that says anything, cleaned. */
export const firstFilled = (texts: (string | undefined)[], max: number) =>
  cleanText(
    texts.find((text) => text?.trim()),
    max,
  );

/** A date as both portals write it: 31/03/2026. */
export const portalDate = (date: string) => date.split("-").reverse().join("/");

/** The number plate as the portals write it: without blanks and hyphens, and the district in two digits (DL01LA1234). */
export const vehicleOf = ({ vehicleNo }: TransportDetails) =>
  vehicleNo
    .replace(/[\s-]/g, "")
    .toUpperCase()
    .replace(/^(?!DF|TM|BP|NP)([A-Z]{2})(?=\d[A-Z]{0,3}\d{4}$)/, "$10");

/** The distance in whole km. */
export const kmOf = ({ distance }: TransportDetails) => (Number.isFinite(distance) ? Math.round(distance) : 0);
