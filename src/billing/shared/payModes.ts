import { inOneLine } from "@/base/dotted";

/** How money moves with a purchase bill, a supplier payment or a return. TDS is a payment of its own, never a choice. */
const PAY_MODES = ["cash", "upi", "bank", "cheque"] as const;

export type PayMode = (typeof PAY_MODES)[number];

/** The same for a `Select`: shown in capitals. */
export const PAY_MODE_OPTIONS = PAY_MODES.map((value) => ({ value, label: value.toUpperCase() }));

/** How a bill is paid, for its foot: what stays due of it, and the modes of what is paid; empty while it is for nothing. */
export function paidHow(t: (key: "credit" | "paid") => string, due: number, modes: readonly string[]): string {
  if (modes.length === 0) return due > 0 ? t("credit") : "";
  return inOneLine(due > 0 ? "Part paid" : t("paid"), ...new Set(modes));
}
