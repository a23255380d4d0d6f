import { createContext, use } from "react";
import { useStore } from "zustand";
import { useBiz } from "@/store/useBiz";
import type { Chat, ChatState } from "./createChat";

export const ChatContext = createContext<Chat | null>(null);

/** What can be done with the conversation on the screen. */
export const useChat = () => use(ChatContext)!;

/** One field of it. Each part takes only its own, so that neither a key nor a piece of a reply redraws the rest. */
export const useChatState = <T>(pick: (state: ChatState) => T) => useStore(useChat().store, pick);

/** Staff get no brief, saved chats or drafts, and never send the books. */
export const useIsOwner = () => useBiz((state) => state.session?.kind !== "staff");
