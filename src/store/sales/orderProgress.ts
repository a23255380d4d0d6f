import type { InvoiceItem, SalesOrder } from "../records/sales";

export const roundQty3 = (qty: number) => Math.round(qty * 1000) / 1000;

/** How far an order is supplied; nothing when nothing of it is. */
export function supplyStatus(items: readonly InvoiceItem[]): "done" | "part" | undefined {
  const ordered = items.filter((line) => !line.scheme);
  if (ordered.every((line) => roundQty3(line.qty - (line.supplied ?? 0)) <= 0)) return "done";
  return ordered.some((line) => (line.supplied ?? 0) > 0) ? "part" : undefined;
}

/**
 * An order on which several devices billed or deleted invoices: what each invoice supplied counts whose goods are
 * out. It stays as it is when one of them has left no note of that.
 */
export function recountSupplies(order: SalesOrder, isOut: (invoiceId: string) => boolean): SalesOrder {
  const { takenBack = {}, invoiceIds = [], status } = order;
  const isBack = ([id]: [string, number[]]) => !order.supplies?.[id] && isOut(id);
  const supplies = order.supplies && {
    ...order.supplies,
    ...Object.fromEntries(Object.entries(takenBack).filter(isBack)),
  };
  if (!supplies || invoiceIds.some((id) => !supplies[id] && isOut(id))) return order;
  const notes = Object.values(supplies);
  const items = order.items.map(({ supplied: _, ...line }, place) => {
    const supplied = roundQty3(notes.reduce((sum, note) => sum + (note[place] || 0), 0));
    return supplied > 0 ? { ...line, supplied } : line;
  });
  const now = status === "cancelled" ? status : (supplyStatus(items) ?? "open");
  return { ...order, items, status: now, invoiceIds: Object.keys(supplies) };
}
