import { withBilledSuppliers } from "../purchases/billedSuppliers";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import type { Slice } from "../slice";
import { billedParties } from "./billedParties";
import { withLateBills } from "./lateBills";
import { withoutCopy } from "./merge";
import { addParties, type Khata } from "./newPhones";

/** After a merge into the books `before`: a party has the bills that were made out to its old phone meanwhile. */
export function followNewPhones({ get, set, scheduleSave, books }: Slice, before: Khata): void {
  const { sales, salesOrders } = get();
  const late = withLateBills(before, get(), books.partiesOf);
  if (late.sales === sales && late.salesOrders === salesOrders) return;
  set({ sales: late.sales, salesOrders: late.salesOrders });
  scheduleSave();
}

/** After a merge into the books `before`: whoever was removed elsewhere while money came to hang on him is back. */
export function bringBackBilled(slice: Slice, before: BusinessDocument): void {
  const suppliers = withBilledSuppliers(before, slice.get());
  if (suppliers) slice.set({ suppliers });
  const parties = billedParties(before, slice.get());
  if (parties.length > 0) addParties(slice, parties);
}

/** Makes one party of a new buyer whom two devices added. */
export function joinBuyer({ get, set, scheduleSave }: Slice, kept: Contact, copy: Contact): void {
  set((state) => withoutCopy(state, kept, copy));
  get().addAuditLog({
    actorType: "system",
    action: "crm.contacts_merge",
    module: "crm",
    entityType: "contacts",
    entityId: kept.id,
    summary: `Two devices added one buyer: merged the second "${copy.name}" into the first`,
  });
  scheduleSave();
}
