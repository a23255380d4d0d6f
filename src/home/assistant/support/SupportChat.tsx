import { ArrowUp, Plus } from "lucide-react";
import { type SyntheticEvent, useEffect, useRef } from "react";
import { APP_NAME, WEBSITE_BASE } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Chip, ChipStrip } from "@/kit/Chip";
import { Logo } from "@/kit/Logo";
import { prefersReducedMotion } from "@/kit/reducedMotion";
import { ErrorNote, InfoNote } from "@/kit/Note";
import { platform } from "@/store/useBiz";
import { askMakerLink } from "../contact";
import { Dots } from "../Dots";
import { NO_ASSISTANT } from "../endpoint";
import { ReplyText } from "../reply/ReplyText";
import { HELP_SUGGESTIONS } from "./helpTexts";
import { useSupportChat } from "./useSupportChat";

type Talk = ReturnType<typeof useSupportChat>;

const BOT_BUBBLE = "w-fit max-w-[85%] rounded-lg border px-3 py-2";

/** Questions about the app, answered by the website's bot. */
export function SupportChat({ base = WEBSITE_BASE }: { base?: string }) {
  const talk = useSupportChat({ network: platform.network, base });
  return (
    <Card as="section" aria-label="Support chat" className="grid grid-cols-1 gap-3">
      <header className="flex items-center gap-3">
        <Logo alt="" />
        <div className="min-w-0 flex-1">
          <h2>Ravel · {APP_NAME} expert</h2>
          <p className="small">Features, how-to and fixes. Hindi, Hinglish or English.</p>
        </div>
        {talk.messages.length > 0 && (
          <Btn tone="icon" aria-label="Start a new chat" title="New chat" onClick={talk.newChat}>
            <Plus />
          </Btn>
        )}
      </header>
      {base ? (
        <>
          <Bubbles talk={talk} />
          <Asking talk={talk} />
        </>
      ) : (
        <InfoNote>{NO_ASSISTANT}</InfoNote>
      )}
    </Card>
  );
}

function Bubbles({ talk: { messages, busy, lastQuestion, retry } }: { talk: Talk }) {
  const area = useRef<HTMLDivElement>(null);
  useEffect(() => {
    area.current?.scrollTo({ top: area.current.scrollHeight, behavior: prefersReducedMotion() ? "auto" : "smooth" });
  }, [messages, busy]);
  const toMaker = askMakerLink(lastQuestion);

  return (
    // It scrolls, so the keyboard must reach it.
    <div ref={area} role="log" tabIndex={0} className="grid max-h-96 grid-cols-1 gap-3 overflow-y-auto">
      {messages.length === 0 && (
        <p className={BOT_BUBBLE}>
          Namaste! Main Ravel hoon. {APP_NAME} ke kisi bhi feature, setting ya problem ke baare mein poochiye.
        </p>
      )}
      {messages.map(({ role, text, error }, at) =>
        error ? (
          <ErrorNote key={at} className="wrap-anywhere">
            <p>{text}</p>
            <p className="flex gap-4">
              {at === messages.length - 1 && (
                <button type="button" className="m-0" onClick={() => void retry()}>
                  Try again
                </button>
              )}
              {toMaker && (
                <a
                  className="font-semibold underline underline-offset-3"
                  href={toMaker}
                  target="_blank"
                  rel="noreferrer"
                >
                  WhatsApp us
                </a>
              )}
            </p>
          </ErrorNote>
        ) : (
          <div key={at} className={role === "user" ? "bubble" : BOT_BUBBLE}>
            {role === "user" ? text : <ReplyText text={text} />}
          </div>
        ),
      )}
      {busy && (
        <output className={BOT_BUBBLE} aria-label="Ravel is typing">
          <Dots />
        </output>
      )}
    </div>
  );
}

function Asking({ talk: { messages, input, setInput, busy, send } }: { talk: Talk }) {
  const suggestions = HELP_SUGGESTIONS.map((text) => (
    <Chip
      key={text}
      aria-pressed={undefined}
      className="disabled:opacity-50"
      disabled={busy}
      onClick={() => void send(text)}
    >
      {text}
    </Chip>
  ));

  function submit(event: SyntheticEvent) {
    event.preventDefault();
    void send(input);
  }

  return (
    <>
      {messages.length > 0 ? (
        <ChipStrip className="m-0 px-0">{suggestions}</ChipStrip>
      ) : (
        <div className="flex flex-wrap gap-2">
          <h3 className="cap w-full">Try asking</h3>
          {suggestions}
        </div>
      )}
      <form className="flex gap-2" onSubmit={submit}>
        <input
          className="input"
          value={input}
          placeholder="Apna sawaal likhiye…"
          aria-label="Ask the support bot"
          onChange={(event) => setInput(event.target.value)}
        />
        <Btn type="submit" className="w-(--control) flex-none p-0" aria-label="Send" disabled={busy || !input.trim()}>
          <ArrowUp className="m-0" />
        </Btn>
      </form>
    </>
  );
}
