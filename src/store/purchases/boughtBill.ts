import { supplierLedger } from "../parties/ledger";
import type { BusinessDocument } from "../records/document";
import type { DebitNote, PurchaseBill, Supplier } from "../records/parties";
import type { ReturnableBill } from "../sales/returns";
import type { Session } from "../session/sessionFields";
import { movesThatCount } from "../stock/billMoves";
import { productsOf } from "../stock/inventory";
import { countsToday } from "../stock/units";

/** The purchase bill that goods are sent back of. Its balance is all that the supplier is owed. */
export interface BoughtBill extends ReturnableBill {
  purchase: PurchaseBill;
  supplier?: Supplier;
}

type Buying = Pick<
  BusinessDocument,
  "purchaseBills" | "suppliers" | "supplierPayments" | "debitNotes" | "products" | "billMoves"
>;

/** Finds a purchase bill with its supplier and its earlier returns. */
export function boughtBill(document: Buying & { session?: Session | null }, billId: string): BoughtBill | undefined {
  const { purchaseBills, suppliers, supplierPayments, debitNotes, products } = document;
  const purchase = purchaseBills.find((bill) => bill.id === billId);
  if (!purchase) return undefined;

  const supplier = suppliers.find((other) => other.id === purchase.supplierId);
  const notes = debitNotes.filter((note) => note.billId === billId);
  const items = productsOf(products, purchase.items);
  const isStaff = document.session?.kind === "staff";
  const owed = supplier && supplierLedger(supplier, purchaseBills, supplierPayments, debitNotes).at(-1)?.balance;
  return {
    purchase,
    supplier,
    lines: purchase.items,
    notes: isStaff ? [...notes, returnedByOwner(document, purchase, notes, items)] : notes,
    products: items,
    taxType: "cgst-sgst",
    total: purchase.total,
    // Staff see only a part of the account, by which the supplier might seem to pay money back.
    balance: isStaff ? Infinity : Math.max(0, owed ?? 0),
  };
}

/** The owner's returns of a bill as one note: of these, staff see only what left the stock. */
function returnedByOwner(
  { billMoves }: Buying,
  { id: billId, items: bought }: PurchaseBill,
  seen: readonly DebitNote[],
  products: ReturnableBill["products"],
) {
  const own = new Set<unknown>(seen.map(({ id }) => id));
  const moves = billMoves.filter((move) => move.billId === billId && !own.has(move.noteId));
  const counting = new Set(movesThatCount(moves, true));
  const back = new Map<string, number>();
  for (const { id, goods } of moves)
    if (counting.has(id))
      for (const [productId, { stock, stockLog = [] }] of Object.entries(goods)) {
        // It moved in the unit of that day, and the bill counts in its own.
        const [moved, line] = [stockLog[0], bought.find((each) => each.productId === productId)];
        const item = products.get(productId);
        const size = countsToday(item, line ?? {}) / countsToday(item, moved ?? line ?? {});
        back.set(productId, (back.get(productId) ?? 0) - stock / size);
      }
  const items = [...back].filter(([, qty]) => qty > 0);
  return { total: 0, items: items.map(([productId, qty]) => ({ productId, name: "", qty, rate: 0, gstRate: 0 })) };
}
