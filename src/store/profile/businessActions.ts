import { computeAuditDiff } from "../activity/redaction";
import { OWNERS_PROFILE, withoutOwners } from "../ownersFields";
import type { Business } from "../records/business";
import type { BusinessListEntry } from "../session/sessionFields";
import type { Slice } from "../slice";
import { isStaffSession } from "../staff/staffLog";

export interface BusinessActions {
  /** Changes the profile of the business; its name in the list of businesses follows. Staff leave the owner's fields alone. */
  setBusiness(patch: Partial<Business>): void;
}

export const businessActions = ({ get, set, scheduleSave }: Slice): BusinessActions => ({
  setBusiness(wanted) {
    const { business: before, activeBizId } = get();
    const patch = isStaffSession(get()) ? withoutOwners(wanted, OWNERS_PROFILE) : wanted;
    set((state) => {
      const business = { ...state.business, ...patch };
      const businesses = renamed(state.businesses, state.activeBizId, business.name);
      const facility = state.clinicConfig ?? business.clinic;
      if (business.name === before.name || facility?.facilityName !== before.name) return { business, businesses };
      // A clinic's facility that is called like the business takes its new name along.
      const clinic = { ...facility, facilityName: business.name };
      return { business: { ...business, clinic }, clinicConfig: clinic, businesses };
    });
    get().addAuditLog({
      action: "settings.business_update",
      module: "settings",
      entityType: "business",
      entityId: activeBizId || "biz",
      summary: `Updated business profile for "${patch.name || before.name || "Business"}"`,
      diff: computeAuditDiff(before, patch),
    });
    scheduleSave();
  },
});

function renamed(businesses: BusinessListEntry[], id: string | null, name: string): BusinessListEntry[] {
  const entry = businesses.find((candidate) => candidate.id === id);
  if (!id || !name || entry?.name === name) return businesses;
  if (!entry) return [{ id, name, updatedAt: new Date().toISOString() }, ...businesses];
  return businesses.map((candidate) => (candidate === entry ? { ...entry, name } : candidate));
}
