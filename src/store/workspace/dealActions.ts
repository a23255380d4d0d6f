import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { changeById, dropById, patchById } from "@/base/lists";
import { recordList, type New } from "../recordList";
import type { Deal, DealMilestone } from "../records/workspace";
import type { Slice } from "../slice";

/** Deals that are paid in parts: an advance and milestones. */
export interface DealActions {
  addDeal(deal: New<Deal, "status" | "createdDate" | "milestones"> & { milestones?: DealMilestone[] }): void;
  updateDeal(id: string, patch: Partial<Deal>): void;
  deleteDeal(id: string): void;
  addMilestone(dealId: string, milestone: New<DealMilestone, "paid">): void;
  payMilestone(dealId: string, milestoneId: string, mode: string): void;
  deleteMilestone(dealId: string, milestoneId: string): void;
  payAdvance(dealId: string, mode: string): void;
}

export const dealActions = (slice: Slice): DealActions => {
  const deals = recordList(slice, "deals", "deal");
  const changeMilestones = (dealId: string, next: (milestones: DealMilestone[]) => DealMilestone[]) => {
    slice.set((state) => ({
      deals: changeById(state.deals, dealId, (deal) => ({ ...deal, milestones: next(deal.milestones) })),
    }));
    slice.scheduleSave();
  };

  return {
    addDeal: (deal) =>
      void deals.add({ ...deal, milestones: deal.milestones ?? [], status: "open", createdDate: todayISO() }),
    updateDeal: deals.update,
    deleteDeal: deals.remove,
    addMilestone: (dealId, milestone) =>
      changeMilestones(dealId, (milestones) => [...milestones, { ...milestone, id: uid("ms"), paid: false }]),
    payMilestone: (dealId, milestoneId, paidMode) =>
      changeMilestones(dealId, (milestones) =>
        patchById(milestones, milestoneId, { paid: true, paidDate: todayISO(), paidMode }),
      ),
    deleteMilestone: (dealId, milestoneId) =>
      changeMilestones(dealId, (milestones) => dropById(milestones, milestoneId)),
    payAdvance: (dealId, advanceMode) =>
      deals.update(dealId, { advancePaid: true, advanceDate: todayISO(), advanceMode }),
  };
};
