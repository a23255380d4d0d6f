import type { BizState } from "@/store/bizState";
import type { BizStore } from "@/store/createBiz";
import type { ChatMessage } from "@/store/records/workspace";
import { chatDeliveryStatus, chatInbox, chatSend } from "@/vault/shared/chatRelay";
import { OWNER_ID, peopleOf } from "../team/people";
import { conversationOf } from "./conversations";

const EVERY = 6000;

const ownIdOf = ({ session }: BizState): string => (session?.kind === "staff" ? session.staffId : OWNER_ID);

/** Whether the same person still has the same business open. */
export const isSameSeat = (now: BizState, before: BizState): boolean =>
  now.activeBizId === before.activeBizId && ownIdOf(now) === ownIdOf(before) && now.locked === before.locked;

/** Offers an own message to the relay, and marks it "sent" when that takes it. It waits while the user has sync off. */
export async function offer({ getState, platform }: BizStore, bizId: string, message: ChatMessage): Promise<void> {
  if (getState().cloudOff) return;
  if (await chatSend(platform, bizId, message, getState().chatSecret(bizId)))
    getState().updateMessageDeliveryStatus(message.id, "sent");
}

/** Takes in what was fetched for whoever was working then. True once it is on the disk. */
async function keep({ getState }: BizStore, fetchedIn: BizState, messages: ChatMessage[]): Promise<boolean> {
  await getState().readChat();
  const state = getState();
  if (!isSameSeat(state, fetchedIn)) return false;
  const people = peopleOf(state.business.owner, state.staff, state.session);
  const known = new Set(state.chatConversations.map(({ id }) => id));
  for (const message of messages)
    if (!known.has(message.conversationId))
      known.add(state.addChatConversation(conversationOf(message, people, state.projects)));
  state.receiveChatMessages(messages);
  return state.chatStored();
}

/** One run of the poll: fetches the inbox, sends what is unsent, and asks what has been delivered. */
export async function pollOnce(biz: BizStore, isStopped = () => false): Promise<void> {
  const { getState, platform } = biz;
  const state = getState();
  const { activeBizId: bizId, cloudOff } = state;
  if (!bizId || cloudOff) return;
  const ownId = ownIdOf(state);
  const own = (status: string) =>
    getState().chatMessages.filter((message) => message.senderId === ownId && message.status === status);

  await chatInbox(platform, bizId, ownId, state.chatSecret(bizId), (messages) => keep(biz, state, messages));
  for (const message of own("sending")) if (!isStopped()) await offer(biz, bizId, message);
  if (isStopped() || !state.chatSecret(bizId)) return;

  const sent = own("sent").map(({ id }) => id);
  const status = await chatDeliveryStatus(platform, bizId, sent);
  if (isStopped()) return;
  for (const id of sent) if (status[id]?.fullyDelivered === true) state.updateMessageDeliveryStatus(id, "delivered");
}

/** Polls at once, every six seconds and when the connection is back; afresh when the messages change. The result stops it. */
export function chatPoll(biz: BizStore, onBusy: (busy: boolean) => void): () => void {
  let stopCycle = () => {};

  function startCycle() {
    stopCycle();
    let isStopped = false;
    async function run() {
      if (isStopped) return;
      onBusy(true);
      await pollOnce(biz, () => isStopped).catch(() => undefined);
      if (!isStopped) onBusy(false);
    }
    const timer = setInterval(run, EVERY);
    const stopHearing = biz.platform.page.onOnline(run);
    stopCycle = () => {
      isStopped = true;
      clearInterval(timer);
      stopHearing();
    };
    // Many statuses may change in one go; only the last cycle that they start gets to run.
    queueMicrotask(run);
  }

  startCycle();
  const unsubscribe = biz.subscribe((now, before) => {
    if (now.chatMessages !== before.chatMessages || !isSameSeat(now, before)) startCycle();
  });
  return () => {
    unsubscribe();
    stopCycle();
    onBusy(false);
  };
}
