/*
 * Keeps the shop's order links and the ids of incoming orders that have been dealt with. Each
 * action changes the state first and asks for a save last; a link that is created or turned off is
 * also put in the audit log in between.
 */
import { dropById } from "@/base/lists";
import type { OrderLink } from "../records/workspace";
import type { Slice } from "../slice";

export interface OrderLinkActions {
  /** Stores a new order link, or a changed one in its place. */
  saveOrderLink(link: OrderLink): void;
  /** Turns an order link off. */
  removeOrderLink(id: string): void;
  /** Remembers the incoming orders that have been dealt with. */
  markLinkEntries(ids: readonly string[]): void;
}

const MOST_REMEMBERED = 500;

export const orderLinkActions = ({ get, set, scheduleSave }: Slice): OrderLinkActions => {
  const find = (id: string) => get().orderLinks.find((link) => link.id === id);
  const log = (verb: "create" | "revoke", entityId: string, summary: string) =>
    get().addAuditLog({ action: `orderlink.${verb}`, module: "sales", entityType: "orderlink", entityId, summary });

  return {
    saveOrderLink(link) {
      // Has to be asked before `set`: afterwards the link is found in any case, and no creation
      // would be logged.
      const isNew = !find(link.id);
      set(({ orderLinks }) => ({
        orderLinks: isNew ? [link, ...orderLinks] : orderLinks.map((old) => (old.id === link.id ? link : old)),
      }));
      if (isNew) log("create", link.id, `Order link created for ${link.label}`);
      scheduleSave();
    },

    removeOrderLink(id) {
      // Taken before the link is dropped, as the log still needs its label. An unknown id changes,
      // logs and saves nothing.
      const gone = find(id);
      if (!gone) return;
      set((state) => ({ orderLinks: dropById(state.orderLinks, id) }));
      log("revoke", id, `Order link for ${gone.label} turned off`);
      scheduleSave();
    },

    markLinkEntries(ids) {
      if (ids.length === 0) return;
      // New ids go first and the `Set` keeps the first of equal ones, so the cut drops those
      // marked longest ago. With 500 remembered and 3 new ones, the 3 and the first 497 stay.
      set(({ linkInboxDone }) => ({
        linkInboxDone: [...new Set([...ids, ...linkInboxDone])].slice(0, MOST_REMEMBERED),
      }));
      scheduleSave();
    },
  };
};
