import { dropById } from "@/base/lists";
import type { AiChat } from "../records/workspace";
import type { Slice } from "../slice";

/** Saved talks with the assistant, the latest first. */
export interface AiChatActions {
  saveAiChat(chat: AiChat): void;
  deleteAiChat(id: string): void;
}

const MOST_CHATS = 20;
const MOST_MESSAGES = 40;
const LONGEST_TITLE = 80;
const LONGEST_TEXT = 4000;

export const aiChatActions = ({ set, scheduleSave }: Slice): AiChatActions => ({
  saveAiChat(chat) {
    const saved: AiChat = {
      ...chat,
      title: chat.title.slice(0, LONGEST_TITLE),
      msgs: chat.msgs
        .slice(-MOST_MESSAGES)
        .map((message) => ({ ...message, text: message.text.slice(0, LONGEST_TEXT) })),
    };
    set((state) => ({ aiChats: [saved, ...dropById(state.aiChats, chat.id)].slice(0, MOST_CHATS) }));
    scheduleSave();
  },

  deleteAiChat(id) {
    set((state) => ({ aiChats: dropById(state.aiChats, id) }));
    scheduleSave();
  },
});
