import { numberOf, type Typed } from "@/base/figures";
import { round2 } from "@/base/money";
import type { Product } from "@/store/records/stock";
import { soldService } from "@/store/sales/serviceSale";

export interface ServiceDraft {
  name: string;
  charge: Typed;
  duration: string;
}

/** What the form of a service says. */
export const serviceOf = (draft: ServiceDraft) => ({
  name: draft.name.trim(),
  price: round2(numberOf(draft.charge)),
  duration: draft.duration.trim(),
});

/** A new service, numbered after all items, goods included. */
export const newService = (draft: ServiceDraft, products: readonly Product[]) => ({
  ...serviceOf(draft),
  kind: "service" as const,
  sku: `SRV-${products.length + 1}`,
  cost: 0,
  stock: 0,
  lowAt: 0,
});

/** What a quick bill keeps when it is closed unsaved. Date and time start anew. */
export interface QuickBillDraft {
  client: string;
  /** Empty for an amount typed by hand. */
  serviceId: string;
  amount: Typed;
  mode: "cash" | "upi" | "credit";
}

export const NEW_QUICK_BILL: QuickBillDraft = { client: "", serviceId: "", amount: undefined, mode: "upi" };

/** The counter sale of a quick bill: a service is billed at its charge, whatever was typed before. */
export const quickSale = (draft: QuickBillDraft & { date: string; time: string }, service: Product | undefined) => ({
  date: draft.date,
  time: draft.time,
  customer: draft.client.trim() || "Walk-in",
  ...soldService(service?.name ?? "Service", round2(service ? service.price : numberOf(draft.amount)), service?.id),
  mode: draft.mode,
});

/** What a quick bill lacks. A service on credit stands in its client's khata alone: without a name nobody could collect it. */
export const missingIn = ({ productId, mode, customer }: ReturnType<typeof quickSale>): string =>
  productId && mode === "credit" && customer === "Walk-in" ? "A service on credit needs the client's name." : "";
