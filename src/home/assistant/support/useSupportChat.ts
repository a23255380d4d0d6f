import { useRef, useState } from "react";
import { askBot, WENT_WRONG } from "../askBot";
import type { Endpoint } from "../endpoint";

interface SupportMessage {
  role: "user" | "bot";
  text: string;
  error?: boolean;
}

/** A talk with the support bot: no business data, no look-ups, nothing saved. */
export function useSupportChat(endpoint: Endpoint) {
  const [messages, setMessages] = useState<SupportMessage[]>([]);
  const [input, setInput] = useState("");
  const [busy, setBusy] = useState(false);
  const request = useRef<AbortController>(null);

  async function send(typed: string, earlier = messages) {
    const text = typed.trim();
    if (!text || request.current) return;
    const { signal } = (request.current = new AbortController());
    const asked: SupportMessage[] = [...earlier.filter((message) => !message.error), { role: "user", text }];
    setInput("");
    setMessages(asked);
    setBusy(true);
    const result = await askBot(endpoint, asked, { signal });
    if (signal.aborted) return;
    const answer =
      "reply" in result ? { text: result.reply } : { text: "error" in result ? result.error : WENT_WRONG, error: true };
    end([...asked, { role: "bot", ...answer }]);
  }

  function end(conversation: SupportMessage[]) {
    request.current?.abort();
    request.current = null;
    setMessages(conversation);
    setBusy(false);
  }

  const lastQuestion = messages.findLast((message) => message.role === "user")?.text ?? "";
  const retry = () => send(lastQuestion, messages.slice(0, -2));
  return { messages, input, setInput, busy, lastQuestion, send, retry, newChat: () => end([]) };
}
