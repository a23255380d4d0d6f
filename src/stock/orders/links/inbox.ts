import { counted } from "@/base/counted";
import { inOneLine } from "@/base/dotted";
import { inr, roundPaise } from "@/base/money";
import type { BizState } from "@/store/bizState";
import type { BizStore } from "@/store/createBiz";
import type { Payment } from "@/store/records/sales";
import { entryToOrder, entryToPayment, idsOf, type LinkInboxEntry, linkInboxEntry, lookupIn } from "./inboxEntry";
import { shareAck, shareInbox } from "./shareRequests";
import { sittingOf } from "./sitting";

/** The entries that wait; null when business or session changed meanwhile. Throws when the request fails. */
export async function loadInbox(biz: BizStore): Promise<LinkInboxEntry[] | null> {
  const sitting = sittingOf(biz);
  if (!sitting) return null;
  const entries = await shareInbox(biz.platform, sitting.bizId, linkInboxEntry);
  if (!sitting.lasts()) return null;
  const done = new Set(biz.getState().linkInboxDone);
  void acknowledge(
    biz,
    entries.map(({ id }) => id).filter((id) => done.has(id)),
  );
  return entries.filter(({ id }) => !done.has(id));
}

/** Takes an entry out of the inbox, here at once and then on the server. */
export function finishEntry(biz: BizStore, { id }: LinkInboxEntry): void {
  biz.getState().markLinkEntries([id]);
  void acknowledge(biz, [id]);
}

/** The server may forget only what is on the disk. When it does not hear of it, the next load tells it again. */
async function acknowledge(biz: BizStore, ids: string[]): Promise<void> {
  const sitting = sittingOf(biz);
  if ((await biz.getState().whenStored()) && sitting?.lasts()) await shareAck(biz.platform, ids).catch(() => {});
}

/** What to say: `added` once it is on the disk, `error` when the entry stays. */
type Outcome = { added: string } | { error: string };

/** Whether the books hold what an entry became, which outlasts the list of those that were dealt with. */
function isBooked({ salesOrders, contacts, sales }: BizState, entry: LinkInboxEntry): boolean {
  const { order, receipt } = idsOf(entry);
  const isPartOfIt = ({ group }: Payment) => group === receipt;
  return (
    salesOrders.some(({ id }) => id === order) ||
    contacts.some(({ openingPayments }) => openingPayments?.some(isPartOfIt)) ||
    sales.some(({ payments }) => payments?.some(isPartOfIt))
  );
}

/** Books an entry as an order or into the khata. Null when it was dealt with already, here or on another device. */
export function addEntry(biz: BizStore, entry: LinkInboxEntry): Outcome | null {
  if (biz.getState().linkInboxDone.includes(entry.id)) return null;
  if (isBooked(biz.getState(), entry)) {
    finishEntry(biz, entry);
    return null;
  }
  const outcome = entry.type === "order" ? addOrder(biz, entry) : addCollection(biz, entry);
  if ("added" in outcome) finishEntry(biz, entry);
  return outcome;
}

function addOrder({ getState }: BizStore, entry: LinkInboxEntry): Outcome {
  const { order, missing } = entryToOrder(entry, lookupIn(getState()));
  if (order.items.length === 0) return { error: "None of these items exist any more, so nothing was added." };
  const { no, customer } = getState().addSalesOrder(order);
  return {
    added: inOneLine(
      `Order ${no} added for ${customer}`,
      missing > 0 && `${counted(missing, "deleted item")} left out`,
    ),
  };
}

function addCollection({ getState }: BizStore, entry: LinkInboxEntry): Outcome {
  const party = getState().contacts.find(({ id }) => id === entry.partyId);
  const payment = entryToPayment(entry);
  if (!party || !payment) return { error: "This party is no longer in your list. Add the payment by hand in Khata." };
  const rest = getState().receivePartyPayment(party.id, payment);
  const placed = roundPaise(roundPaise(payment.amount) - rest);
  const leftOver = `${inr(rest)} is more than the due and was not recorded`;
  if (placed <= 0) return { error: leftOver };
  return { added: inOneLine(`${inr(placed)} added to ${party.name}'s khata`, rest > 0 && leftOver) };
}
