/** The address fields that a business and a party share. */
export interface AddressFields {
  addrLine?: string;
  landmark?: string;
  city?: string;
  state?: string;
  pin?: string;
  country?: string;
  /** Free text of older records, used when none of the other fields is filled in. */
  address?: string;
}

/** An address in one line. */
export function fullAddress(record: AddressFields): string {
  const trim = (text?: string) => (text ?? "").trim();
  const join = (parts: string[]) => parts.filter(Boolean).join(", ");
  const landmark = trim(record.landmark);

  const line = join([
    trim(record.addrLine),
    landmark && `Near ${landmark}`,
    join([trim(record.city), trim(record.state)]),
    trim(record.pin),
    trim(record.country),
  ]);
  return line || trim(record.address);
}

/** A business's phone after its dial code; empty without one. Many type the 91 into the number as well. */
export function phoneWithCode({ dialCode = "", phone }: { dialCode?: string; phone?: string }): string {
  if (!phone) return "";
  return `${dialCode} ${dialCode === "+91" ? phone.replace(/^91(?=\d{10}$)/, "") : phone}`.trim();
}
