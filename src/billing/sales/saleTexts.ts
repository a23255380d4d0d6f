import { toCSV } from "@/base/csv";
import { fmtDate } from "@/base/dates";
import { waLink } from "@/base/links";
import { inr } from "@/base/money";
import { saleBalance } from "@/store/parties/dues";
import type { Sale } from "@/store/records/sales";

/** When a sale was made: "17 Jul 2026 · 14:05". */
export const soldWhen = ({ date, time }: Sale) => fmtDate(date) + (time ? ` · ${time}` : "");

/** The WhatsApp chat that asks the buyer for what is still owed, at his present number. */
export function reminderLink(sale: Sale, phone: string): string {
  const balance = `a balance of ${inr(saleBalance(sale))} from ${fmtDate(sale.date)}`;
  return waLink(phone, `Hi ${sale.customer}, ${balance} is pending. Please pay at your convenience. Thanks!`);
}

/** The name of a receipt's file. */
export const receiptFile = (sale: Sale, ending: "png" | "csv") => `receipt-${sale.id.slice(-6)}.${ending}`;

/** A receipt as a message and as a table, under the title that the shop gives its receipts. */
export function sharedReceipt(sale: Sale, shop: { name: string; title: string; seesCosts: boolean }) {
  const no = sale.id.slice(-6).toUpperCase();
  const text = [
    `${shop.title} — ${shop.name}`,
    `${sale.customer} · ${fmtDate(sale.date)}${sale.time ? ` ${sale.time}` : ""}`,
    `Total: ${inr(sale.amount)} (${sale.mode.toUpperCase()})`,
  ].join("\n");
  const content = toCSV([
    ["Receipt", no],
    ["Business", shop.name],
    ["Date", sale.date],
    ["Time", sale.time ?? ""],
    ["Customer", sale.customer],
    ["Amount", sale.amount],
    ["Cost", shop.seesCosts ? sale.cost : "—"],
    ["Payment", sale.mode],
  ]);
  return {
    title: `Receipt ${no}`,
    text,
    textHref: waLink("", text),
    csv: { filename: receiptFile(sale, "csv"), content },
    imageName: receiptFile(sale, "png"),
  };
}
