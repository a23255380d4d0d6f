import { differences, idOf, pickByIds } from "@/base/lists";
import type { AuditEntry, ImportUndo } from "../records/activity";
import type { BusinessDocument } from "../records/document";

const importsIn = (log: readonly AuditEntry[]) =>
  log.flatMap(({ id, undo, undoneAt }) => (undo?.importData && !undoneAt ? [{ id, undo: undo.importData }] : []));

/**
 * What an import has added, and how it found the items whose stock it moved. No other import has any of it, unless neither
 * knew of the other: these records would have been there, or changed, already. Other changes count once, however often they
 * are made.
 */
function marksOf({ added, prev, stockMoved = {} }: ImportUndo, books: Partial<BusinessDocument>): string[] {
  const { products = [], contacts = [], suppliers = [], sales = [] } = books;
  const marks = [
    ...[...pickByIds(products, added.products).values()].map(({ name, sku, barcode }) => [name, sku, barcode]),
    ...[...pickByIds(contacts, added.contacts).values()].map(({ name, phone }) => ["customer", name, phone]),
    ...[...pickByIds(suppliers, added.suppliers).values()].map(({ name, phone }) => ["supplier", name, phone]),
    ...[...pickByIds(sales, added.sales).values()].map(({ customer, date, amount, note }) => [customer, date, amount, note]), // prettier-ignore
    ...prev.products.filter(({ id }) => stockMoved[id]),
  ];
  return marks.map((mark) => JSON.stringify(mark));
}

/** Any member can write a line of the log from the browser's console. One that is no import must not stop the sync. */
function readImport(undo: ImportUndo, books: Partial<BusinessDocument>) {
  try {
    return { label: String(undo.label), marks: new Set(marksOf(undo, books)) };
  } catch {
    return { label: "", marks: new Set<string>() };
  }
}

/** What the owner has to hear when a merge brings an import of rows that another device has imported too. */
export function crossedImports(before: object, after: object): string[] {
  const { auditLogs: former = [] }: Partial<BusinessDocument> = before;
  const { auditLogs = [] }: Partial<BusinessDocument> = after;
  const { gone, come } = differences(former, auditLogs);
  const known = new Set(gone.map(idOf));
  const news = new Set(importsIn(come).flatMap(({ id }) => (known.has(id) ? [] : id)));
  if (news.size === 0) return [];

  const imports = importsIn(auditLogs).map(({ id, undo }) => ({ id, ...readImport(undo, after) }));
  const crossed = imports.filter(
    ({ id, marks }) =>
      news.has(id) && imports.some((other) => other.id !== id && [...other.marks].some((mark) => marks.has(mark))),
  );
  return [...new Set(crossed.map(({ label }) => label))].map(
    (label) =>
      `Two devices imported the same rows (${label}), so they count twice. Undo both imports under Activity Logs, then import the file once.`,
  );
}
