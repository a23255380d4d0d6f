import { cleanGstin } from "@/base/gstin";
import { indexById } from "@/base/lists";
import { writable, xmlText } from "@/documents/xlsx/xml";
import { invoiceTotals } from "@/store/gst/gst";
import { noteWorth } from "@/store/parties/dues";
import { nameKey } from "@/store/parties/matching";
import type { Business } from "@/store/records/business";
import type { BusinessDocument } from "@/store/records/document";
import type { CreditNote, Invoice } from "@/store/records/sales";
import { invoiceGstin } from "../../shared/buyer";
import {
  filedLines,
  receiptNo,
  roundedAmounts,
  sumAmounts,
  type CounterBill,
  type FiledLine,
} from "../../shared/filedLines";
import type { FiledNote } from "../../shared/filedNotes";
import { claimedPurchases, purchaseTax, purchaseTaxType, type PurchaseTaxTotals } from "../../shared/purchaseTax";
import { ofPeriod } from "./gstPeriod";
import { ledgerMasterXml, ROUND_OFF, voucherXml, type LedgerEntry, type Voucher } from "./tallyMessages";

export interface TallyPurchases {
  bills?: BusinessDocument["purchaseBills"];
  debitNotes?: BusinessDocument["debitNotes"];
  suppliers?: BusinessDocument["suppliers"];
  /** Of any date. */
  assets?: BusinessDocument["assets"];
}

/** What was bought on some days, as the books count it: without returns of deleted bills, and without tax not claimed. */
export function purchasesOf(
  books: Pick<BusinessDocument, "purchaseBills" | "debitNotes" | "suppliers" | "assets">,
  period: Parameters<typeof ofPeriod>[1],
): TallyPurchases {
  const { purchaseBills, debitNotes } = claimedPurchases(books);
  const { suppliers, assets } = books;
  return { bills: ofPeriod(purchaseBills, period), debitNotes: ofPeriod(debitNotes, period), suppliers, assets };
}

/** A return that comes without what its lines count for is booked as it was written. */
type TallyNote = CreditNote & Partial<Pick<FiledNote, "lines">>;
type Seller = Pick<Business, "gstin" | "legalName" | "name">;

/** The ledgers of one side of the books. */
const SALES = { goods: "Sales", group: "Sales Accounts", taxPrefix: "" };
const PURCHASES = { goods: "Purchase", group: "Purchase Accounts", taxPrefix: "Input " };
const TAXES = [
  ["CGST", "cgst"],
  ["SGST", "sgst"],
  ["IGST", "igst"],
  ["GST Cess", "cess"],
] as const;
const CHARGES = "Freight & Other Charges";

/** Documents as vouchers that Tally imports, after the ledgers that they need. The caller picks the period. */
export function tallyXml(
  invoices: readonly Invoice[],
  creditNotes: readonly TallyNote[],
  business: Seller,
  purchases: TallyPurchases = {},
  counter: readonly CounterBill[] = [],
): string {
  const sold = salesVouchers(invoices, creditNotes, counter);
  const customers = new Map<string, string>();
  for (const { party, gstin } of sold) customers.set(party, customers.get(party) || gstin);
  const taken = new Set([...customers.keys()].map(nameKey));
  const assets = assetLedgers(purchases, taken);
  const bought = purchaseVouchers(purchases, business, taken, assets);
  const suppliers = new Map(bought.map(({ party, gstin }) => [party, gstin]));

  // Two hyphens would end the comment.
  const name = xmlText(business.legalName || business.name || "").replace(/-{2,}/g, "-");
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    `<!-- ${name}: ${tallyCounts(invoices, creditNotes, purchases, counter)}. Tally: Import > Transactions. -->`,
    "<ENVELOPE><HEADER><TALLYREQUEST>Import Data</TALLYREQUEST></HEADER><BODY><IMPORTDATA><REQUESTDESC><REPORTNAME>Vouchers</REPORTNAME></REQUESTDESC><REQUESTDATA>",
    ...[...customers].map(([party, gstin]) => ledgerMasterXml(party, "Sundry Debtors", gstin)),
    ...[...suppliers].map(([party, gstin]) => ledgerMasterXml(party, "Sundry Creditors", gstin)),
    ...ledgerMasters(SALES),
    ...(suppliers.size > 0 ? ledgerMasters(PURCHASES) : []),
    ...[...new Set(assets.values())].map((ledger) => ledgerMasterXml(ledger, "Fixed Assets")),
    ledgerMasterXml(CHARGES, "Indirect Incomes"),
    ledgerMasterXml(ROUND_OFF, "Indirect Expenses"),
    ...[...sold, ...bought].map(voucherXml),
    "</REQUESTDATA></IMPORTDATA></BODY></ENVELOPE>\n",
  ].join("\n");
}

/** How many documents of each kind a file holds. */
export const tallyCounts = (
  invoices: readonly Invoice[],
  creditNotes: readonly CreditNote[],
  { bills = [], debitNotes = [] }: TallyPurchases,
  counter: readonly CounterBill[] = [],
) =>
  `${invoices.length + counter.length} sales, ${creditNotes.length} credit notes, ${bills.length} purchases, ${debitNotes.length} debit notes`;

