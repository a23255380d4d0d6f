import { ArrowUp } from "lucide-react";
import { type KeyboardEvent, type SyntheticEvent, useEffect, useLayoutEffect, useRef } from "react";
import { APP_NAME, WEBSITE_BASE } from "@/base/config";
import { belongsToWord } from "@/kit/belongsToWord";
import { Btn } from "@/kit/Btn";
import { InfoNote } from "@/kit/Note";
import { focusForKeys } from "@/kit/useDialog";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { NO_ASSISTANT } from "../endpoint";
import { MicButton } from "../voice/MicButton";
import { useChat, useChatState } from "./useChat";

const PROMPTS = { idle: "ai_placeholder", recording: "ai_listening", transcribing: "ai_mic_writing" } as const;

/** Where a question is typed or spoken; larger for the `first` one. */
export function Composer({ first = false }: { first?: boolean }) {
  return WEBSITE_BASE ? <QuestionForm first={first} /> : <InfoNote>{NO_ASSISTANT}</InfoNote>;
}

function QuestionForm({ first }: { first: boolean }) {
  const t = useT();
  const chat = useChat();
  const input = useChatState((state) => state.input);
  const busy = useChatState((state) => state.busy);
  const prompt = fill(t(PROMPTS[useChatState((state) => state.mic)]), { app: APP_NAME });
  const field = useRef<HTMLTextAreaElement>(null);

  useLayoutEffect(() => {
    const area = field.current!;
    area.style.height = "";
    if (input) area.style.height = `${area.scrollHeight}px`;
  }, [input]);

  useEffect(() => {
    // The first question takes the start page away, and its field with it. On a phone the keyboard would hide the answer.
    if (!first) focusForKeys(field.current);
    return chat.store.subscribe((now, before) => now.dictated > before.dictated && field.current?.focus());
  }, [chat, first]);

  function send(event: SyntheticEvent) {
    event.preventDefault();
    void chat.send(input);
  }

  function sendOnEnter(event: KeyboardEvent) {
    if (event.key === "Enter" && !event.shiftKey && !belongsToWord(event)) send(event);
  }

  return (
    <form className="composer" onSubmit={send}>
      <div className="min-w-0 flex-1">
        <textarea
          ref={field}
          rows={first ? 2 : 1}
          value={input}
          placeholder={prompt}
          aria-label={prompt}
          enterKeyHint="send"
          onChange={(event) => chat.type(event.target.value)}
          onKeyDown={sendOnEnter}
        />
        {first && <p className="small px-2 pb-1">{t("ai_langs")}</p>}
      </div>
      {chat.voice.available && <MicButton />}
      <Btn type="submit" className="w-(--control) p-0" aria-label={t("ai_send")} disabled={busy || !input.trim()}>
        <ArrowUp className="m-0" />
      </Btn>
    </form>
  );
}
