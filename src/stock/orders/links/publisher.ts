import { markOf, uid } from "@/base/ids";
import { nextTurn } from "@/platform/nextTurn";
import type { BizStore } from "@/store/createBiz";
import type { BusinessDocument } from "@/store/records/document";
import type { OrderLink } from "@/store/records/workspace";
import { shareDelete, sharePut } from "./shareRequests";
import { buildLinkSnapshot, type LinkData, newLinkToken, offeredGoods, snapshotHash } from "./linkSnapshot";
import { sittingOf } from "./sitting";

export type Publisher = ReturnType<typeof createPublisher>;

/** The party or salesman whose link it is. */
export const linkHolder = (link: OrderLink) => link.partyId ?? link.staffId;

/** Makes, updates and withdraws links. Each step throws when its request fails, and answers null when it came to nothing. */
export function createPublisher(biz: BizStore) {
  const { getState: get, platform, books } = biz;
  const leaving = new Set<string>();
  let offered: (Pick<BusinessDocument, "products" | "invoices"> & Pick<LinkData, "goods">) | undefined;

  function snapshotOf(link: OrderLink) {
    const { session, business, contacts, products, invoices } = get();
    // All invoices are walked once for all links.
    if (offered?.products !== products || offered.invoices !== invoices)
      offered = { products, invoices, goods: offeredGoods({ products, invoices }) };
    const snapshot = buildLinkSnapshot(link, { business, contacts, goods: offered.goods, dueOf: books.due });
    // The link goes on showing the UPI ID that the owner has published last, whatever staff send.
    const upi = session?.kind === "staff" ? link.pubHash?.split(":")[2] : markOf(snapshot.biz.upi ?? "");
    return { snapshot, marks: { pubHash: `${snapshotHash(snapshot)}:${upi ?? ""}`, pubAt: snapshot.at } };
  }

  return {
    /** A link is stored only once it works. */
    async createLink(kind: OrderLink["kind"], holderId: string): Promise<OrderLink | null> {
      const sitting = sittingOf(biz);
      const { contacts, staff, orderLinks } = get();
      if (!sitting || !holderId || orderLinks.some((link) => linkHolder(link) === holderId)) return null;
      const isParty = kind === "retailer";
      const link: OrderLink = {
        id: uid("olk"),
        token: newLinkToken(),
        kind,
        ...(isParty ? { partyId: holderId } : { staffId: holderId }),
        label: (isParty ? contacts : staff).find(({ id }) => id === holderId)?.name ?? "Link",
        createdAt: new Date().toISOString(),
      };
      const { snapshot, marks } = snapshotOf(link);
      await sharePut(platform, link.token, sitting.bizId, snapshot);
      if (!sitting.lasts()) return null;
      get().saveOrderLink({ ...link, ...marks });
      return link;
    },

    /** Publishes the links that have changed, or all of them, up to the first failure. Answers how many. */
    async republishLinks(isForced: boolean): Promise<number | null> {
      const sitting = sittingOf(biz);
      if (!sitting) return null;
      let count = 0;
      for (const link of get().orderLinks) {
        const isOn = () => !leaving.has(link.id) && get().orderLinks.some(({ id }) => id === link.id);
        await nextTurn();
        if (!sitting.lasts() || (!isForced && get().cloudOff)) return null;
        if (!isOn()) continue;
        const { snapshot, marks } = snapshotOf(link);
        if (!isForced && marks.pubHash === link.pubHash) continue;
        await sharePut(platform, link.token, sitting.bizId, snapshot).catch((error: { code?: number }) => {
          if (!sitting.lasts() || !isOn()) return;
          // Turned off for good: a backup, or a device that had not heard of it, has brought it back.
          if (error.code !== 409) throw error;
          get().removeOrderLink(link.id);
        });
        if (!sitting.lasts()) return null;
        if (!isOn()) continue;
        get().saveOrderLink({ ...link, ...marks });
        count++;
      }
      return count;
    },

    /** A link is forgotten only once the server no longer serves it. */
    async turnOff({ id, token }: OrderLink): Promise<true | null> {
      const sitting = sittingOf(biz);
      if (!sitting) return null;
      leaving.add(id);
      try {
        await shareDelete(platform, token).catch(unlessGone);
      } finally {
        leaving.delete(id);
      }
      if (!sitting.lasts()) return null;
      get().removeOrderLink(id);
      return true;
    },
  };
}

function unlessGone(error: { code?: number }): void {
  if (error.code !== 404) throw error;
}
