import type { WithId } from "@/base/lists";
import type { BizState } from "@/store/bizState";
import { type Safe, journalKeys } from "../safe";
import type { ChatHolder, ChatLists } from "./chatRecords";

/** The team's chat on this device. It lies beside the business, not in it: no backup and no sync carries it. */
export interface KeptChatActions {
  /** The business key of the session, from which the chat's key is made; null without one. */
  chatSecret(bizId: string): string | null;
  /** Brings the stored chat of whoever is at work into the store, unless it is there. False when it cannot be read. */
  readChat(): Promise<boolean>;
  /** True once the chat, as the store has it now, is on the disk. */
  chatStored(): Promise<boolean>;
}

/** The chat that the store's lists belong to. */
interface OpenChat extends ChatHolder {
  reading?: Promise<boolean>;
  isRead?: boolean;
  /** The write that has not begun yet, and what it will store. */
  next?: { lists: ChatLists; written: Promise<boolean> };
  /** The latest write, until one fails. */
  written?: Promise<boolean>;
}

const ownIdOf = ({ session }: BizState) => (session?.kind === "staff" ? session.staffId : "owner");

function missingIn<T extends WithId>(stored: T[], inMemory: T[]): T[] {
  if (inMemory.length === 0) return [];
  const known = new Set(stored.map(({ id }) => id));
  return inMemory.filter(({ id }) => !known.has(id));
}

/** Keeps the store's chat and its record alike. Nothing is written before the record was read. */
export function keptChat(safe: Safe) {
  const { get, set, chats } = safe;
  let open: OpenChat | null = null;

  const chatSecret = (bizId: string) => journalKeys(safe.keys, bizId)?.businessKey ?? null;

  async function read(chat: OpenChat, key: string): Promise<boolean> {
    const stored = await chats.read(chat, key).catch(() => null);
    if (!stored) chat.reading = undefined;
    if (!stored || open !== chat) return false;
    const conversations = missingIn(stored.chatConversations, get().chatConversations);
    const messages = missingIn(stored.chatMessages, get().chatMessages);
    set({
      chatConversations: [...conversations, ...stored.chatConversations],
      chatMessages: [...stored.chatMessages, ...messages],
    });
    chat.isRead = true;
    chat.written = conversations.length + messages.length > 0 ? write(chat) : Promise.resolve(true);
    return true;
  }

  async function readChat(): Promise<boolean> {
    const { activeBizId: bizId, locked } = get();
    const key = bizId && !locked && chatSecret(bizId);
    if (!key) return false;
    open ??= { bizId, ownId: ownIdOf(get()) };
    return (open.reading ??= read(open, key));
  }

  /** Takes lists and key at once: a lock may come before the write has its turn. */
  function write(chat: OpenChat): Promise<boolean> {
    const { chatConversations, chatMessages } = get();
    const lists = { chatConversations, chatMessages };
    if (chat.next) return Object.assign(chat.next, { lists }).written;
    const begin = () => {
      chat.next = undefined;
      return next.lists;
    };
    const written = chats.write(chat, chatSecret(chat.bizId) ?? "", begin).then(
      () => true,
      () => {
        if (chat.next === next) chat.next = undefined;
        chat.written = undefined;
        return false;
      },
    );
    const next = { lists, written };
    chat.next = next;
    return written;
  }

  async function chatStored(): Promise<boolean> {
    const reading = readChat();
    const chat = open;
    if (!chat || !(chat.isRead || ((await reading) && open === chat))) return false;
    if (!(await (chat.written ??= write(chat)))) return false;
    // Under a key that is in no stored record yet, a power cut would leave the chat unreadable.
    return !safe.keys?.unsaved.has(chat.bizId) || get().flushSave();
  }

  return {
    actions: { chatSecret, readChat, chatStored } satisfies KeptChatActions,

    /** Hears every change of the store. */
    onChange(state: BizState, before: BizState) {
      const hasChanged = state.chatConversations !== before.chatConversations;
      const isOther = state.locked || state.activeBizId !== before.activeBizId || ownIdOf(state) !== ownIdOf(before);
      // No action removes a conversation: only a document that is loaded anew leaves none.
      const isEmptied =
        hasChanged && state.chatConversations.length === 0 && (open?.isRead || before.chatConversations.length > 0);
      if (isOther || isEmptied) open = null;
      else if (!hasChanged && state.chatMessages === before.chatMessages) return;
      else if (open?.isRead) open.written = write(open);
      else if (open) void readChat();
    },
  };
}
