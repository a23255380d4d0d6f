import { CHAT_READS_V1 } from "@/base/config";
import { done, flag, mapOf, maybe, object, type Shape, soundOf, text, time } from "@/base/reply";
import type { ChatMessage } from "@/store/records/workspace";
import { type Caller, restRequest } from "./restRequest";
import { type RelayChatMessage, deriveChatKey, openMessage, sealMessage } from "../chat/envelope";
import { createCipher } from "../cipher/cipher";

/** More would make too long an address. */
const IDS_IN_A_QUERY = 200;

type DeliveryStatus = Record<string, { fullyDelivered?: boolean } | undefined>;

const sentMessage: Shape<RelayChatMessage> = object({
  messageId: text,
  senderId: text,
  encryptedPayload: text,
  createdAt: time,
});
const inbox = object({ messages: soundOf(sentMessage) });
const delivery = object({ status: mapOf(object({ fullyDelivered: maybe(flag) })) });

/** The relay's reply when it is ok; null for any failure. A `body` makes the request a POST. */
function ask<Reply>(platform: Caller, path: string, shape: Shape<Reply>, body?: object): Promise<Reply | null> {
  const options = { method: body ? "POST" : "GET", body, timeout: 20_000 } as const;
  const whenOk: Shape<Reply> = (reply) => (done(reply), shape(reply));
  return restRequest(platform, `/api/chat/${path}`, whenOk, options).catch(() => null);
}

/** Encrypts a message and puts it on the relay. True when the relay took it. */
export async function chatSend(platform: Caller, bizId: string, message: ChatMessage, secret: string | null) {
  if (!platform.network.online() || !secret) return false;
  try {
    const body = {
      messageId: message.id,
      bizId,
      senderId: message.senderId,
      recipientIds: message.recipientIds ?? [],
      encryptedPayload: await sealMessage(createCipher(), await deriveChatKey(bizId, secret), message),
      createdAt: Date.parse(message.createdAt) || Date.now(),
    };
    return (await ask(platform, "send", object({}), body)) !== null;
  } catch {
    return false;
  }
}

/** Fetches a person's messages and hands the readable ones to `keep`. Only what that has stored is acknowledged. */
export async function chatInbox(
  platform: Caller,
  bizId: string,
  ownId: string,
  secret: string | null,
  keep: (messages: ChatMessage[]) => Promise<boolean>,
): Promise<ChatMessage[]> {
  if (!platform.network.online() || !bizId || !ownId || !secret) return [];
  const query = `bizId=${encodeURIComponent(bizId)}&staffId=${encodeURIComponent(ownId)}&v=2`;
  const { messages: waiting = [] } = (await ask(platform, `inbox?${query}`, inbox)) ?? {};
  if (waiting.length === 0) return [];

  const cipher = createCipher();
  const keys = [await deriveChatKey(bizId, secret), ...(CHAT_READS_V1 ? [await deriveChatKey(bizId)] : [])];
  const opened = await Promise.all(waiting.map((sent) => openMessage(cipher, keys, sent)));
  const messages = opened.filter((message) => message !== null);
  if (messages.length > 0 && (await keep(messages).catch(() => false))) {
    const messageIds = waiting.filter((_, place) => opened[place]).map(({ messageId }) => messageId);
    await ask(platform, "ack", done, { bizId, staffId: ownId, messageIds });
  }
  return messages;
}

/** Which of these messages all their recipients have. Those that could not be asked for are left out. */
export async function chatDeliveryStatus(platform: Caller, bizId: string, ids: string[]): Promise<DeliveryStatus> {
  const status: DeliveryStatus = {};
  if (!platform.network.online() || !bizId) return status;
  for (let from = 0; from < ids.length; from += IDS_IN_A_QUERY) {
    const some = ids.slice(from, from + IDS_IN_A_QUERY).join(",");
    const query = `bizId=${encodeURIComponent(bizId)}&messageIds=${encodeURIComponent(some)}`;
    const reply = await ask(platform, `delivery-status?${query}`, delivery);
    if (!reply) break;
    Object.assign(status, reply.status);
  }
  return status;
}
