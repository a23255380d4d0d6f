import { todayISO } from "@/base/dates";
import { waLink } from "@/base/links";
import { openPrint } from "@/documents/page/openPrint";
import { statementHTML } from "@/documents/statement/statementHtml";
import { platform } from "@/store/useBiz";
import { useBiz } from "@/store/useBiz";
import { reminderText } from "../../shared/reminderText";
import type { KhataRow } from "./khataRows";
import { statementFileName, statementText } from "./khataTexts";
import { type Account, ensureSavedParty } from "./useKhata";

const statementOf = ({ party, rows, due, ages }: Account) =>
  statementHTML(useBiz.getState().business, party, rows, due, ages, todayISO());

/** Prints a party's statement on A4. */
export const printStatement = (account: Account) => openPrint(statementOf(account), true);

/** Sends a party its statement as a PDF; when that fails, the message alone. */
export async function sendStatement(account: Account): Promise<void> {
  const { party, rows, due } = account;
  const text = statementText(useBiz.getState().business, party, rows, due);
  try {
    const { renderInvoiceHtmlToPdf, shareInvoicePdf } = await import("@/documents/pdf/pdfWriter");
    const file = await renderInvoiceHtmlToPdf(statementOf(account), statementFileName(party));
    await shareInvoicePdf(file, text, party.phone);
  } catch (error) {
    console.error("PDF share failed:", error);
    await platform.page.openUrl(waLink(party.phone, text));
  }
}

/** Opens WhatsApp with a reminder to pay, and notes the day. */
export function sendReminder(row: KhataRow): void {
  const today = todayISO();
  const text = reminderText(row.party.name, row.due, row, useBiz.getState().business, today);
  void platform.page.openUrl(waLink(row.party.phone, text));
  ensureSavedParty(row, { remindedAt: today });
}
