/** Money that has come in for a deal. */
export interface DealPayments {
  advance?: number;
  advancePaid?: boolean;
  milestones?: readonly { amount: number; paid?: boolean }[];
}

/** What the client has paid so far: the advance, once collected, and the paid milestones. */
export function dealReceived(deal: DealPayments): number {
  const advance = deal.advancePaid ? (deal.advance ?? 0) : 0;
  return (deal.milestones ?? []).reduce((sum, milestone) => sum + (milestone.paid ? milestone.amount : 0), advance);
}
