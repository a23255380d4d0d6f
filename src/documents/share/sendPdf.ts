import { waLink } from "@/base/links";
import { openChat } from "./openChat";

/** Sends a PDF with a message to its receiver; when that fails, the message alone. */
export async function sendPdf(build: () => Promise<File>, text: string, phone?: string): Promise<void> {
  try {
    const file = await build();
    const { shareInvoicePdf } = await import("../pdf/pdfWriter");
    await shareInvoicePdf(file, text, phone);
  } catch (error) {
    console.error("PDF share failed:", error);
    await openChat(waLink(phone, text));
  }
}
