/*
 * Tests the chat routes through a whole test server: delivery and wiping, fair paging between
 * senders, who may act under which id, and the separation of businesses. The helpers send requests
 * as one of three callers and fill in a standard message, so each test states only what differs.
 * Several checks look at everything stored, not just at replies.
 */
import { afterAll, beforeEach, expect, it } from "vitest";
import { type Call, createTestApi, MEMBER, openBusiness, OWNER, STRANGER } from "../test/testApi.ts";

const api = await createTestApi();
const [owner, meena, stranger] = [OWNER, MEMBER, STRANGER].map(api.as);
afterAll(() => api.close());
// The tests reuse the id m1, and a second message with a stored id is ignored, so each test needs
// an empty start.
beforeEach(async () => {
  await api.reset();
  await openBusiness(owner, "b1");
});

const MESSAGE = { messageId: "m1", bizId: "b1", senderId: "owner", encryptedPayload: "sealed one", createdAt: 1700 };
/**
 * `fields` is spread last and so can replace any default, the recipients included.
 */
const send = (call: Call, fields: object) =>
  call("POST /api/chat/send", { ...MESSAGE, recipientIds: ["stf1", "stf2"], ...fields });
const inbox = (call: Call, staffId: string) => call(`GET /api/chat/inbox?bizId=b1&staffId=${staffId}&v=2`);
const ack = (call: Call, staffId: string) => call("POST /api/chat/ack", { bizId: "b1", staffId, messageIds: ["m1"] });
/** The reply's own `status` takes the place of the HTTP status, where there is one. */
const status = async (call: Call, ids = "m1") =>
  (await call(`GET /api/chat/delivery-status?bizId=b1&messageIds=${ids}`)).status;

it("hands a message to each recipient until he acknowledges, and wipes it after the last", async () => {
  const waiting = [{ messageId: "m1", senderId: "owner", encryptedPayload: "sealed one", createdAt: 1700 }];
  await send(owner, {});
  // The repeated id is answered with ok but changes nothing: stf3 does not become a recipient, and
  // the first payload stays.
  expect(await send(owner, { encryptedPayload: "sealed two", recipientIds: ["stf3"] })).toMatchObject({ ok: true });
  await ack(owner, "stf3");
  expect((await inbox(owner, "stf3")).messages).toEqual([]);
  expect((await inbox(meena, "stf1")).messages).toEqual(waiting);

  await ack(meena, "stf1");
  expect((await inbox(meena, "stf1")).messages).toEqual([]);
  expect((await inbox(owner, "stf2")).messages).toEqual(waiting);
  expect(await status(owner)).toEqual({ m1: { fullyDelivered: false } });

  await ack(owner, "stf2");
  // Sent again after its delivery, m1 must stay delivered and must not bring its payload back.
  await send(owner, {});
  await send(owner, { messageId: "m2", recipientIds: [] });
  // m2 has no recipients and so counts as delivered at once; m3 was never sent and is left out of
  // the reply.
  expect(await status(owner, "m1,m2,m3")).toEqual({ m1: { fullyDelivered: true }, m2: { fullyDelivered: true } });
  expect((await inbox(meena, "stf1")).messages).toEqual([]);
  expect(await api.everythingStored()).not.toMatch(/sealed (one|two)/);
});

it("lets nobody's long messages hold up what others have written to a colleague", async () => {
  // Five of these make 4,500,000 bytes, more than one page holds. In plain order of arrival the
  // owner's later message would fall outside the page.
  const encryptedPayload = "A".repeat(900_000);
  for (const messageId of ["1", "2", "3", "4", "5"])
    await send(meena, { messageId, senderId: "stf1", recipientIds: ["stf2"], encryptedPayload });
  await send(owner, {});
  expect((await inbox(owner, "stf2")).messages.map(({ messageId }: typeof MESSAGE) => messageId)).toContain("m1");
});

it("lets a member act under her own id only, and nobody else at all", async () => {
  const tryAs = async (call: Call, id: string) =>
    [await send(call, { messageId: "m9", senderId: id }), await inbox(call, id), await ack(call, id)].map(
      (reply) => reply.status,
    );
  // Whatever these first requests store is there before the state is recorded, so a later
  // difference could come only from the refused calls.
  await Promise.all([send(owner, {}), status(meena), status(stranger)]);
  const before = await api.everythingStored();
  expect(await tryAs(meena, "owner")).toEqual([403, 403, 403]);
  expect(await tryAs(meena, "stf2")).toEqual([403, 403, 403]);
  expect([...(await tryAs(stranger, "stf1")), await status(stranger)]).toEqual([403, 403, 403, 403]);
  expect(await api.everythingStored()).toBe(before);

  expect(await tryAs(meena, "stf1")).toEqual([200, 200, 200]);
  // A member learns the status of her own messages only: m9 is hers, while m1 came from the owner.
  expect(await status(meena, "m1,m9")).toEqual({ m9: { fullyDelivered: false } });
  await owner("DELETE /api/sync/b1/members/stf1");
  // Her sign-in is still the same, but membership is looked up with each request, so removal works
  // at once.
  expect([...(await tryAs(meena, "stf1")), await status(meena)]).toEqual([403, 403, 403, 403]);
});

it("keeps businesses apart, also where their messages have one id", async () => {
  await stranger("POST /api/sync/b2/claim");
  await send(stranger, { bizId: "b2", encryptedPayload: "of another shop" });
  await send(owner, { recipientIds: ["stf1"] });
  // This acknowledges m1 for stf1 in b2; the message with the same id and recipient in b1 must
  // remain.
  await stranger("POST /api/chat/ack", { bizId: "b2", staffId: "stf1", messageIds: ["m1"] });
  expect((await inbox(meena, "stf1")).messages).toMatchObject([{ encryptedPayload: "sealed one" }]);
});

// Each case spoils one field of a message that would otherwise be accepted.
it.each([
  { messageId: "" },
  { recipientIds: "stf1" },
  { recipientIds: [7] },
  { encryptedPayload: {} },
  { createdAt: "" },
])("refuses a message with %j", async (fields) =>
  expect(await send(owner, fields)).toMatchObject({ status: 400, code: "BAD_INPUT" }),
);
