import { supplierLedger } from "../parties/ledger";
import type { BusinessDocument } from "../records/document";
import type { DebitNote, PurchaseBill, Supplier } from "../records/parties";
import type { ReturnableBill } from "../sales/returns";
import type { Session } from "../session/sessionFields";
import { productsOf } from "../stock/inventory";

/** The purchase bill that goods are sent back of. Its balance is all that the supplier is owed. */
export interface BoughtBill extends ReturnableBill {
  purchase: PurchaseBill;
  supplier?: Supplier;
  notes: DebitNote[];
}

type Buying = Pick<BusinessDocument, "purchaseBills" | "suppliers" | "supplierPayments" | "debitNotes" | "products">;

/** Finds a purchase bill with its supplier and its earlier returns. */
export function boughtBill(document: Buying & { session?: Session | null }, billId: string): BoughtBill | undefined {
  const { purchaseBills, suppliers, supplierPayments, debitNotes, products } = document;
  const purchase = purchaseBills.find((bill) => bill.id === billId);
  if (!purchase) return undefined;

  const supplier = suppliers.find((other) => other.id === purchase.supplierId);
  const owed = supplier && supplierLedger(supplier, purchaseBills, supplierPayments, debitNotes).at(-1)?.balance;
  return {
    purchase,
    supplier,
    lines: purchase.items,
    notes: debitNotes.filter((note) => note.billId === billId),
    products: productsOf(products, purchase.items),
    taxType: "cgst-sgst",
    // Staff see only a part of the account, by which the supplier might seem to pay money back.
    balance: document.session?.kind === "staff" ? Infinity : Math.max(0, owed ?? 0),
  };
}
