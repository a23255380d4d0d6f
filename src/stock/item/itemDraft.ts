import { typedNumber } from "@/base/typed";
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
  price: string;
  cost: string;
  wholesale: string;
  distributor: string;
  mrp: string;
  hsn: string;
  /** Empty: the usual rate. */
  gstRate: string;
  slabs: readonly { minQty: string; price: string }[];
  packUnit: string;
  packSize: string;
  batchTrack: boolean;
  schemeBuy: string;
  schemeFree: string;
  stock: string;
  lowAt: string;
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
    price: typed(item?.price),
    cost: typed(item?.cost),
    wholesale: typed(prices?.wholesale || undefined),
    distributor: typed(prices?.distributor || undefined),
    mrp: typed(item?.mrp || undefined),
    hsn: item?.hsn ?? "",
    gstRate: typed(item?.gstRate),
    slabs: (item?.slabs ?? []).map(({ minQty, price }) => ({ minQty: typed(minQty), price: typed(price) })),
    packUnit: pack?.unit || "box",
    packSize: typed(pack?.size),
    batchTrack: item?.batchTrack ?? false,
    schemeBuy: typed(scheme?.buy),
    schemeFree: typed(scheme?.free),
    stock: typed(item?.stock),
    lowAt: item ? typed(item.lowAt) : "5",
    supplier: item?.supplier ?? "",
    supplierPhone: item?.supplierPhone ?? "",
  };
}

const typed = (value: number | undefined) => (typeof value === "number" ? String(value) : "");
const above0 = (text: string) => {
  const value = typedNumber(text) ?? 0;
  return value > 0 ? value : undefined;
};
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

/** A stock that was retyped, but not as a number, would be lost in silence. */
export const isStockUnclear = (draft: ItemDraft, item?: Product) =>
  item !== undefined && stockWasTyped(draft, item) && typedNumber(draft.stock) === undefined;

const stockWasTyped = (draft: ItemDraft, item: Product) =>
  draft.stock.trim() !== "" && draft.stock !== startDraft(item).stock;

/**
 * The fields to store. Changing an item, those without a value take the old one away, while photo and stock are there
 * only when they were changed: goods may be sold while the editor is open.
 */
export function itemFields(draft: ItemDraft, item?: Product): NewProduct {
  const { loose, unit } = draft;
  const wholesale = above0(draft.wholesale);
  const distributor = above0(draft.distributor);
  const buy = above0(draft.schemeBuy);
  const free = above0(draft.schemeFree);
  const packSize = Math.round(typedNumber(draft.packSize) ?? 0);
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
    cost: typedNumber(draft.cost) ?? 0,
    prices: wholesale || distributor ? { wholesale, distributor } : undefined,
    slabs: slabs.length > 0 ? slabs : undefined,
    mrp: above0(draft.mrp),
    hsn: textOrNone(draft.hsn),
    gstRate: typedNumber(draft.gstRate),
    pack: !loose && packSize > 1 ? { unit: draft.packUnit, size: packSize } : undefined,
    scheme: buy && free ? { buy, free } : undefined,
    batchTrack: draft.batchTrack || undefined,
    lowAt: typedNumber(draft.lowAt) ?? 0,
    supplier: textOrNone(draft.supplier),
    supplierPhone: textOrNone(draft.supplierPhone),
    duration: item?.duration ?? "",
    status: item?.status ?? "active",
    ...(draft.image !== item?.image && { image: draft.image }),
  } satisfies Partial<NewProduct>;

  // Every move of the stock is rounded like this; half a piece on the shelf would never match what is sold.
  const stock = roundQty(typedNumber(draft.stock) ?? 0, precisionOf(fields));
  return !item || stockWasTyped(draft, item) ? { ...fields, stock } : (fields as NewProduct);
}
