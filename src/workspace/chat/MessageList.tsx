import { Check, CheckCheck, Clock, MessagesSquare } from "lucide-react";
import { memo, type UIEvent, useEffect, useRef, useState } from "react";
import { cn } from "@/base/classNames";
import { Empty } from "@/kit/Empty";
import type { ChatMessage } from "@/store/records/workspace";
import { usePeople } from "../team/usePeople";

/** So many of the latest messages are drawn, and as many more each time that the reader nears the top. */
const AT_A_TIME = 40;
const NEAR_THE_TOP = 600;

const TIME = new Intl.DateTimeFormat(undefined, { hour: "2-digit", minute: "2-digit" });
const DAY = new Intl.DateTimeFormat(undefined, { dateStyle: "medium" });

/** The messages of one conversation, the latest at the bottom and in view. */
export function MessageList({ messages }: { messages: ChatMessage[] }) {
  const { own, memberInfo } = usePeople();
  const [shown, setShown] = useState(AT_A_TIME);
  const box = useRef<HTMLDivElement>(null);
  const lastTop = useRef(0);
  const { length } = messages;

  // The box is laid out from its end: 0 is the bottom, and what is added above moves nothing.
  useEffect(() => {
    box.current?.scrollTo({ top: 0 });
  }, [length]);

  function showEarlier({ currentTarget: { scrollHeight, scrollTop, clientHeight } }: UIEvent) {
    // Not on the way down: a smooth scroll would end short by what is added.
    const goesUp = scrollTop < lastTop.current;
    lastTop.current = scrollTop;
    if (goesUp && shown < length && scrollHeight + scrollTop - clientHeight < NEAR_THE_TOP) setShown(shown + AT_A_TIME);
  }

  if (length === 0)
    return (
      <div className="grid flex-1 place-items-center overflow-hidden">
        <Empty icon={<MessagesSquare />} title="No messages here yet" sub="Say hello to start the team conversation." />
      </div>
    );

  return (
    <div
      ref={box}
      className="relative flex flex-1 flex-col-reverse overflow-y-auto [overflow-anchor:none] -outline-offset-2 motion-safe:scroll-smooth"
      role="log"
      aria-label="Messages"
      tabIndex={0}
      onScroll={showEarlier}
    >
      <ol className="grid gap-3 p-(--card-pad)">
        {messages.slice(-shown).map((message) => (
          <Message
            key={message.id}
            message={message}
            from={message.senderId === own.id ? undefined : memberInfo(message.senderId, message.senderName).name}
          />
        ))}
      </ol>
    </div>
  );
}

/** `from` is the sender's name; an own message has none. */
const Message = memo(({ message, from }: { message: ChatMessage; from?: string }) => {
  const { text, replyToId, status, createdAt } = message;
  const at = new Date(createdAt);
  const Mark = status === "delivered" ? CheckCheck : status === "sent" ? Check : Clock;
  return (
    <li className={cn("flex max-w-[85%] flex-col gap-0.5", from ? "items-start" : "items-end justify-self-end")}>
      {from && <b className="small font-semibold">{from}</b>}
      <p className={cn("rounded-lg px-3 py-2 wrap-anywhere whitespace-pre-wrap", from ? "bg-soft" : "bg-accent-soft")}>
        {replyToId && <span className="small block">Replying to message</span>}
        {text}
      </p>
      <span className="small flex items-center gap-1">
        <time dateTime={createdAt} title={DAY.format(at)}>
          {TIME.format(at)}
        </time>
        {!from && (
          <span title={`Status: ${status}`} className={cn(status === "delivered" && "text-pos")}>
            <Mark className="size-3.5" />
            <span className="sr-only">{status}</span>
          </span>
        )}
      </span>
    </li>
  );
});
