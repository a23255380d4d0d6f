import { roundPaise } from "@/base/money";
import { nameKey } from "../parties/matching";
import type { BusinessDocument } from "../records/document";
import type { DebitNote } from "../records/parties";
import type { CreditNote, CreditNoteItem, Invoice, InvoiceItem, Sale } from "../records/sales";
import type { Product } from "../records/stock";
import { lineFactor } from "@/store/stock/units";

/** Goods are sold with up to four decimals, such as 0.125 kg. */
const roundQty4 = (qty: number) => Math.round(qty * 10_000) / 10_000;
const pieces = (line: InvoiceItem) => (line.qty || 0) * lineFactor(line);

/** Names goods whatever their packing; free goods are told apart, since they come back without money. */
const goodsKey = (line: Pick<InvoiceItem, "productId" | "name" | "free">) =>
  `${line.productId || nameKey(line.name)}${line.free ? "|free" : ""}`;

interface Amount {
  /** Only the same goods are set off against one another. */
  goods: string;
  /** Where several would do, the one of the same kind (packing, batch) goes first. */
  kind: string | number | undefined;
  qty: number;
}

/** Sets quantities that came back off those that went out. Returns what is left of each that went out. */
function setOff(out: readonly Amount[], back: readonly Amount[]): number[] {
  const left = out.map((amount) => amount.qty);
  const open = back.map((amount) => amount.qty);
  for (const sameKind of [true, false])
    back.forEach((amount, from) => {
      out.forEach((other, to) => {
        if (other.goods !== amount.goods || (sameKind && other.kind !== amount.kind)) return;
        const qty = Math.max(0, Math.min(left[to], open[from]));
        left[to] -= qty;
        open[from] -= qty;
      });
    });
  return left;
}

type Lines = { items: readonly InvoiceItem[] };

/** The pieces of each sold line that have not come back. */
function piecesLeft(sold: readonly InvoiceItem[], notes: readonly Lines[]): number[] {
  const amount = (line: InvoiceItem): Amount => ({ goods: goodsKey(line), kind: lineFactor(line), qty: pieces(line) });
  return setOff(
    sold.map(amount),
    notes.flatMap((note) => note.items.map(amount)),
  );
}

/** How much of each sold line can still be returned after earlier returns, in the line's own unit. */
export function returnableQty(sold: readonly InvoiceItem[], notes: readonly Lines[]): number[] {
  return piecesLeft(sold, notes).map((left, index) => roundQty4(left / lineFactor(sold[index])));
}

/** Cuts the lines of a return to what can still be returned; lines with nothing left are dropped. */
export function clampReturn<T extends InvoiceItem>(
  sold: readonly InvoiceItem[],
  notes: readonly Lines[],
  wanted: readonly T[],
): T[] {
  const left = new Map<string, number>();
  piecesLeft(sold, notes).forEach((qty, index) => {
    const key = goodsKey(sold[index]);
    left.set(key, (left.get(key) ?? 0) + qty);
  });
  return wanted.flatMap((line) => {
    const available = left.get(goodsKey(line)) ?? 0;
    const qty = Math.min(line.qty, roundQty4(available / lineFactor(line)));
    if (!(qty > 0)) return [];
    left.set(goodsKey(line), available - qty * lineFactor(line));
    return [qty === line.qty ? line : { ...line, qty, ...shareOfDiscount(line, qty / line.qty) }];
  });
}

const shareOfDiscount = (line: InvoiceItem, share: number) =>
  line.discount ? { discount: roundPaise(line.discount * share) } : {};

/** The bill that goods are returned of: its invoice where it has one, its sale, its lines and its earlier returns. */
export interface SoldBill {
  invoice?: Invoice;
  sale?: Sale;
  lines: InvoiceItem[];
  notes: CreditNote[];
}

/** Finds a bill by its invoice or its sale; both lead to the same goods and the same earlier returns. */
export function soldBill(
  { invoices, sales, creditNotes, products }: Pick<BusinessDocument, "invoices" | "sales" | "creditNotes" | "products">,
  { invoiceId, saleId }: { invoiceId?: string; saleId?: string },
): SoldBill | undefined {
  const byId = <T extends { id: string }>(records: readonly T[], id: string | undefined) =>
    id ? records.find((record) => record.id === id) : undefined;
  const asked = byId(invoices, invoiceId);
  const sale = byId(sales, saleId || asked?.saleId);
  const invoice = asked ?? byId(invoices, sale?.invoiceId);
  if (!invoice && !sale) return undefined;

  const notes = creditNotes.filter(
    (note) => (invoice && note.invoiceId === invoice.id) || (sale && note.saleId === sale.id),
  );
  return { invoice, sale, notes, lines: invoice ? invoice.items : counterLines(sale!, products) };
}

