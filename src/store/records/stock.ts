import type { Contact, PriceTier, Supplier } from "./parties";
import type { Sale } from "./sales";

export interface Batch {
  /** The number printed on the goods. */
  no: string;
  /** Expiry month, "YYYY-MM". */
  exp?: string;
  mrp?: number;
  qty: number;
}

/** An entry of a product's stock log; the newest 40 are kept, oldest first. */
export interface StockMove {
  date: string;
  time: string;
  delta: number;
  reason: string;
  note?: string;
  after: number;
  /** How many units its item had had before the one of this move. Absent: none. */
  formerUnits?: number;
}

export interface Godown {
  id: string;
  name: string;
}

/** An item of the catalogue: goods or a service. */
export interface Product {
  id: string;
  /** Absent counts as goods. */
  kind?: "product" | "service";
  name: string;
  sku?: string;
  barcode?: string;
  category?: string;
  status?: string;
  price: number;
  offerPrice?: number;
  prices?: Partial<Record<PriceTier, number>>;
  slabs?: { minQty: number; price: number }[];
  scheme?: { buy: number; free: number };
  /** Owner only. */
  cost?: number;
  /** The newest 12, oldest first. `rate` is what the supplier asked before a GST that is a part of the cost. Owner only. */
  costHistory?: { date: string; cost: number; rate?: number }[];
  mrp?: number;
  hsn?: string;
  gstRate?: number;
  cessRate?: number;
  unit?: string;
  unitPrecision?: number;
  /**
   * The units in which it was counted before, the first one first: how much one of it is in the next, 0.001 from g to kg,
   * and how much there was of it then. Bills note by `formerUnits` which of them they count in.
   */
  recounts?: { unit?: string; unitPrecision?: number; by: number; stock: number }[];
  loose?: boolean;
  pack?: { unit: string; size: number };
  batchTrack?: boolean;
  batches?: Batch[];
  /** Total in hand, in the product's own unit. */
  stock: number;
  /** Quantity in each named godown; the rest is in the main stock. */
  stockAt?: Record<string, number>;
  stockLog?: StockMove[];
  /** Ids of the bill moves that a merge has taken out of this stock again. */
  voided?: string[];
  /** On a device of staff: what only the owner sees, sealed. */
  _o?: string;
  lowAt?: number;
  supplier?: string;
  supplierPhone?: string;
  image?: string;
  duration?: string;
  featured?: boolean;
  createdDate?: string;
  updatedDate?: string;
}

/** What a spreadsheet import adds and changes in one go. */
export interface ImportBatch {
  label: string;
  products: ImportPart<Product>;
  contacts: ImportPart<Contact>;
  suppliers: ImportPart<Supplier>;
  /** Old bills, mostly unpaid ones. They move no stock. */
  sales: Omit<Sale, "id">[];
}

export interface ImportPart<T> {
  add: Omit<T, "id">[];
  update: { id: string; patch: Partial<T> }[];
}

/**
 * What a move added to an item's total, godowns and batches, below 0 for what it took, and the lines that it logged. What a
 * restaurant cooks with has a total alone.
 */
export interface GoodsMoved {
  stock: number;
  stockAt?: Record<string, number>;
  batches?: Pick<Batch, "no" | "qty">[];
  stockLog?: StockMove[];
}

/**
 * The goods that a return or a deletion moved. A return is "dropped" when it is deleted after its bill. An invoice that
 * is deleted without its sale moves none.
 */
export interface BillMove {
  id: string;
  kind:
    | "return"
    | "returnDeleted"
    | "returnDropped"
    | "saleDeleted"
    | "purchaseDeleted"
    | "invoiceDeleted"
    | "importUndone";
  /** The sale, the purchase or the import. */
  billId: string;
  /** The credit or debit note, or the deleted invoice. */
  noteId?: string;
  /** Of a bill's deletion: the moves of returns that it allowed for. */
  seen?: string[];
  /** By item or ingredient. */
  goods: Record<string, GoodsMoved>;
}
