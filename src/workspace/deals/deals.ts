import { dealReceived } from "@/base/deals";
import { numberOf, type Typed } from "@/base/figures";
import { inr, round2 } from "@/base/money";
import type { Deal } from "@/store/records/workspace";

export const PAY_MODES = ["UPI", "Cash", "Bank"] as const;
export type PayMode = (typeof PAY_MODES)[number];

/** What a deal has brought in, what is still to come, and how far it is in percent. */
export function standingOf(deal: Deal) {
  const received = round2(dealReceived(deal));
  const progress = deal.total > 0 ? Math.min(100, Math.round((received / deal.total) * 100)) : 0;
  return { received, balance: Math.max(0, round2(deal.total - received)), progress };
}

/** The sums of all deals. Of a closed one nothing more is awaited. */
export function dealTotals(deals: readonly Deal[]) {
  const open = deals.filter(({ status }) => status === "open");
  const sum = (some: readonly Deal[], figure: "received" | "balance") =>
    round2(some.reduce((sofar, deal) => sofar + standingOf(deal)[figure], 0));
  return { open: open.length, received: sum(deals, "received"), pending: sum(open, "balance") };
}

/** Three milestones for what is not planned yet: two of whole rupees, and one with the rest. Below ₹3, only that one. */
export function splitInThree({ total, advance = 0, milestones }: Deal, today: string) {
  const rest = round2(milestones.reduce((left, { amount }) => left - amount, total - advance));
  if (rest <= 0) return [];
  const share = Math.floor(rest / 3);
  const amounts = share === 0 ? [rest] : [share, share, round2(rest - 2 * share)];
  return amounts.map((amount, at) => ({ label: `Milestone ${milestones.length + at + 1}`, amount, dueDate: today }));
}

/** The WhatsApp message that asks for the balance. */
export const reminderText = (deal: Deal): string =>
  `Hi ${deal.client}, a balance of ${inr(standingOf(deal).balance)} is pending on "${deal.title}". Please pay at your convenience. Thanks!`;

interface DealDraft {
  title: string;
  client: string;
  phone: string;
  total: Typed;
  advance: Typed;
  note: string;
}

export const NEW_DEAL: DealDraft = { title: "", client: "", phone: "", total: undefined, advance: undefined, note: "" };

/** The deal that a form describes. Its advance is never more than its total. */
export function dealOf(draft: DealDraft) {
  const total = round2(numberOf(draft.total));
  return {
    title: draft.title.trim(),
    client: draft.client.trim(),
    phone: draft.phone,
    total,
    advance: Math.min(round2(numberOf(draft.advance)), total),
    advancePaid: false,
    note: draft.note.trim(),
  };
}

export interface MilestoneDraft {
  label: string;
  amount: Typed;
  dueDate: string;
}

/** The milestone that a form describes. */
export const milestoneOf = ({ label, amount, dueDate }: MilestoneDraft) => ({
  label: label.trim(),
  amount: round2(numberOf(amount)),
  dueDate,
});
