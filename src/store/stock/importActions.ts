import { uid } from "@/base/ids";
import type { WithId } from "@/base/lists";
import { withOwners, withParties } from "../parties/owners";
import type { AuditEntry, ImportUndo } from "../records/activity";
import type { ImportBatch, ImportPart, Product } from "../records/stock";
import { costSoldGoods } from "../sales/firstCosts";
import type { Slice } from "../slice";
import { importUndone } from "./billMoves";
import { withoutImport } from "./importUndo";
import { newProduct, stockChange, withoutLog, withStock } from "./productRecords";

export interface ImportActions {
  /** Takes over items, parties, suppliers and old bills from a spreadsheet. The result undoes it. */
  importBatch(batch: ImportBatch): ImportUndo;
  /** Takes an import back. Sales made since then stay in the stock, and money booked since then in its account. */
  undoImport(undo: ImportUndo): void;
}

/** Only the newest imports can be undone: what it takes is large. */
const UNDOABLE_IMPORTS = 10;

export const importActions = ({ get, set, scheduleSave }: Slice): ImportActions => ({
  importBatch(batch) {
    const now = new Date();
    const state = get();
    const products = applyUpdates(state.products, batch.products, (product, patch) => ({
      ...withStock(product, patch, "Import"),
      updatedDate: now.toISOString(),
    }));
    const contacts = applyUpdates(state.contacts, batch.contacts);
    const suppliers = applyUpdates(state.suppliers, batch.suppliers);
    const added = {
      products: batch.products.add.map((product) => newProduct(product, now)),
      // A new customer brings the id under which his bills note him.
      contacts: batch.contacts.add.map((party) => ({ id: uid("con"), ...party })),
      suppliers: withIds(batch.suppliers.add, "sup"),
      sales: withIds(batch.sales, "sale"),
    };
    const undo: ImportUndo = {
      label: batch.label,
      at: now.toISOString(),
      added: {
        products: idsOf(added.products),
        contacts: idsOf(added.contacts),
        suppliers: idsOf(added.suppliers),
        sales: idsOf(added.sales),
      },
      prev: {
        products: products.before.map(withoutLog),
        contacts: contacts.before,
        suppliers: suppliers.before,
      },
      stockMoved: stockMovedBy(products.before, batch.products.update),
    };

    const khata = withParties(state, [...added.contacts.toReversed(), ...contacts.after]);
    set({
      ...withOwners({ ...khata, sales: [...added.sales.toReversed(), ...khata.sales] }),
      products: [...products.after, ...added.products],
      suppliers: [...added.suppliers.toReversed(), ...suppliers.after],
    });
    costSoldGoods({ get, set }, state);

    const count = (lists: object) =>
      Object.values(lists).reduce((sum: number, list: unknown[]) => sum + list.length, 0);
    get().addAuditLog({
      action: "data.import",
      module: "inventory",
      entityType: "import",
      entityId: undo.at,
      summary: `Imported ${undo.label}: ${count(undo.added)} new, ${count(undo.prev)} updated`,
      undo: { importData: undo },
    });
    set(({ auditLogs }) => ({ auditLogs: forgetOldImports(auditLogs) }));
    scheduleSave();
    return undo;
  },

  undoImport(undo) {
    const before = get();
    set((state) => {
      const lists = withoutImport(undo, state);
      return { ...lists, billMoves: state.billMoves.concat(importUndone(undo.at, state.products, lists.products)) };
    });
    costSoldGoods({ get, set }, before);
    get().addAuditLog({
      action: "data.import_undo",
      module: "inventory",
      entityType: "import",
      entityId: undo.at,
      summary: `Undid import of ${undo.label}`,
    });
    scheduleSave();
  },
});

const idsOf = (records: WithId[]) => records.map((record) => record.id);

const withIds = <T extends object>(records: T[], prefix: string) =>
  records.map((record) => ({ ...record, id: uid(prefix) }));

const patchesById = <T>(updates: ImportPart<T>["update"]) => {
  const patches = new Map<string, Partial<T>>();
  for (const { id, patch } of updates) patches.set(id, { ...patches.get(id), ...patch });
  return patches;
};

/** The list with the import's changes, and the changed records as they were. */
function applyUpdates<T extends WithId>(
  list: T[],
  { update }: ImportPart<T>,
  change = (record: T, patch: Partial<T>): T => ({ ...record, ...patch }),
) {
  const patches = patchesById(update);
  // A whole list comes back with a few new prices: the other records are neither saved, sent nor kept for the undo.
  for (const record of list) if (changesNothing(record, patches.get(record.id))) patches.delete(record.id);
  const before = list.filter((record) => patches.has(record.id));
  const after = before.length
    ? list.map((record) => (patches.has(record.id) ? change(record, patches.get(record.id)!) : record))
    : list;
  return { before, after };
}

const changesNothing = <T>(record: T, patch: Partial<T> = {}) =>
  (Object.keys(patch) as (keyof T)[]).every(
    (key) => record[key] === patch[key] || JSON.stringify(record[key]) === JSON.stringify(patch[key]),
  );

function stockMovedBy(before: Product[], updates: ImportPart<Product>["update"]): Record<string, number> {
  const patches = patchesById(updates);
  const moved = before.map((product) => [product.id, stockChange(product, patches.get(product.id)!)] as const);
  return Object.fromEntries(moved.filter(([, delta]) => delta !== 0));
}

function forgetOldImports(auditLogs: AuditEntry[]): AuditEntry[] {
  const old = auditLogs.filter((entry) => entry.undo?.importData).slice(UNDOABLE_IMPORTS);
  return old.length === 0
    ? auditLogs
    : auditLogs.map((entry) => {
        if (!old.includes(entry)) return entry;
        const { undo: _, ...rest } = entry;
        return rest;
      });
}
