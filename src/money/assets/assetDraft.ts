import { faultIn, numberOf, type Typed } from "@/base/figures";
import { roundPaise } from "@/base/money";
import { dateFault, type DateRule } from "@/base/typed";
import type { PayMode } from "@/billing/shared/payModes";
import { type AssetCategory, CAT_DEFAULTS, fyOf } from "@/store/assets/depreciation";
import { DEFAULT_GST, filesGst } from "@/store/gst/gst";
import type { New } from "@/store/recordList";
import type { Business } from "@/store/records/business";
import type { Asset, AssetDueKind } from "@/store/records/money";
import { categoryOf, type Translate } from "./assetTexts";

export const ASSET_GST_RATES = [0, 5, 12, 18, 28, 40];
const DUE_KINDS: readonly AssetDueKind[] = ["insurance", "puc", "service", "warranty"];

/** What an asset can remind of: only a vehicle has a PUC. */
export const dueKindsOf = ({ category }: AssetDraft) =>
  DUE_KINDS.filter((kind) => kind !== "puc" || category === "vehicle");

/** A building may be far older than the shop's books. */
export const OLDEST_YEAR = 1900;

/** An asset as it is typed. */
export interface AssetDraft extends Record<AssetDueKind, string> {
  name: string;
  category: AssetCategory;
  boughtOn: string;
  /** Without GST. */
  price: Typed;
  gstRate: number;
  itc: boolean;
  method: NonNullable<Asset["method"]>;
  rate: Typed;
  life: Typed;
  residual: Typed;
  putToUseOn: string;
  /** It is written down from a value on a chosen day, not from its cost. */
  old: boolean;
  openingValue: Typed;
  openingOn: string;
  supplierId: string;
  billNo: string;
  paid: "full" | "credit";
  payMode: PayMode;
  location: string;
  regNo: string;
  serialNo: string;
  note: string;
}

/** The form for a new asset. */
export function newDraft(today: string, owner: Partial<Business>): AssetDraft {
  const blank = { name: "", category: "furniture", cost: 0, boughtOn: today };
  return { ...draftOf(blank, today, owner), price: undefined, gstRate: DEFAULT_GST };
}

/** The form for a saved asset, its price without GST again. */
export function draftOf(asset: New<Asset, "status">, today: string, owner: Partial<Business>): AssetDraft {
  const { cost, gstPaid = 0, due = {} } = asset;
  const category = categoryOf(asset);
  const itc = gstPaid > 0 ? asset.itcClaimed !== false : filesGst(owner);
  const price = itc ? cost : roundPaise(cost - gstPaid);
  return {
    name: asset.name,
    category,
    boughtOn: asset.boughtOn,
    price,
    gstRate: price > 0 ? Math.round((gstPaid / price) * 100) : 0,
    itc,
    method: asset.method ?? "wdv",
    rate: asset.rate ?? CAT_DEFAULTS[category].rate,
    life: asset.lifeYears ?? CAT_DEFAULTS[category].life,
    residual: asset.residual,
    putToUseOn: asset.putToUseOn ?? "",
    old: typeof asset.openingValue === "number",
    openingValue: asset.openingValue,
    openingOn: asset.openingOn ?? `${fyOf(today)}-04-01`,
    supplierId: asset.supplierId ?? "",
    billNo: "",
    paid: "full",
    payMode: "cash",
    location: asset.location ?? "",
    regNo: asset.regNo ?? "",
    serialNo: asset.serialNo ?? "",
    insurance: due.insurance ?? "",
    puc: due.puc ?? "",
    service: due.service ?? "",
    warranty: due.warranty ?? "",
    note: asset.note ?? "",
  };
}

/** What the asset costs: GST that is not claimed back is a part of its cost in the books. */
export function amountsOf(draft: AssetDraft) {
  const price = numberOf(draft.price);
  const gst = roundPaise((price * draft.gstRate) / 100);
  const total = roundPaise(price + gst);
  return { price, gst, total, cost: draft.itc ? roundPaise(price) : total };
}

/** The limits of the form's dates, with their captions. */
export function dateRules({ boughtOn }: AssetDraft, today: string, t: Translate) {
  const rule = (label: string, limits?: DateRule) => ({ label, fromYear: OLDEST_YEAR, ...limits });
  const reminder = (kind: AssetDueKind) => rule(t(`as_due_${kind}`), { optional: true });
  return {
    boughtOn: rule(t("as_bought_on"), { max: today }),
    putToUseOn: rule(t("as_put_to_use"), { optional: true, min: boughtOn }),
    openingOn: rule(t("as_opening_on")),
    insurance: reminder("insurance"),
    puc: reminder("puc"),
    service: reminder("service"),
    warranty: reminder("warranty"),
  };
}

/** Why the asset cannot be saved; empty when it can. Fields that its choices leave out do not count. */
export function assetFault(draft: AssetDraft, today: string, t: Translate): string {
  const { name, price, boughtOn, method, rate, life, residual, old, openingValue } = draft;
  const unreadable = faultIn([
    price,
    method === "wdv" && rate,
    method === "slm" && [life, residual],
    old && openingValue,
  ]);
  if (unreadable) return unreadable;
  if (!name.trim() || numberOf(price) <= 0 || !boughtOn) return t("as_need");
  if (method === "wdv" && numberOf(rate) > 100) return `${t("as_rate")}: It cannot be above 100.`;

  const rules = dateRules(draft, today, t);
  const dates = ["boughtOn", "putToUseOn", ...(old ? (["openingOn"] as const) : []), ...dueKindsOf(draft)] as const;
  return dates.map((date) => dateFault(draft[date], rules[date])).find(Boolean) ?? "";
}

/** The record to save. It names every field, also those without a value: an edit then removes them. */
export function assetOf(draft: AssetDraft): New<Asset, "status"> {
  const { category, method, old } = draft;
  const { gst, cost } = amountsOf(draft);
  const isStraight = method === "slm";
  const due = dueKindsOf(draft)
    .filter((kind) => draft[kind])
    .map((kind) => [kind, draft[kind]] as const);
  return {
    name: draft.name.trim(),
    category,
    boughtOn: draft.boughtOn,
    cost,
    gstPaid: gst > 0 ? gst : undefined,
    itcClaimed: gst > 0 ? draft.itc : undefined,
    method,
    rate: method === "none" ? undefined : numberOf(draft.rate) || CAT_DEFAULTS[category].rate,
    lifeYears: (isStraight && numberOf(draft.life)) || undefined,
    residual: isStraight && draft.residual !== undefined ? numberOf(draft.residual) : undefined,
    putToUseOn: draft.putToUseOn || undefined,
    openingValue: old ? numberOf(draft.openingValue) : undefined,
    openingOn: old ? draft.openingOn : undefined,
    supplierId: draft.supplierId || undefined,
    location: draft.location.trim() || undefined,
    regNo: draft.regNo.trim().toUpperCase() || undefined,
    serialNo: draft.serialNo.trim() || undefined,
    due: due.length > 0 ? Object.fromEntries(due) : undefined,
    note: draft.note.trim() || undefined,
  };
}

/** The supplier's bill for a new asset. Its one line names no item of the stock, so nothing moves there. */
export function supplierBillOf(draft: AssetDraft, note: string) {
  const { price, total } = amountsOf(draft);
  return {
    supplierId: draft.supplierId,
    billNo: draft.billNo.trim() || "-",
    date: draft.boughtOn,
    items: [{ name: draft.name.trim(), qty: 1, rate: price, gstRate: draft.gstRate }],
    total,
    ...(draft.paid === "full" && { paidNow: total, paidMode: draft.payMode }),
    note,
  };
}
