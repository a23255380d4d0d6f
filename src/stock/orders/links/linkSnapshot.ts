import { inOneLine } from "@/base/dotted";
import { markOf } from "@/base/ids";
import { partyMarks } from "@/billing/shared/customers/findCustomers";
import { showGstOnDocs } from "@/store/gst/gst";
import { priceFor } from "@/store/parties/pricing";
import type { BusinessDocument } from "@/store/records/document";
import type { Contact } from "@/store/records/parties";
import type { Invoice } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import type { OrderLink } from "@/store/records/workspace";
import { stockStatus } from "@/store/stock/inventory";

const ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

/** The part of a link's address that nobody can guess. */
export function newLinkToken(): string {
  let token = "";
  while (token.length < 32)
    // 248 is 4 × 62: without the bytes above, every character is equally likely.
    for (const byte of crypto.getRandomValues(new Uint8Array(48))) if (byte < 248) token += ALPHABET[byte % 62];
  return token.slice(0, 32);
}

/** For whom a link can order. */
export const linkParties = (
  { kind, partyId, staffId }: Pick<OrderLink, "kind" | "partyId" | "staffId">,
  contacts: readonly Contact[],
) =>
  contacts.filter(({ id, salesmanId }) =>
    kind === "retailer" ? id === partyId : salesmanId && salesmanId === staffId,
  );

/** The GST rate of each item on its latest invoice. */
export function lastInvoicedGst(invoices: readonly Invoice[]): Map<string, number> {
  const dates = new Map<string, string>();
  const rates = new Map<string, number>();
  for (const { date, items } of invoices)
    for (const { productId, free, gstRate } of items) {
      if (!productId || free || date < (dates.get(productId) ?? "")) continue;
      dates.set(productId, date);
      rates.set(productId, gstRate);
    }
  return rates;
}

/** The goods that all links offer, by name. */
export function offeredGoods({ products, invoices }: Pick<BusinessDocument, "products" | "invoices">) {
  const rates = lastInvoicedGst(invoices);
  const { compare } = new Intl.Collator();
  return products
    .filter(({ kind, status, name }) => kind !== "service" && status !== "archived" && name.trim())
    .sort((a, b) => compare(a.name, b.name))
    .map((product) => ({ product, gst: product.gstRate ?? rates.get(product.id) }));
}

export interface LinkData extends Pick<BusinessDocument, "business" | "contacts"> {
  goods: ReturnType<typeof offeredGoods>;
  dueOf: (party: Contact) => number;
}

type OrderLinkSnapshot = ReturnType<typeof buildLinkSnapshot>;

/** All that the holder of a link gets to see. The order of the keys counts in the hash; JSON drops those without a value. */
export function buildLinkSnapshot(
  link: OrderLink,
  { business, contacts, goods, dueOf }: LinkData,
  at = new Date().toISOString(),
) {
  const parties = linkParties(link, contacts);
  const isSalesman = link.kind === "salesman";
  const markOfParty = partyMarks(parties);
  const pricesOf = (product: Product) =>
    isSalesman
      ? { r: product.price, w: product.prices?.wholesale || undefined, d: product.prices?.distributor || undefined }
      : { r: priceFor(product, parties[0]?.priceTier || "retail") };

  return {
    v: 1,
    kind: link.kind,
    biz: { name: business.name || "Shop", phone: business.phone || undefined, upi: business.upiId || undefined },
    label: link.label,
    lid: link.id,
    parties: parties.map((party) => ({
      id: party.id,
      name: party.name,
      due: Math.max(0, Math.round(dueOf(party))),
      // On a party's own link the one rate is its own already.
      tier: (isSalesman && party.priceTier) || "retail",
      // It stands beside the name, and tells two parties of one name apart.
      beat: inOneLine(markOfParty(party), party.beat) || undefined,
    })),
    items: goods.map(({ product, gst }) => ({
      id: product.id,
      name: product.name,
      unit: product.unit || undefined,
      formerUnits: product.recounts?.length,
      // Who has left GST adds none to an order, whatever the latest invoice had.
      gst: showGstOnDocs(business) ? gst : undefined,
      stock: STOCK[stockStatus(product)],
      ...pricesOf(product),
    })),
    at,
  };
}

const STOCK = { ok: "in", low: "low", out: "out" } as const;

/** Tells whether a link must be published again. The time of building does not count. */
export function snapshotHash(snapshot: OrderLinkSnapshot): string {
  const json = JSON.stringify({ ...snapshot, at: "" });
  return `${markOf(json)}:${json.length}`;
}
