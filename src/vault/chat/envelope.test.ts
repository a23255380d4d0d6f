import { createHash } from "node:crypto";
import { afterEach, expect, it, vi } from "vitest";
import { createTestPlatform } from "@/test/testPlatform";
import { createCipher } from "../cipher/cipher";
import { deriveChatKey, openMessage } from "./envelope";

const cipher = createCipher();
const KEY = await deriveChatKey("biz1", "secret");
const HELLO = { conversationId: "general_team", text: "Hello" };

const relayed = async (plain: unknown, key = KEY) => ({
  messageId: "m1",
  senderId: "st1",
  createdAt: Date.UTC(2026, 6, 17, 10),
  encryptedPayload: JSON.stringify({ v: 2, ...(await cipher.encryptWithKey(key, JSON.stringify(plain))) }),
});

afterEach(() => void vi.unstubAllEnvs());

it("the key is the bytes of the label's digest", () => {
  expect(KEY).toBe(createHash("sha256").update("hatuvesk:workspace-chat:v2:biz1:secret").digest("base64"));
});

it.each([HELLO, { ...HELLO, id: 7, senderName: {}, recipientIds: [null], createdAt: "soon", replyToId: [] }])(
  "what %j lacks, or has of a wrong kind, comes from the relay",
  async (plain) => {
    expect(await openMessage(cipher, [KEY], await relayed(plain))).toEqual({
      ...HELLO,
      id: "m1",
      senderId: "st1",
      senderName: "Teammate",
      recipientIds: [],
      createdAt: "2026-07-17T10:00:00.000Z",
      status: "delivered",
    });
  },
);

it.each([null, { ...HELLO, senderId: "owner" }, { ...HELLO, text: {} }, { ...HELLO, conversationId: 7 }])(
  "%j is no message",
  async (plain) => expect(await openMessage(cipher, [KEY], await relayed(plain))).toBeNull(),
);

it.each([
  ["", ["new"]],
  ["1", ["old", "new"]],
])("with the setting %j, the inbox reads and acknowledges %j", async (setting, ids) => {
  vi.stubEnv("NEXT_PUBLIC_CHAT_READS_V1", setting);
  vi.resetModules();
  const { chatInbox } = await import("../shared/chatRelay");
  const messages = [
    { ...(await relayed(HELLO, await deriveChatKey("biz1"))), messageId: "old" },
    { ...(await relayed(HELLO)), messageId: "broken", encryptedPayload: "{" },
    { ...(await relayed(HELLO)), messageId: "new" },
  ];
  const acks: unknown[] = [];
  const platform = createTestPlatform({
    account: { uid: "uid-owner", email: "owner@sri.in" },
    async server(request) {
      if (request.method === "POST") acks.push(await request.json());
      return Response.json({ ok: true, messages });
    },
  });
  const read = await chatInbox(platform, "biz1", "owner", "secret", async () => true);
  expect(read.map(({ id }) => id)).toEqual(ids);
  expect(acks).toEqual([{ bizId: "biz1", staffId: "owner", messageIds: ids }]);
});
