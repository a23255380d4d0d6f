import type { InvoiceItem, TaxType } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import type { LinePricing } from "./pricing";

/** Fields between which Enter moves. */
type LineField = "name" | "qty" | "rate";

/** What each line of the editor needs besides itself. It stays the same object while only lines change. */
export interface LineContext extends LinePricing {
  taxType: TaxType;
  canScan: boolean;
  /** Whose stock is shown: every godown's when absent. */
  godown?: string;
}

/** What a line asks of the editor. These functions never change, so that no other line redraws. */
export interface LineActions {
  change(index: number, edit: (line: InvoiceItem) => InvoiceItem): void;
  /** Types a line's name. */
  rename(index: number, name: string): void;
  /** The name has been typed: if it is an item's, the line becomes that item. */
  settleName(index: number): void;
  link(index: number, product: Product): void;
  remove(index: number): void;
  /** Opens a line's details and closes any other's; with `false`, closes them. */
  open(index: number, on?: boolean): void;
  /** The cursor has come to a line's name: its details follow. */
  come(index: number): void;
  toggleScanner(index: number): void;
  scanned(code: string): void;
  toggleCatalogue(index: number): void;
  /** Types what the open catalogue is searched for. */
  searchCatalogue(text: string): void;
  /** Puts the cursor into a field of a line, its text selected. */
  goTo(index: number, field: LineField): void;
  /** The name of the line after this one; after the last one, a new line. */
  goToNext(index: number): void;
}
