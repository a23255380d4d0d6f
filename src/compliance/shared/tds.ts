import { byText, indexById } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { type Named, partyFinder } from "@/store/parties/matching";
import type { Business } from "@/store/records/business";
import type { Contact, PurchaseBill, Supplier, SupplierPayment } from "@/store/records/parties";
import type { Payment, Sale } from "@/store/records/sales";
import { purchaseTax, purchaseTaxType } from "./purchaseTax";
import { withinYear } from "./taxYear";

/** The sections under which tax is deducted. The rates only remind: the user types the amount. */
export const TDS_SECTIONS = [
  { code: "194Q", label: "194Q · purchase of goods (0.1%)" },
  { code: "194C", label: "194C · contractor / transport (1% / 2%)" },
  { code: "194J", label: "194J · professional / technical (10% / 2%)" },
  { code: "194H", label: "194H · commission (2%)" },
  { code: "194I", label: "194I · rent (2% / 10%)" },
  { code: "other", label: "Other section" },
] as const;

/** Purchases from one supplier in a year, before GST: watched from the first sum, taxed above the second. */
const NEAR_194Q = 4_000_000;
const LIMIT_194Q = 5_000_000;

/** The TDS of one party under one section on one day. */
export interface TdsRow {
  date: string;
  party: string;
  /** Tells it from others of its name. */
  partyId: string;
  section: string;
  amount: number;
}

/** A supplier near or over the limit of section 194Q. */
export interface Watch194QRow {
  supplierId: string;
  supplier: string;
  /** The year's purchases before GST. */
  value: number;
  /** The part of them above the limit, and the tax on that in whole rupees. */
  over: number;
  tds: number;
  /** What was held back so far. */
  deducted: number;
}

type Paid = Pick<Payment, "date" | "amount" | "mode" | "section">;

const sectionOf = (payment: Paid) => payment.section || "194Q";

function tdsOfYear(year: string): (payment: Paid) => boolean {
  const within = withinYear(year);
  return (payment) => payment.mode === "tds" && within(payment.date);
}

function tdsRow(payment: Paid, partyId: string, party: string): TdsRow {
  return { date: payment.date, party, partyId, section: sectionOf(payment), amount: payment.amount };
}

/** One deduction may be spread over several bills. */
function onePerDeduction(rows: TdsRow[]): TdsRow[] {
  const kept = new Map<string, TdsRow>();
  for (const row of rows) {
    const key = JSON.stringify([row.date, row.partyId, row.section]);
    const first = kept.get(key);
    kept.set(key, first ? { ...first, amount: roundPaise(first.amount + row.amount) } : row);
  }
  return [...kept.values()].sort((a, b) => byText(a.date, b.date));
}

/** The TDS that customers held back from their payments in a year, oldest first. */
export function tdsByCustomers(sales: readonly Sale[], contacts: readonly Contact[], year: string): TdsRow[] {
  const isTds = tdsOfYear(year);
  const partyOf = partyFinder(contacts);
  const rows = (payments: readonly Payment[] | undefined, buyer: Named) =>
    (payments ?? []).filter(isTds).map((payment) => {
      const party = partyOf(buyer);
      const name = party?.name || buyer.customer || "Customer";
      return tdsRow(payment, party?.id ?? buyer.custId ?? name, name);
    });
  return onePerDeduction([
    ...contacts.flatMap(({ id, openingPayments }) => rows(openingPayments, { custId: id })),
    ...sales.flatMap((sale) => rows(sale.payments, sale)),
  ]);
}

/** The TDS that the business held back from its suppliers in a year, oldest first. */
export function tdsOnSuppliers(
  payments: readonly SupplierPayment[],
  suppliers: readonly Supplier[],
  year: string,
): TdsRow[] {
  const known = indexById(suppliers);
  return onePerDeduction(
    payments
      .filter(tdsOfYear(year))
      .map((payment) => tdsRow(payment, payment.supplierId, known.get(payment.supplierId)?.name ?? "Supplier")),
  );
}

/** The suppliers who sold the business ₹40 lakh or more in a year, the largest first. */
export function watch194Q(
  bills: readonly PurchaseBill[],
  suppliers: readonly Supplier[],
  payments: readonly SupplierPayment[],
  business: Business,
  year: string,
): Watch194QRow[] {
  const known = indexById(suppliers);
  const within = withinYear(year);
  const bought = new Map<string, number>();
  for (const { supplierId = "", date, items } of bills) {
    if (!within(date)) continue;
    const { taxable } = purchaseTax(items, purchaseTaxType(known.get(supplierId), business));
    bought.set(supplierId, (bought.get(supplierId) ?? 0) + taxable);
  }

  const heldBack = payments.filter(tdsOfYear(year)).filter((payment) => sectionOf(payment) === "194Q");
  return [...bought]
    .map(([supplierId, total]) => ({ supplierId, value: roundPaise(total) }))
    .filter(({ value }) => value >= NEAR_194Q)
    .map(({ supplierId, value }) => {
      const over = roundPaise(Math.max(value - LIMIT_194Q, 0));
      const own = heldBack.filter((payment) => payment.supplierId === supplierId);
      return {
        supplierId,
        supplier: known.get(supplierId)?.name ?? "Supplier",
        value,
        over,
        tds: Math.round(over / 1000),
        deducted: roundPaise(own.reduce((sum, payment) => sum + payment.amount, 0)),
      };
    })
    .sort((a, b) => b.value - a.value);
}
