/*
 * Shows the selected conversation and sends what is typed below it. The view store holds the
 * selected id and the text, the business store the conversations and messages, and the pane joins
 * them by id. Typing writes to the view; chat.send reads it there, adds a message to the store and
 * empties the text, which updates list and field.
 */
import { ArrowLeft, SendHorizontal } from "lucide-react";
import { type KeyboardEvent, type SyntheticEvent, useMemo, useState } from "react";
import { useStore } from "zustand";
import { cn } from "@/base/classNames";
import { belongsToWord } from "@/kit/belongsToWord";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Unsaved } from "@/kit/Unsaved";
import { useBiz } from "@/store/useBiz";
import { messagesOf } from "./conversations";
import { MessageList } from "./MessageList";
import type { TeamChat } from "./teamChat";

const PROMPT = "Type a message (Enter to send)...";

/** The selected conversation: its head, its messages and the field for the next one. */
export function MessagePane({ chat, className }: { chat: TeamChat; className: string }) {
  const id = useStore(chat.view, (view) => view.selectedId);
  // Undefined while no stored conversation has this id; the head then shows a general title and 0
  // participants.
  const conversation = useBiz((state) => state.chatConversations.find((one) => one.id === id));
  const all = useBiz((state) => state.chatMessages);
  // Filtered here and not in the selector, which would return a new array at each call and never
  // compare as equal.
  const messages = useMemo(() => messagesOf(all, id), [all, id]);
  const [isClearing, setClearing] = useState(false);

  function clear() {
    useBiz.getState().clearChatMessages(id);
    setClearing(false);
  }

  // The key gives each conversation a fresh MessageList, so the number of drawn messages starts
  // again at 40. Composer has none, and its text stays when another conversation is selected.
  return (
    <div className={cn("flex min-w-0 flex-1 flex-col", className)}>
      <header className="flex items-center gap-1 border-b p-2 sm:ps-(--card-pad)">
        <Btn
          tone="icon"
          className="sm:hidden"
          aria-label="Conversations"
          onClick={() => chat.view.setState({ onPhone: "list" })}
        >
          <ArrowLeft />
        </Btn>
        <div className="min-w-0 flex-1">
          <h2 className="cut font-semibold">{conversation?.title ?? "Team Chat"}</h2>
          <p className="small">{conversation?.participantStaffIds?.length ?? 0} participants · End-to-end encrypted</p>
        </div>
        <Btn tone="quiet" title="Wipe local history" onClick={() => setClearing(true)}>
          Clear Local
        </Btn>
      </header>
      <MessageList key={id} messages={messages} />
      <Composer chat={chat} />
      <ConfirmDialog
        open={isClearing}
        danger
        title="Clear local chat messages on this device? (Does not affect other teammates)"
        confirmLabel="Clear Local"
        onClose={() => setClearing(false)}
        onConfirm={clear}
      />
    </div>
  );
}

function Composer({ chat }: { chat: TeamChat }) {
  const text = useStore(chat.view, (view) => view.text);

  // Serves both the form's submit, which would load the page anew, and Enter, which would also
  // type a line break.
  function send(event: SyntheticEvent) {
    event.preventDefault();
    // Enter gets past the disabled button, so chat.send itself turns blank text away.
    void chat.send();
  }

  function sendOnEnter(event: KeyboardEvent) {
    if (event.key === "Enter" && !event.shiftKey && !belongsToWord(event)) send(event);
  }

  return (
    <form className="flex items-end gap-2 border-t p-2" onSubmit={send}>
      <Unsaved draft={{ text: text.trim() }} saved={{ text: "" }} question="Discard this message?" />
      <textarea
        className="input field-sizing-content max-h-32 min-h-(--control) resize-none py-[calc((var(--control)-1lh)/2)] placeholder:text-sm placeholder:leading-[inherit] placeholder-shown:truncate"
        rows={1}
        value={text}
        placeholder={PROMPT}
        aria-label={PROMPT}
        enterKeyHint="send"
        onChange={(event) => chat.view.setState({ text: event.target.value })}
        onKeyDown={sendOnEnter}
      />
      <Btn type="submit" className="w-(--control) flex-none p-0" aria-label="Send message" disabled={!text.trim()}>
        <SendHorizontal className="m-0" />
      </Btn>
    </form>
  );
}
