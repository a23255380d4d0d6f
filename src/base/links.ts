import { latinDigits } from "./typed";

/** A text as part of an address. Half an emoji, as a text cut to length leaves behind, cannot be written and is left out. */
export const urlText = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, ""));

/** A link that opens the mail app with a message to send. */
export function mailto(to: string, subject: string, body: string): string {
  // "?" and "#" would end the address, and what follows could add hidden recipients.
  const address = to.replaceAll("?", "%3F").replaceAll("#", "%23");
  return `mailto:${address}?subject=${urlText(subject)}&body=${urlText(body)}`;
}

/** A link that opens a WhatsApp chat with a text; Indian numbers may come with or without 91. */
export function waLink(phone: string | null | undefined, text: string): string {
  const written = latinDigits(String(phone ?? ""));
  // WhatsApp does not know the 0 with which a call within the country begins.
  const digits = written.replace(/\D/g, "").replace(/^0(?=\d{10}$)/, "");
  // A number of Singapore or Norway has ten digits with its country's code.
  const isForeign = /^\D*\+/.test(written) && !digits.startsWith("91");
  const number = digits.length === 10 && !isForeign ? `91${digits}` : digits;
  return `https://wa.me/${number}?text=${urlText(text)}`;
}

/** A link that dials a number. */
export const telLink = (phone: string) => `tel:${dialled(phone)}`;

/** A link that opens an SMS with a text. */
export const smsLink = (phone: string, text: string) => `sms:${dialled(phone)}?body=${urlText(text)}`;

const dialled = (phone: string) => urlText(phone.replace(/\s/g, "")).replace("%2B", "+");

/** Payment apps show no more of a payee's name, and a QR code has room for so much in any script. */
const LONGEST_PAYEE = 99;
/** No UPI id is longer, and a QR code has room for it too. */
export const LONGEST_UPI_ID = 150;

/** A link, or the content of a QR code, that pays a UPI address. */
export function upiLink(payee: string, name: string, amount?: number): string {
  const link = `upi://pay?pa=${urlText(payee)}&pn=${urlText(name.slice(0, LONGEST_PAYEE))}&cu=INR`;
  return amount && amount > 0 ? `${link}&am=${amount.toFixed(2)}` : link;
}

/** A typed website as a link, which always leads into the web, and the address to show for it. */
export function websiteLink(website: string): { href: string; text: string } {
  const text = website.replace(/^https?:\/\//i, "");
  return { href: text === website ? `https://${website}` : website, text };
}

/** The attributes of a link that opens beside the program and tells the other site nothing of it. */
export const NEW_WINDOW = { target: "_blank", rel: "noreferrer" };
