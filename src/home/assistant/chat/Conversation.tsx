import { Plus } from "lucide-react";
import { useDeferredValue, useLayoutEffect, useMemo, useRef } from "react";
import { Btn } from "@/kit/Btn";
import { Chip, ChipStrip } from "@/kit/Chip";
import { Logo } from "@/kit/Logo";
import { useT } from "@/language/useT";
import { Dots } from "../Dots";
import { ReplyText } from "../reply/ReplyText";
import { Composer } from "./Composer";
import { DataLine } from "./ConsentCard";
import { FromRavel, Message } from "./Message";
import { lastQuestionAt } from "./messages";
import { SavedChats } from "./SavedChats";
import { useChat, useChatState } from "./useChat";
import { useExamples } from "./useExamples";

/** Who has scrolled further back than this is reading, and is left in peace by a streaming reply. */
const FOLLOW_PX = 320;

/** The last message then stands just above the dock. */
function scrollToEnd() {
  scrollTo({ top: document.documentElement.scrollHeight });
}

/** The messages so far, and the dock for the next one. */
export function Conversation() {
  const t = useT();
  const chat = useChat();
  const messages = useChatState((state) => state.messages);
  const busy = useChatState((state) => state.busy);
  const examples = useExamples();
  const lastId = messages.at(-1)?.id;
  const canRetry = lastQuestionAt(messages) >= 0;

  useLayoutEffect(scrollToEnd, [lastId]);

  return (
    <div className="chat">
      <header className="flex items-center gap-2">
        <Logo alt="" />
        <div className="ms-1 min-w-0 flex-1">
          <h1 className="text-md">Ravel</h1>
          <p className="small cut">{t("nav_ai")}</p>
        </div>
        <SavedChats />
        <Btn tone="ghost" icon={<Plus />} disabled={busy} onClick={chat.newChat}>
          {t("ai_new_chat")}
        </Btn>
      </header>
      <div role="log" aria-live="polite" className="grid grid-cols-1 gap-4">
        {messages.map((message) => (
          <Message key={message.id} message={message} withRetry={canRetry && message.id === lastId} />
        ))}
      </div>
      {busy && <PendingReply />}
      <div className="chat-dock">
        <ChipStrip className="sm:mx-0 sm:px-0 sm:[scrollbar-width:thin]">
          {examples.map(({ text, pick }) => (
            <Chip key={text} aria-pressed={undefined} className="disabled:opacity-50" disabled={busy} onClick={pick}>
              {text}
            </Chip>
          ))}
        </ChipStrip>
        <Composer />
        <div className="flex flex-wrap items-center justify-center gap-x-4">
          <DataLine />
          <p className="small text-center">{t("ai_disclaimer")}</p>
        </div>
      </div>
    </div>
  );
}

function PendingReply() {
  const t = useT();
  // A key press goes before the next piece of the reply.
  const live = useDeferredValue(useChatState((state) => state.live));
  const looking = useChatState((state) => state.looking);
  const reply = useMemo(() => <ReplyText text={live} />, [live]);
  const place = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    if (place.current!.getBoundingClientRect().bottom - innerHeight < FOLLOW_PX) scrollToEnd();
  }, [live]);

  return (
    <FromRavel ref={place} className={live ? "" : "glowing"}>
      {live ? (
        reply
      ) : (
        <output className="muted flex items-center gap-2">
          {t(looking ? "ai_looking" : "ai_typing")}
          <Dots />
        </output>
      )}
    </FromRavel>
  );
}