function salesVouchers(
  invoices: readonly Invoice[],
  creditNotes: readonly TallyNote[],
  counter: readonly CounterBill[],
): Voucher[] {
  const numbers = new Map<string | undefined, string>(invoices.map(({ id, no }) => [id, no]));
  const sale = (invoice: Invoice): Voucher => {
    const totals = invoiceTotals(invoice);
    return {
      type: "Sales",
      date: invoice.date,
      no: invoice.no,
      party: tallyPartyName(invoice.billTo),
      gstin: invoiceGstin(invoice),
      narration: invoice.note ?? "",
      total: totals.grandTotal,
      entries: [...ledgerEntries(SALES, totals), [CHARGES, totals.charges]],
    };
  };
  const counterSale = ({ sale, lines }: CounterBill): Voucher => ({
    type: "Sales",
    date: sale.date,
    no: receiptNo(sale),
    party: tallyPartyName(sale.customer),
    gstin: "",
    narration: sale.note ?? "",
    total: sale.amount,
    entries: [...ledgerEntries(SALES, taxTotals(lines)), [CHARGES, invoiceTotals(sale.billed).charges]],
  });
  const credit = (note: TallyNote): Voucher => ({
    type: "Credit Note",
    date: note.date,
    no: note.no,
    party: tallyPartyName(note.customer),
    gstin: cleanGstin(note.custGstin ?? ""),
    narration: narrationOf(numbers.get(note.invoiceId), note.reason),
    total: noteWorth(note),
    entries: ledgerEntries(SALES, taxTotals(note.lines ?? filedLines(note))),
  });
  return [...invoices.map(sale), ...counter.map(counterSale), ...creditNotes.map(credit)];
}

function taxTotals(lines: readonly FiledLine[]): PurchaseTaxTotals {
  const { txval, camt, samt, iamt, csamt } = roundedAmounts(sumAmounts(lines));
  return { taxable: txval, cgst: camt, sgst: samt, igst: iamt, cess: csamt };
}

/** The ledgers of the assets that were bought on these bills, by bill: as purchases they would lower the profit. */
function assetLedgers(
  { bills = [], debitNotes = [], suppliers = [], assets = [] }: TallyPurchases,
  customers: ReadonlySet<string>,
): ReadonlyMap<string | undefined, string> {
  const billIds = new Set([...bills.map(({ id }) => id), ...debitNotes.map(({ billId }) => billId)]);
  const parties = new Set([...customers, ...suppliers.map(({ name }) => nameKey(name))]);
  return new Map(
    assets
      .filter(({ purchaseBillId }) => purchaseBillId && billIds.has(purchaseBillId))
      .map(({ name, purchaseBillId }) => {
        const own = writable(name).trim();
        return [purchaseBillId, parties.has(nameKey(own)) ? `${own} (Asset)` : own];
      }),
  );
}

function purchaseVouchers(
  { bills = [], debitNotes = [], suppliers = [] }: TallyPurchases,
  business: Seller,
  customers: ReadonlySet<string>,
  assets: ReadonlyMap<string | undefined, string>,
): Voucher[] {
  const suppliersById = indexById(suppliers);
  const numbers = new Map<string | undefined, string>(bills.map(({ id, billNo }) => [id, billNo || id]));
  const voucher = (
    type: Voucher["type"],
    { supplierId = "", date, items, total }: (typeof bills | typeof debitNotes)[number],
    billId: string | undefined,
    no: string,
    narration = "",
  ): Voucher => {
    const supplier = suppliersById.get(supplierId);
    const party = tallySupplierName(supplier?.name, customers);
    const ledgers = { ...PURCHASES, goods: assets.get(billId) ?? PURCHASES.goods };
    const entries = ledgerEntries(ledgers, purchaseTax(items, purchaseTaxType(supplier, business)));
    return { type, date, no, party, gstin: cleanGstin(supplier?.gstin ?? ""), narration, total, entries };
  };
  return [
    ...bills.map((bill) => voucher("Purchase", bill, bill.id, bill.billNo || bill.id, bill.note)),
    ...debitNotes.map((note) =>
      voucher("Debit Note", note, note.billId, note.no, narrationOf(numbers.get(note.billId), note.reason)),
    ),
  ];
}

const ledgerMasters = ({ goods, group, taxPrefix }: typeof SALES) => [
  ledgerMasterXml(goods, group),
  ...TAXES.map(([tax]) => ledgerMasterXml(taxPrefix + tax, "Duties & Taxes")),
];

const ledgerEntries = ({ goods, taxPrefix }: typeof SALES, totals: PurchaseTaxTotals): LedgerEntry[] => [
  [goods, totals.taxable],
  ...TAXES.map(([tax, field]): LedgerEntry => [taxPrefix + tax, totals[field]]),
];

const tallyPartyName = (name = "") => writable(name).trim() || "Cash Sales";

/** Tally keeps one ledger of a name, whatever its capitals, so a supplier who also buys gets a second one. */
function tallySupplierName(name: string | undefined, customers: ReadonlySet<string>): string {
  const own = writable(name ?? "").trim() || "Unknown supplier";
  return customers.has(nameKey(own)) ? `${own} (Supplier)` : own;
}

const narrationOf = (no?: string, reason?: string) => [no && `Against ${no}`, reason].filter(Boolean).join(". ");
