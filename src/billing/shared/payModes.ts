/** How money moves with a purchase bill, a supplier payment or a return. TDS is a payment of its own, never a choice. */
const PAY_MODES = ["cash", "upi", "bank", "cheque"] as const;

export type PayMode = (typeof PAY_MODES)[number];

/** The same for a `Select`: shown in capitals. */
export const PAY_MODE_OPTIONS = PAY_MODES.map((value) => ({ value, label: value.toUpperCase() }));
