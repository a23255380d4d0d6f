import { faultIn, numberOf, type Typed } from "@/base/figures";
import type { NewProduct } from "@/store/stock/productActions";
import type { Product } from "@/store/records/stock";
import { precisionOf, roundQty, UNIT_BY_ID } from "@/store/stock/units";

export const MOST_BREAKS = 4;

/** An item as it stands in the editor: figures as they were typed. */
export interface ItemDraft {
  loose: boolean;
  name: string;
  image: string | undefined;
  sku: string;
  barcode: string;
  category: string;
  /** The category that is being typed; absent while one is chosen from the list. */
  newCategory: string | undefined;
  unit: string;
  /** Decimals that hold over those of the unit. */
  unitPrecision: number | undefined;
  /** How many of the smaller unit are in the larger one, where the editor asks for it. */
  contents: Typed;
  price: Typed;
  cost: Typed;
  wholesale: Typed;
  distributor: Typed;
  mrp: Typed;
  hsn: string;
  /** Empty: the usual rate. */
  gstRate: string;
  slabs: readonly { minQty: Typed; price: Typed }[];
  packUnit: string;
  packSize: Typed;
  batchTrack: boolean;
  schemeBuy: Typed;
  schemeFree: Typed;
  stock: Typed;
  lowAt: Typed;
  supplier: string;
  supplierPhone: string;
}

/** What the editor begins with: a blank item, or the one that is changed. */
export function startDraft(item?: Product): ItemDraft {
  const { prices, pack, scheme } = item ?? {};
  return {
    loose: item?.loose ?? false,
    name: item?.name ?? "",
    image: item?.image,
    sku: item?.sku ?? "",
    barcode: item?.barcode ?? "",
    category: (item?.category ?? "").trim(),
    newCategory: undefined,
    unit: item?.unit || "pcs",
    unitPrecision: item?.unitPrecision,
    contents: undefined,
    price: item?.price,
    cost: item?.cost,
    wholesale: prices?.wholesale || undefined,
    distributor: prices?.distributor || undefined,
    mrp: item?.mrp || undefined,
    hsn: item?.hsn ?? "",
    gstRate: String(item?.gstRate ?? ""),
    slabs: item?.slabs ?? [],
    packUnit: pack?.unit || "box",
    packSize: pack?.size,
    batchTrack: item?.batchTrack ?? false,
    schemeBuy: scheme?.buy,
    schemeFree: scheme?.free,
    stock: item?.stock,
    lowAt: item ? item.lowAt : 5,
    supplier: item?.supplier ?? "",
    supplierPhone: item?.supplierPhone ?? "",
  };
}

const above0 = (typed: Typed) => (numberOf(typed) > 0 ? numberOf(typed) : undefined);
const textOrNone = (text: string) => text.trim() || undefined;

/** Whether the draft can be stored: it has a name and a price. */
export const isComplete = (draft: ItemDraft) => draft.name.trim() !== "" && above0(draft.price) !== undefined;

/** Whether the fields that most items leave blank hold anything. */
export const hasExtras = (draft: ItemDraft) =>
  draft.batchTrack ||
  draft.slabs.length > 0 ||
  [draft.wholesale, draft.distributor, draft.mrp, draft.hsn, draft.gstRate, draft.packSize, draft.schemeBuy].some(
    Boolean,
  );

/** Which figure cannot be read, if any. Loose goods show no pack. */
export const itemFault = (draft: ItemDraft) => faultIn(draft.loose ? { ...draft, packSize: undefined } : draft);

const stockWasTyped = ({ stock }: ItemDraft, item: Product) => stock !== undefined && stock !== item.stock;

/**
 * The fields to store. Changing an item, those without a value take the old one away, while the stock is there only when
 * it was changed: goods may be sold while the editor is open.
 */
export function itemFields(draft: ItemDraft, item?: Product): NewProduct {
  const { loose, unit } = draft;
  const wholesale = above0(draft.wholesale);
  const distributor = above0(draft.distributor);
  const buy = above0(draft.schemeBuy);
  const free = above0(draft.schemeFree);
  const packSize = Math.round(numberOf(draft.packSize));
  const slabs = draft.slabs
    .map(({ minQty, price }) => ({ minQty: above0(minQty) ?? 0, price: above0(price) ?? 0 }))
    .filter(({ minQty, price }) => minQty > 0 && price > 0)
    .toSorted((one, other) => one.minQty - other.minQty);

  const fields = {
    kind: "product",
    name: draft.name.trim(),
    sku: draft.sku.trim(),
    barcode: textOrNone(draft.barcode),
    category: textOrNone(draft.newCategory ?? draft.category),
    unit: !loose && unit === "pcs" ? undefined : unit,
    unitPrecision: loose ? precisionOf({ unit, loose }) : (draft.unitPrecision ?? UNIT_BY_ID[unit]?.precision ?? 0),
    loose,
    price: above0(draft.price) ?? 0,
    cost: numberOf(draft.cost),
    prices: wholesale || distributor ? { wholesale, distributor } : undefined,
    slabs: slabs.length > 0 ? slabs : undefined,
    mrp: above0(draft.mrp),
    hsn: textOrNone(draft.hsn),
    gstRate: draft.gstRate ? Number(draft.gstRate) : undefined,
    pack: !loose && packSize > 1 ? { unit: draft.packUnit, size: packSize } : undefined,
    scheme: buy && free ? { buy, free } : undefined,
    batchTrack: draft.batchTrack || undefined,
    lowAt: numberOf(draft.lowAt),
    supplier: textOrNone(draft.supplier),
    supplierPhone: textOrNone(draft.supplierPhone),
    duration: item?.duration ?? "",
    status: item?.status ?? "active",
    image: draft.image,
  } satisfies Partial<NewProduct>;

  // Every move of the stock is rounded like this; half a piece on the shelf would never match what is sold.
  const stock = roundQty(numberOf(draft.stock), precisionOf(fields));
  return !item || stockWasTyped(draft, item) ? { ...fields, stock } : (fields as NewProduct);
}