/** The lines of a counter sale as they can be returned: at the price paid, tax included. */
function counterLines(sale: Sale, products: readonly Product[]): CreditNoteItem[] {
  const { productId, qty = 1, amount } = sale;
  const lines = sale.lines ?? (productId ? [{ productId, name: "", qty, price: amount / (qty || 1) }] : []);
  return lines.map((line) => {
    const product = products.find((other) => other.id === line.productId);
    return {
      name: line.name || product?.name || "Item",
      hsn: product?.hsn ?? "",
      qty: line.qty,
      rate: line.price,
      gstRate: 0,
      ...(sale.tax && line.gst ? { soldGst: line.gst } : {}),
      ...(line.productId && { productId: line.productId }),
      ...(line.free && { free: true }),
      ...(line.taken?.length && { batch: line.taken[0].no }),
    };
  });
}

/**
 * The lines of a credit note, cut to what can still be returned. Goods of an invoiced bill that are returned through
 * its sale take the invoice's price, GST and discount; goods sold at the counter keep the price paid, with the GST that
 * was inside it.
 */
export function returnLines(bill: SoldBill, wanted: readonly InvoiceItem[], throughSale: boolean): CreditNoteItem[] {
  if (bill.invoice) {
    return throughSale ? invoicedLines(bill, wanted) : clampReturn(bill.lines, bill.notes, wanted);
  }
  return clampReturn(bill.lines, bill.notes, wanted).map((line) => {
    const same = bill.lines.filter((sold) => goodsKey(sold) === goodsKey(line));
    const sold: CreditNoteItem | undefined = same.find((other) => other.rate === line.rate) ?? same[0];
    return { ...line, hsn: line.hsn || sold?.hsn, ...(sold?.soldGst && { soldGst: sold.soldGst }) };
  });
}

function invoicedLines({ lines: sold, notes }: SoldBill, wanted: readonly InvoiceItem[]): CreditNoteItem[] {
  const left = piecesLeft(sold, notes);
  const unitPrice = (line: InvoiceItem) => line.rate / lineFactor(line);
  return wanted.flatMap((line) => {
    const goods = [...sold.keys()].filter(
      (index) => goodsKey({ ...sold[index], free: false }) === goodsKey({ ...line, free: false }),
    );
    const samePrice = goods.filter((index) => unitPrice(sold[index]) === unitPrice(line));
    const places = samePrice.length > 0 ? samePrice : goods.filter((index) => !sold[index].free);

    let open = pieces(line);
    return places.flatMap((index) => {
      const from = sold[index];
      const qty = roundQty4(Math.min(open, left[index]));
      if (!(qty > 0)) return [];
      open -= qty;
      left[index] -= qty;
      const { packSize: _pack, discount: _discount, discPct: _pct, unit: _unit, ...rest } = line;
      return [
        {
          ...rest,
          hsn: from.hsn,
          qty,
          rate: unitPrice(from),
          gstRate: from.gstRate,
          ...(from.cessRate && { cessRate: from.cessRate }),
          ...(from.free && { free: true }),
          ...shareOfDiscount(from, qty / pieces(from)),
        },
      ];
    });
  });
}

/** What the returned goods cost: as they were sold, else as the item costs now. */
export function returnCost(
  items: readonly InvoiceItem[],
  sale: Sale | undefined,
  products: readonly Product[],
): number {
  return roundPaise(
    items.reduce((sum, item) => {
      const sold = sale?.lines?.find(
        (line) => goodsKey({ ...line, free: false }) === goodsKey({ ...item, free: false }),
      );
      const cost = sold?.cost ?? products.find((product) => product.id === item.productId)?.cost ?? 0;
      return sum + cost * pieces(item);
    }, 0),
  );
}

/** Pieces of an item that a bill moves into or out of stock, of one batch where that is known. */
export interface MovedGoods {
  productId: string;
  qty: number;
  batch?: string;
}

/** The first batch that a line names; a bill lists them as "B1, B2". */
export const firstBatch = (line: Pick<InvoiceItem, "batch">) => line.batch?.split(",")[0].trim() || undefined;

/**
 * The goods that deleting a sale or purchase bill still has to move: what its notes moved already stays where it is.
 * A credit note that put nothing back into stock has moved nothing.
 */
export function notMovedByNotes<T extends MovedGoods>(
  goods: readonly T[],
  notes: readonly (CreditNote | DebitNote)[],
): T[] {
  const moved = notes
    .filter((note) => !("restock" in note) || note.restock)
    .flatMap((note) => note.items)
    .map((item) => ({ goods: item.productId ?? "", kind: firstBatch(item), qty: pieces(item) }));
  const left = setOff(
    goods.map(({ productId, batch, qty }) => ({ goods: productId, kind: batch, qty })),
    moved,
  );
  return goods.flatMap((each, index) => {
    const qty = roundQty4(left[index]);
    return qty > 0 ? [{ ...each, qty }] : [];
  });
}
