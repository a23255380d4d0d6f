import { maybe, number, object, soundOf, text } from "@/base/reply";
import { textOf } from "@/base/unknown";
import type { BizState } from "@/store/bizState";

/** One key of a business, as the website lists it. */
export const siteKey = object({
  id: text,
  label: textOf,
  masked: textOf,
  createdAt: text,
  lastUsedAt: maybe(text),
  revokedAt: maybe(text),
});
export type SiteKey = ReturnType<typeof siteKey>;

const maybeText = maybe(text);

/** What has arrived on the shop's website. */
export const siteSync = object({
  counts: object({ newOrders: number, feedback: number, contacts: number }),
  feedback: soundOf(
    object({ id: text, source: maybeText, name: maybeText, rating: number, note: maybeText, createdAt: text }),
  ),
  contacts: soundOf(
    object({
      id: text,
      name: text,
      phone: maybeText,
      email: maybeText,
      tags: maybeText,
      notes: maybeText,
      createdAt: text,
    }),
  ),
});
export type SiteSync = ReturnType<typeof siteSync>;

/** What the shop's website may show. Costs and suppliers are no part of it. */
export function catalogOf({ business, products }: Pick<BizState, "business" | "products">) {
  const { name, owner, type, phone, email, address, city, upiId, currency } = business;
  return {
    business: { name, owner, type, phone, email, address, city: city ?? "", upiId, currency },
    products: products.map((product) => ({
      id: product.id,
      name: product.name,
      kind: product.kind,
      price: product.price,
      barcode: product.barcode ?? "",
      sku: product.sku ?? "",
      stock: product.stock,
      lowAt: product.lowAt,
      unit: product.duration ?? "",
      offerPrice: product.offerPrice ?? null,
      featured: product.featured ?? false,
      active: true,
    })),
    publishedAt: new Date().toISOString(),
  };
}

/** Adds the feedback and the contacts that the business does not have yet, and counts them. */
export function mergeInto({ feedbacks, contacts, crmAdd }: BizState, sync: SiteSync) {
  const newFeedback = unknownTo(feedbacks, sync.feedback);
  for (const { id, source, name, rating, note, createdAt } of newFeedback) {
    const [customer, date] = [name || "Website", createdAt.slice(0, 10)];
    crmAdd("feedbacks", { webId: id, source: source || "website", customer, rating, note, date });
  }
  const newContacts = unknownTo(contacts, sync.contacts);
  for (const { id, name, phone, email, tags, notes, createdAt } of newContacts) {
    const createdDate = createdAt.slice(0, 10);
    crmAdd("contacts", { webId: id, name, phone, email, tags: tags || "Website", notes, createdDate });
  }
  return { feedback: newFeedback.length, contacts: newContacts.length };
}

function unknownTo<Entry extends { id: string }>(records: readonly { webId?: string }[], entries: Entry[]) {
  const known = new Set(records.map((record) => record.webId));
  return entries.filter((entry) => !known.has(entry.id));
}
