import { todayISO } from "@/base/dates";
import { byText } from "@/base/lists";
import type { Sale } from "../records/sales";
import type { Slice } from "../slice";
import { newPartiesFrom, partyIds } from "./merge";
import { withParties } from "./owners";

/** The buyer as a bill names it; sales and jewellery sales both fit. */
type Buyer = Pick<Sale, "custId" | "customer" | "custPhone" | "custEmail" | "date">;

export interface BuyerActions {
  /** Makes parties of the buyers that are not known yet. Returns how many. */
  saveBuyers(bills: readonly Buyer[]): number;
  /** Makes parties of the buyers on all older bills, once for each business. */
  importSaleBuyers(): void;
}

export const buyerActions = ({ get, set, scheduleSave }: Slice): BuyerActions => ({
  saveBuyers(bills) {
    const buyers = newPartiesFrom(get().contacts, bills);
    if (buyers.length === 0) return 0;
    const idFor = partyIds(get());
    const parties = buyers.map((buyer) => ({ ...buyer, id: idFor(buyer) }));
    const [first] = parties;
    set((state) => withParties(state, [...parties, ...state.contacts]));
    get().addAuditLog({
      action: "crm.contacts_create",
      module: "crm",
      entityType: "contacts",
      entityId: first.id,
      summary:
        parties.length === 1 ? `Saved buyer "${first.name}" from a bill` : `Saved ${parties.length} buyers from bills`,
    });
    scheduleSave();
    return parties.length;
  },

  importSaleBuyers() {
    const { session, business, sales, jewellerySales } = get();
    if (session?.kind !== "owner" || business.buyersImported) return;
    const bills: Buyer[] = [...sales, ...jewellerySales];
    get().saveBuyers(bills.sort((a, b) => byText(a.date, b.date)));
    set((state) => ({ business: { ...state.business, buyersImported: todayISO() } }));
    scheduleSave();
  },
});
