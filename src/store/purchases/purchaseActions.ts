import { todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { uid } from "@/base/ids";
import { changeEach, changeWhere, dropById } from "@/base/lists";
import { untaxedStatus } from "../gst/gst";
import type { New } from "../recordList";
import type { PurchaseBill, Supplier } from "../records/parties";
import type { InvoiceItem } from "../records/sales";
import type { Product } from "../records/stock";
import { costSoldGoods } from "../sales/firstCosts";
import { INTO_STOCK, movedBy, notMovedByNotes, OUT_OF_STOCK } from "../sales/movedGoods";
import { pieces } from "../sales/returns";
import type { Slice } from "../slice";
import { isStaffSession } from "../staff/staffLog";
import { moveForBill } from "../stock/billMoves";
import { countedNow, productsOf } from "../stock/inventory";
import { moveProducts } from "../stock/stockMoves";
import { billUnitCost, buyingRate, costOnBill, costToday } from "./unitCost";

export interface PurchaseActions {
  /** Records a purchase bill: the goods come into stock and their cost is set. Returns its id. */
  addPurchaseBill(bill: New<PurchaseBill>): string;
  /**
   * Removes a purchase bill and takes its goods out again, but for those returned. What the items cost now stays, unless
   * this bill alone has told it.
   */
  deletePurchaseBill(id: string): void;
}

export const purchaseActions = ({ get, set, scheduleSave }: Slice): PurchaseActions => {
  const log = (verb: "create" | "delete", entityId: string, summary: string) =>
    get().addAuditLog({ action: `purchase.${verb}`, module: "inventory", entityType: "purchase", entityId, summary });

  return {
    addPurchaseBill(newBill) {
      const before = get();
      const untold = [...productsOf(before.products, newBill.items).values()].filter(({ cost }) => !cost);
      const bill: PurchaseBill = {
        ...newBill,
        items: countedNow(newBill.items, before.products),
        ...untaxedStatus(before.business),
        // Staff see no costs, so they cannot say.
        ...(untold.length > 0 && !isStaffSession(before) && { firstOf: untold.map(({ id }) => id) }),
        id: nextBillId(before.purchaseBills),
      };
      const supplier = get().suppliers.find((other) => other.id === bill.supplierId);
      const note = inOneLine(supplier?.name || "Supplier", bill.billNo);
      const moves = bill.items.map((item) => ({
        ...boughtGoods(item),
        delta: pieces(item),
        reason: "purchase",
        note,
        date: bill.date,
        godown: bill.godownId,
      }));

      set((state) => {
        const { products, sources } = moveProducts(state, moves);
        const items = bill.items.map((item, place) => {
          const { moved } = sources[place];
          return moved === undefined ? item : { ...item, moved };
        });
        return {
          products: changeEach(products, boughtOn(bill, supplier)),
          purchaseBills: [{ ...bill, items }, ...state.purchaseBills],
        };
      });
      costSoldGoods({ get, set }, before);
      const from = supplier?.name || "supplier";
      log("create", bill.id, `Purchase bill ${bill.billNo ?? ""} of ₹${bill.total} from ${from}`);
      scheduleSave();
      return bill.id;
    },

    deletePurchaseBill(id) {
      const bill = get().purchaseBills.find((other) => other.id === id);
      if (!bill) return;
      const notes = get().debitNotes.filter((note) => note.billId === id);
      const products = productsOf(get().products, bill.items);
      const bought = bill.items.map((item) => ({ ...boughtGoods(item), qty: movedBy(products, item, INTO_STOCK) }));
      const moves = notMovedByNotes(bought, { notes, products }, OUT_OF_STOCK).map(({ productId, batch, qty }) => ({
        productId,
        batch,
        delta: -qty,
        reason: "adjust",
        note: `Purchase ${bill.billNo ?? ""} deleted`,
        date: todayISO(),
        godown: bill.godownId,
      }));
      const before = get();
      const purchaseBills = dropById(before.purchaseBills, id);
      const isToldHere = (product: Product) =>
        bill.firstOf?.includes(product.id) === true &&
        // In another unit it has been rounded since.
        Math.abs((product.cost ?? 0) - costToday(bill, product)) < 0.0001 &&
        !purchaseBills.some((other) => costOnBill(other, product.id) > 0);
      set((state) => {
        const moved = moveForBill(state, { kind: "purchaseDeleted", billId: id }, moves, notes);
        const products = changeWhere(moved.products, isToldHere, (product) => ({ ...product, cost: 0 }));
        return { ...moved, products, purchaseBills };
      });
      costSoldGoods({ get, set }, before);
      log("delete", id, `Deleted purchase bill ${bill.billNo ?? ""} of ₹${bill.total}`);
      scheduleSave();
    },
  };
};

/** The bills of one day count in the order of their ids. One that is entered in the same moment as another comes after it. */
function nextBillId(bills: readonly PurchaseBill[]): string {
  const isTaken = (start: string) => bills.some(({ id }) => id.startsWith(start));
  let at = Date.now();
  while (isTaken(`pur_${at.toString(36)}`)) at++;
  return uid("pur", 6, at);
}

/** Which goods a line brings into stock; none without a quantity. */
function boughtGoods({ productId = "", qty, batch, exp, mrp }: InvoiceItem) {
  return { productId: qty > 0 ? productId : "", batch: batch?.trim() || undefined, exp, mrp };
}

/** Notes on the items of a bill what they cost and who supplied them. */
function boughtOn(bill: PurchaseBill, supplier: Supplier | undefined) {
  const bought = new Set(bill.items.filter((item) => item.qty > 0).map((item) => item.productId));
  const updatedDate = new Date().toISOString();
  return (product: Product): Product => {
    if (!bought.has(product.id)) return product;
    const rate = billUnitCost(bill.items, product.id);
    const cost = costOnBill(bill, product.id);
    const isNew = cost > 0 && (cost !== product.cost || rate !== buyingRate(product));
    const change = { date: bill.date, cost, ...(rate !== cost && { rate }) };
    return {
      ...product,
      ...(isNew && { cost, costHistory: [...(product.costHistory ?? []), change] }),
      ...(supplier && { supplier: supplier.name }),
      ...(supplier?.phone && { supplierPhone: supplier.phone }),
      updatedDate,
    };
  };
}
