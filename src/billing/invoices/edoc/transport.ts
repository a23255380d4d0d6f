import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";

/** The e-invoice or the e-way bill. */
export type EDocMode = "einv" | "ewb";

/** What the portals ask beyond the invoice. It is typed for each file and never stored. */
export interface TransportDetails {
  fromPin: string;
  fromPlace: string;
  toPin: string;
  toPlace: string;
  /** In km; at 0 the portal works it out. */
  distance: number;
  vehicleNo: string;
  transporterId: string;
  transporterName: string;
}

/** The last pincode that stands by itself in an address; empty when there is none. */
export const pinIn = (text?: string) => text?.match(/\b[1-9]\d{5}\b/g)?.at(-1) ?? "";

/** What the business and the invoice tell already. */
export const knownTransport = (invoice: Invoice, business: Business): TransportDetails => ({
  fromPin: business.pin || pinIn(business.address),
  fromPlace: business.city ?? "",
  toPin: pinIn(invoice.shipTo) || pinIn(invoice.billAddress),
  toPlace: "",
  distance: 0,
  vehicleNo: "",
  transporterId: "",
  transporterName: "",
});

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

/** The number plate without blanks and hyphens. */
export const vehicleOf = ({ vehicleNo }: TransportDetails) => vehicleNo.replace(/[\s-]/g, "").toUpperCase();

/** The distance in whole km. */
export const kmOf = ({ distance }: TransportDetails) => (Number.isFinite(distance) ? Math.round(distance) : 0);
