/*
 * Checks that three different lists, chat messages, activity and orders, stop at the same size and
 * continue with the next request. Each case brings its own way to store a large item and to read
 * on, and one shared test sends six items and reads twice.
 */
import { afterAll, expect, it } from "vitest";
import { createTestApi, openBusiness, OWNER } from "../test/testApi.ts";

const api = await createTestApi();
afterAll(api.close);
const owner = api.as(OWNER);
await openBusiness(owner, "b1");

const token = "p".repeat(32);
/**
 * Ten ids of 5,000 characters and 65 of 10,000 make an order that names them all about 700,000
 * characters long.
 */
const items = Array.from({ length: 75 }, (_, n) => ({ id: `${n}`.repeat(5000), name: "Dal" }));
const snapshot = { kind: "retailer", lid: "l1", label: "Sri", biz: { name: "Navrangi" }, parties: [items[0]], items };
// The orders below are posted under this token, so the share must exist first.
await owner("PUT /api/share", { token, bizId: "b1", snapshot });
const [message, activity, order] = [
  { bizId: "b1", senderId: "owner", recipientIds: ["stf1"], createdAt: 1, encryptedPayload: "A".repeat(900_000) },
  { created_at: 1, summary: "A".repeat(700_000) },
  { type: "order", partyId: items[0].id, items: items.map(({ id }) => ({ id, qty: 1 })) },
];

it.each([
  {
    list: "chat messages",
    send: (id: string) => owner("POST /api/chat/send", { ...message, messageId: id }),
    async readOn(messageIds: string[]) {
      await owner("POST /api/chat/ack", { bizId: "b1", staffId: "stf1", messageIds });
      const { messages } = await owner("GET /api/chat/inbox?bizId=b1&staffId=stf1");
      return messages.map((each: { messageId: string }) => each.messageId);
    },
  },
  {
    list: "activity",
    send: (id: string) => owner("POST /api/audit/b1", { ...activity, id }),
    // Activity is not acknowledged but read on from a cursor. All six entries have the same time,
    // so they come by falling id: 6 to 2, then 1 after the cursor "2".
    async readOn(read: string[]) {
      const { logs } = await owner(`GET /api/audit/b1?cursor=${read.at(-1) ?? ""}`);
      return logs.map((each: { id: string }) => each.id);
    },
  },
  {
    list: "orders",
    send: (formId: string) =>
      api.fetch(
        new Request(`http://api.test/o/${token}`, { method: "POST", body: JSON.stringify({ ...order, formId }) }),
      ),
    async readOn(ids: string[]) {
      await owner("POST /api/share/ack", { ids });
      return (await owner("GET /api/share/inbox?bizId=b1")).entries.map((each: { id: string }) => each.id);
    },
  },
])("ends a list of $list after 4 MB, and gives the rest with the next request", async ({ send, readOn }) => {
  for (const id of ["1", "2", "3", "4", "5", "6"]) await send(id);
  const first: string[] = await readOn([]);
  const rest = await readOn(first);
  // A row is included while the texts before it come to at most 4 MB. With messages of 900,000
  // bytes, 3,600,000 precede the fifth and 4,500,000 the sixth.
  expect([first.length, rest.length]).toEqual([5, 1]);
});
