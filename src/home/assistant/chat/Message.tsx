import { Mail, MessageCircle } from "lucide-react";
import { type ComponentProps, memo, useMemo } from "react";
import { cn } from "@/base/classNames";
import { Btn } from "@/kit/Btn";
import { Logo } from "@/kit/Logo";
import { ErrorNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import { contactLinks } from "../contact";
import { ActionButtons } from "../reply/ActionButtons";
import { DraftCard } from "../reply/DraftCard";
import { ReplyText } from "../reply/ReplyText";
import { displayBody, parseReplyTags } from "../reply/tags";
import { ConsentCard } from "./ConsentCard";
import type { AssistantMessage } from "./messages";
import { useChat, useIsOwner } from "./useChat";

interface MessageProps {
  message: AssistantMessage;
  /** Counts for an error only. */
  withRetry?: boolean;
}

/** One entry of the conversation. */
export const Message = memo(function Message({ message, withRetry }: MessageProps) {
  const entrance = message.still ? "" : "arriving";
  if (message.role === "user") return <p className={cn("bubble", entrance)}>{message.text}</p>;
  if (message.kind === "note") return <p className={cn("muted text-center text-sm", entrance)}>{message.text}</p>;
  return (
    <FromRavel className={entrance}>
      {message.error ? (
        <Failure message={message} withRetry={withRetry} />
      ) : message.kind === "consent" ? (
        <ConsentCard message={message} />
      ) : message.kind === "contact" ? (
        <ContactReply message={message} />
      ) : (
        <Reply message={message} />
      )}
    </FromRavel>
  );
});

/** The assistant's side of the conversation: its picture, and what it says. */
export function FromRavel({ className, children, ...rest }: ComponentProps<"div">) {
  return (
    <div className={cn("flex items-start gap-2 sm:gap-3", className)} {...rest}>
      <Logo size="size-7" alt="" />
      <div className="grid min-w-0 flex-1 grid-cols-1 gap-3 pt-1">{children}</div>
    </div>
  );
}

function Reply({ message: { id, text } }: MessageProps) {
  const chat = useChat();
  const isOwner = useIsOwner();
  const { acts, drafts } = useMemo(() => parseReplyTags(text), [text]);
  return (
    <>
      <ReplyText text={displayBody(text)} />
      {isOwner &&
        drafts.map((tag, at) => <DraftCard key={at} tag={tag} onSaved={() => chat.expenseSaved(id, tag.raw)} />)}
      <ActionButtons tags={acts} onNote={chat.note} />
    </>
  );
}

function Failure({ message, withRetry }: MessageProps) {
  const t = useT();
  const chat = useChat();
  return (
    <>
      <ErrorNote className="wrap-anywhere">{message.text}</ErrorNote>
      {withRetry && (
        <Btn tone="ghost" className="justify-self-start" onClick={() => void chat.retry()}>
          {t("ai_retry")}
        </Btn>
      )}
    </>
  );
}

function ContactReply({ message }: MessageProps) {
  const t = useT();
  const { whatsApp, email } = contactLinks(message.contact ?? "support");
  return (
    <>
      <p>{message.text}</p>
      <div className="flex flex-wrap gap-2">
        {whatsApp && (
          <a className="btn btn-ghost" href={whatsApp} target="_blank" rel="noreferrer">
            <MessageCircle />
            {t("hlp_wa")}
          </a>
        )}
        {email && (
          <a className="btn btn-ghost" href={email}>
            <Mail />
            {t("hlp_email")}
          </a>
        )}
      </div>
    </>
  );
}
