import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { useStore } from "zustand";
import { WEBSITE_BASE } from "@/base/config";
import { useT } from "@/language/useT";
import { afterPaint } from "@/platform/afterPaint";
import { useBiz } from "@/store/useBiz";
import { Conversation } from "./chat/Conversation";
import { createChat } from "./chat/createChat";
import { ChatContext } from "./chat/useChat";
import { StartPage } from "./start/StartPage";
import "./assistant.css";

/** The page /help: a chat with Ravel, which begins with a greeting and examples. */
export function AssistantScreen() {
  const chat = useNewChat();
  const hasBegun = useStore(chat.store, (state) => state.messages.length > 0);
  return <ChatContext value={chat}>{hasBegun ? <Conversation /> : <StartPage />}</ChatContext>;
}

function useNewChat() {
  const t = useT();
  const latestT = useRef(t);
  useLayoutEffect(() => void (latestT.current = t));
  // The chat reads the texts only when something happens, never while drawing.
  // eslint-disable-next-line react/refs
  const [chat] = useState(() =>
    createChat({
      biz: useBiz,
      base: WEBSITE_BASE,
      t: (key) => latestT.current(key),
      nextFrame: (run) => requestAnimationFrame(run),
      // A window in the background draws nothing.
      drawn: async () => (document.hidden ? undefined : afterPaint()),
    }),
  );
  useEffect(() => chat.attend(), [chat]);
  return chat;
}
