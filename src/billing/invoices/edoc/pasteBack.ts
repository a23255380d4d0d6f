import type { Invoice } from "@/store/records/sales";

/** What the portal gave back, as typed. */
export type PasteBack = Pick<Invoice, "ewbNo" | "irn" | "ackNo" | "signedQr">;

/** The first of the pasted numbers that cannot be right; empty when all can. An empty field is no fault. */
export function checkPasteBack({ ewbNo, signedQr, irn, ackNo }: PasteBack): string {
  const forms: [text: string | undefined, form: RegExp, fault: string][] = [
    [ewbNo, /^\d{12}$/, "E-way bill no is 12 digits."],
    [
      signedQr,
      /^[\w-]+\.[\w-]+\.[\w-]+$/,
      "Signed QR should be the long text from the IRP (three parts joined by dots).",
    ],
    [irn, /^[\da-f]{64}$/i, "IRN is 64 letters and digits (0-9, a-f)."],
    [ackNo, /^\d{10,20}$/, "Ack no is digits only."],
  ];
  return forms.find(([text, form]) => text && !form.test(text))?.[2] ?? "";
}
