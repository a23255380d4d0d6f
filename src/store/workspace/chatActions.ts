import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { changeById, dropWhere, patchById } from "@/base/lists";
import type { ChatConversation, ChatMessage } from "../records/workspace";
import type { Slice } from "../slice";

/** The team's chat. No action asks for a save of the business: the vault keeps the chat in a record of its own. */
export interface ChatActions {
  /** Opens a conversation unless it is there already; returns its id. */
  addChatConversation(conversation: Partial<ChatConversation>): string;
  updateChatConversation(id: string, patch: Partial<ChatConversation>): void;
  addChatMessage(message: ChatDraft): ChatMessage;
  /** Takes in messages of others, each once. */
  receiveChatMessages(messages?: readonly ChatMessage[]): void;
  /** A status never goes back; when nothing changes, the list stays the same. */
  updateMessageDeliveryStatus(messageId: string, status: string, recipientId?: string): void;
  /** Clears one conversation, or all, with what the list shows of their latest message. */
  clearChatMessages(conversationId?: string): void;
}

type ChatDraft = Partial<ChatMessage> & { conversationId: string; text: string };

const PREVIEW = 60;

const STATUSES = ["sending", "sent", "delivered"];

/** The conversations after a message came in: the latest one shows in the list. */
const withLatest = (conversations: ChatConversation[], message: ChatMessage) =>
  changeById(conversations, message.conversationId, (conversation) => ({
    ...conversation,
    lastMessageAt: message.createdAt,
    // Without the half of an emoji that the cut may leave.
    lastMessagePreview: message.text.slice(0, PREVIEW).replace(/\p{Surrogate}$/u, ""),
  }));

export const chatActions = ({ get, set }: Slice): ChatActions => ({
  addChatConversation(fields) {
    const id = fields.id || uid("conv");
    if (get().chatConversations.some((conversation) => conversation.id === id)) return id;
    const conversation: ChatConversation = { ...fields, id, createdDate: todayISO() };
    set((state) => ({ chatConversations: [conversation, ...state.chatConversations] }));
    return id;
  },

  updateChatConversation: (id, patch) =>
    set((state) => ({ chatConversations: patchById(state.chatConversations, id, patch) })),

  addChatMessage(draft) {
    const message: ChatMessage = {
      ...draft,
      id: draft.id || uid("msg"),
      status: draft.status || "sending",
      createdAt: new Date().toISOString(),
      deliveredTo: [],
      readBy: [],
    };
    set((state) => ({
      chatMessages: [...state.chatMessages, message],
      chatConversations: withLatest(state.chatConversations, message),
    }));
    return message;
  },

  receiveChatMessages(messages = []) {
    const known = new Set(get().chatMessages.map((message) => message.id));
    const fresh = messages.filter((message) => !known.has(message.id) && known.add(message.id));
    if (fresh.length === 0) return;
    set((state) => ({
      chatMessages: [...state.chatMessages, ...fresh],
      chatConversations: fresh.reduce(withLatest, state.chatConversations),
    }));
  },

  updateMessageDeliveryStatus(messageId, status, recipientId) {
    const { chatMessages } = get();
    const message = chatMessages.findLast(({ id }) => id === messageId);
    if (!message) return;
    const { deliveredTo = [] } = message;
    const isFurther = STATUSES.indexOf(status) > STATUSES.indexOf(message.status);
    const reached = recipientId && !deliveredTo.includes(recipientId) && { deliveredTo: [...deliveredTo, recipientId] };
    if (!isFurther && !reached) return;
    set({ chatMessages: patchById(chatMessages, messageId, { ...(isFurther && { status }), ...reached }) });
  },

  clearChatMessages(conversationId) {
    const isCleared = (id: string) => !conversationId || id === conversationId;
    set((state) => ({
      chatMessages: dropWhere(state.chatMessages, (message) => isCleared(message.conversationId)),
      chatConversations: state.chatConversations.map((conversation) =>
        isCleared(conversation.id) ? { ...conversation, lastMessagePreview: undefined } : conversation,
      ),
    }));
  },
});
