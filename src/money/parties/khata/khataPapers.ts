import { todayISO } from "@/base/dates";
import { waLink } from "@/base/links";
import { openPrint } from "@/documents/page/openPrint";
import { sendPdf } from "@/documents/share/sendPdf";
import { statementHTML } from "@/documents/statement/statementHtml";
import { platform, useBiz } from "@/store/useBiz";
import { reminderText } from "../../shared/reminderText";
import { ensureSavedParty } from "../../shared/savedParty";
import type { KhataRow } from "./khataRows";
import { statementFileName, statementText } from "./khataTexts";
import type { Account } from "./useKhata";

/** The account of a party, and what it owes besides, on jewellery bills. */
export type Statement = Account & { jewelleryDue: number };

const statementOf = ({ party, rows, due, ages, jewelleryDue }: Statement) =>
  statementHTML(useBiz.getState().business, party, rows, due, ages, todayISO(), jewelleryDue);

/** Prints a party's statement on A4. */
export const printStatement = (account: Statement) => openPrint(statementOf(account), true);

/** Sends a party its statement as a PDF; when that fails, the message alone. */
export async function sendStatement(account: Statement): Promise<void> {
  const { party, rows, due, jewelleryDue } = account;
  const build = async () => {
    const { renderInvoiceHtmlToPdf } = await import("@/documents/pdf/pdfWriter");
    return renderInvoiceHtmlToPdf(statementOf(account), statementFileName(party));
  };
  await sendPdf(build, statementText(useBiz.getState().business, party, rows, due, jewelleryDue), party.phone);
}

/** Opens WhatsApp with a reminder to pay, and notes the day. */
export function sendReminder(row: KhataRow): void {
  const today = todayISO();
  const text = reminderText(row.party.name, row.due, row, useBiz.getState().business, today);
  void platform.page.openUrl(waLink(row.party.phone, text));
  ensureSavedParty(row.party, { remindedAt: today });
}
