import type { AiChat } from "@/store/records/workspace";
import type { ContactKind } from "../contact";

export type Consent = "yes" | "no";

export interface AssistantMessage {
  id: number;
  role: "user" | "bot";
  /** A reply still has its tags. */
  text: string;
  /** None for an ordinary text; only those are ever sent. */
  kind?: "consent" | "note" | "contact";
  error?: boolean;
  /** It was seen before, so it does not come in with a movement. */
  still?: boolean;
  contact?: ContactKind;
  /** How the consent card was answered. */
  choice?: Consent;
}

export type NewMessage = Omit<AssistantMessage, "id">;

/** Whether a message is a question or an answer, which the website may read. */
export const isText = (message: NewMessage) => !message.kind && !message.error;

/** The place of the last question that went to the website; -1 when there is none. */
export const lastQuestionAt = (messages: readonly AssistantMessage[]) =>
  messages.findLastIndex((message) => message.role === "user" && !message.kind);

/** A conversation as it is kept; nothing while the user has not said anything. */
export function chatToSave(id: string, messages: readonly AssistantMessage[]): AiChat | undefined {
  const kept = messages.filter((message) => !message.error && message.kind !== "consent");
  const title = kept.find((message) => message.role === "user")?.text;
  if (title === undefined) return undefined;
  const msgs = kept.map(({ role, text, kind, contact }) => ({
    role,
    text,
    ...(kind && { kind }),
    ...(contact && { contact }),
  }));
  return { id, title, updatedAt: new Date().toISOString(), msgs };
}

/** The messages of a kept conversation. */
export const messagesOf = (chat: AiChat): NewMessage[] =>
  chat.msgs.map(({ role, text, kind, contact }) => ({
    role: role === "user" ? "user" : "bot",
    text,
    kind: kind === "note" || kind === "contact" ? kind : undefined,
    contact: contact === "bug" || contact === "support" ? contact : undefined,
    still: true,
  }));
