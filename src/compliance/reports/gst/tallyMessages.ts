import { round2 } from "@/base/money";
import { xmlText } from "@/documents/xlsx/xml";

/** A sale and a debit note debit the party; a credit note and a purchase credit it. */
const SIGNS = { Sales: 1, "Debit Note": 1, "Credit Note": -1, Purchase: -1 };
const VIEW = "Accounting Voucher View";
export const ROUND_OFF = "Round Off";

export type LedgerEntry = [ledger: string, amount: number];

export interface Voucher {
  type: keyof typeof SIGNS;
  date: string;
  no: string;
  party: string;
  gstin: string;
  narration: string;
  total: number;
  /** What the total is made of, to the paisa. */
  entries: LedgerEntry[];
}

const element = (name: string, text: string) => `<${name}>${xmlText(text)}</${name}>`;
const message = (content: string) => `<TALLYMESSAGE xmlns:UDF="TallyUDF">${content}</TALLYMESSAGE>`;

/** The message that creates a ledger under a group. */
export function ledgerMasterXml(name: string, group: string, gstin = ""): string {
  const registration = gstin && element("GSTREGISTRATIONTYPE", "Regular") + element("PARTYGSTIN", gstin);
  const content = `<NAME.LIST>${element("NAME", name)}</NAME.LIST>${element("PARENT", group)}${registration}`;
  return message(`<LEDGER NAME="${xmlText(name)}" ACTION="Create">${content}</LEDGER>`);
}

/** The message that books one document. What its entries leave of the total is round-off, so it always sums to 0. */
export function voucherXml({ type, date, no, party, gstin, narration, total, entries }: Voucher): string {
  const sign = SIGNS[type];
  const owed = round2(total);
  const roundOff = round2(entries.reduce((left, [, amount]) => left - amount, owed));
  const booked = [...entries, [ROUND_OFF, roundOff] as const].filter(([, amount]) => amount !== 0);
  const content = [
    element("DATE", date.replaceAll("-", "")),
    element("VOUCHERTYPENAME", type),
    element("VOUCHERNUMBER", no),
    element("PARTYLEDGERNAME", party),
    gstin && element("PARTYGSTIN", gstin),
    element("PERSISTEDVIEW", VIEW),
    element("NARRATION", narration),
    ledgerEntryXml(party, -sign * owed),
    ...booked.map(([ledger, amount]) => ledgerEntryXml(ledger, sign * amount)),
  ];
  return message(`<VOUCHER VCHTYPE="${type}" ACTION="Create" OBJVIEW="${VIEW}">${content.join("")}</VOUCHER>`);
}

/** Tally writes a debit below zero, and calls that "deemed positive". */
function ledgerEntryXml(ledger: string, amount: number): string {
  const side = element("ISDEEMEDPOSITIVE", amount < 0 ? "Yes" : "No");
  const content = element("LEDGERNAME", ledger) + side + element("AMOUNT", amount.toFixed(2));
  return `<ALLLEDGERENTRIES.LIST>${content}</ALLLEDGERENTRIES.LIST>`;
}
