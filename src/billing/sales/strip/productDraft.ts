import { numberOf, numberOrNone, type Typed } from "@/base/figures";
import type { Product } from "@/store/records/stock";
import type { NewProduct } from "@/store/stock/productActions";

/** The short product form while it is typed. */
export interface ProductDraft {
  /** Of the product that is edited; none for a new one. */
  id?: string;
  name: string;
  sku: string;
  barcode: string;
  price?: Typed;
  cost?: Typed;
  stock?: Typed;
  lowAt?: Typed;
  offerPrice?: Typed;
}

const LOW_AT = 5;

export const BLANK_PRODUCT: ProductDraft = { name: "", sku: "", barcode: "", lowAt: LOW_AT };

/** The form filled from a product. */
export function draftOf({ id, name, sku = "", barcode = "", price, cost, lowAt, offerPrice }: Product): ProductDraft {
  return { id, name, sku, barcode, price, cost, lowAt, offerPrice };
}

const typedFields = (draft: ProductDraft) => ({
  name: draft.name.trim(),
  sku: draft.sku.trim(),
  barcode: draft.barcode.trim(),
  price: numberOf(draft.price),
  offerPrice: numberOrNone(draft.offerPrice),
});

/** What the form changes on a product. Who does not see the cost leaves it as it is. */
export function draftPatch(draft: ProductDraft, seesCosts: boolean): Partial<Product> {
  return { ...typedFields(draft), lowAt: numberOf(draft.lowAt), ...(seesCosts && { cost: numberOf(draft.cost) }) };
}

/** The product that the form adds to a shop which has so many already. */
export function addedProduct(draft: ProductDraft, count: number): NewProduct {
  const fields = typedFields(draft);
  return {
    ...fields,
    kind: "product",
    sku: fields.sku || `SKU-${count + 1}`,
    cost: numberOf(draft.cost),
    stock: numberOf(draft.stock),
    lowAt: numberOrNone(draft.lowAt) ?? LOW_AT,
    duration: "",
  };
}
