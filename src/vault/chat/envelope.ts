import type { ChatMessage } from "@/store/records/workspace";
import { toBase64 } from "../cipher/base64";
import type { Cipher, CipherText } from "../cipher/cipher";
import { sha256hex } from "../cipher/keys";

/** Part of the key: devices that differ in it cannot read one another. */
const LABEL = "hatuvesk:workspace-chat";

/** What is encrypted of a message. */
type ChatPlainMessage = Pick<
  ChatMessage,
  "id" | "conversationId" | "senderId" | "senderName" | "recipientIds" | "text" | "createdAt" | "replyToId"
>;

/** What travels, as a JSON text. */
interface ChatEnvelope extends CipherText {
  v: 2;
}

/** A message as the relay hands it out. The relay vouches for `senderId`. */
export interface RelayChatMessage {
  messageId: string;
  senderId: string;
  encryptedPayload: string;
  createdAt: number | string;
}

/** The key of a business's messages. Without the secret it is that of version 1, which anybody can work out. */
export async function deriveChatKey(bizId: string, secret?: string): Promise<string> {
  const digest = await sha256hex(secret ? `${LABEL}:v2:${bizId}:${secret}` : `${LABEL}:${bizId}`);
  return toBase64(Uint8Array.from(digest.match(/../g)!, (pair) => parseInt(pair, 16)));
}

/** A message as the relay gets it. */
export async function sealMessage(cipher: Cipher, key: string, message: ChatPlainMessage): Promise<string> {
  const { id, conversationId, senderId, senderName, recipientIds, text, createdAt, replyToId } = message;
  const plain = { id, conversationId, senderId, senderName, recipientIds, text, createdAt, replyToId };
  const envelope: ChatEnvelope = { v: 2, ...(await cipher.encryptWithKey(key, JSON.stringify(plain))) };
  return JSON.stringify(envelope);
}

const textOf = (value: unknown) => (typeof value === "string" && value ? value : undefined);

/** The message inside; null when no key opens it, it is no message, or it names another sender than the relay does. */
export async function openMessage(cipher: Cipher, keys: string[], sent: RelayChatMessage): Promise<ChatMessage | null> {
  try {
    const { iv, data } = JSON.parse(sent.encryptedPayload) as ChatEnvelope;
    const opened = await Promise.any(keys.map((key) => cipher.decryptWithKey(key, iv, data)));
    const plain = JSON.parse(opened) as Record<keyof ChatPlainMessage, unknown>;
    const conversationId = textOf(plain.conversationId);
    if (!conversationId || typeof plain.text !== "string") return null;
    // All logins share the key, so it proves nothing about who wrote.
    if ((plain.senderId ?? sent.senderId) !== sent.senderId) return null;
    return {
      id: textOf(plain.id) ?? sent.messageId,
      conversationId,
      senderId: sent.senderId,
      senderName: textOf(plain.senderName) ?? "Teammate",
      recipientIds: Array.isArray(plain.recipientIds) ? plain.recipientIds.filter(textOf) : [],
      text: plain.text,
      createdAt: new Date(Date.parse(textOf(plain.createdAt) ?? "") || sent.createdAt).toISOString(),
      status: "delivered",
      replyToId: textOf(plain.replyToId),
    };
  } catch {
    return null;
  }
}
