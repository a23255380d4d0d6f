/*
 * Tests order links from end to end through the API: the shop publishes a catalogue under a token,
 * a customer opens the page and sends forms, and the shop reads and acknowledges them in its
 * inbox. All tests share one API, which is emptied before each, so they must run one after
 * another. Each starts with business b1 and two live links, one for a party published by the owner
 * and one for a salesman published by the member.
 */
import { afterAll, beforeEach, expect, it, vi } from "vitest";
import { createTestApi, KEY, MEMBER, openBusiness, OWNER, STRANGER } from "../test/testApi.ts";

const api = await createTestApi();
afterAll(api.close);
const [owner, member] = [OWNER, MEMBER].map(api.as);

const [PARTY_LINK, SALESMAN_LINK] = ["p".repeat(32), "s".repeat(32)];
/**
 * The names hold closing tags on purpose, to try the escaping in the title and in the embedded
 * JSON.
 */
const snapshot = {
  kind: "retailer",
  biz: { name: "Navrangi </title><b>" },
  label: "Sri Traders",
  lid: "olk_1",
  parties: [{ id: "sri", name: "Sri Traders" }],
  items: [{ id: "dal", name: "Toor </script><b>" }],
};
const order = { formId: "f1", type: "order", partyId: "sri", items: [{ id: "dal", qty: 2.5 }] };
/**
 * The spaces around the reference are there to be trimmed: the inbox shows "R1".
 */
const collection = { formId: "f2", type: "collection", partyId: "sri", amount: 1500, mode: "upi", ref: " R1 " };

/**
 * Without arguments, the owner publishes the party link of b1 again. The changes replace whole
 * top-level fields of the snapshot, so a changed biz must bring its name along.
 */
const publish = (call = owner, token = PARTY_LINK, bizId = "b1", changes = {}) =>
  call("PUT /api/share", { token, bizId, snapshot: { ...snapshot, ...changes } });
const open = (token: string) => api.fetch(new Request(`http://api.test/o/${token}`));
const send = async (token: string, form: object) =>
  (await api.fetch(new Request(`http://api.test/o/${token}`, { method: "POST", body: JSON.stringify(form) }))).status;
/**
 * Read as the member, so each use also shows that staff see what waits, whichever link it came by.
 */
const inbox = async (): Promise<{ id: string }[]> => (await member("GET /api/share/inbox?bizId=b1")).entries;

beforeEach(async () => {
  await api.reset();
  await openBusiness(owner, "b1");
  await publish();
  await publish(member, SALESMAN_LINK, "b1", { kind: "salesman", label: "Ravi", lid: "olk_2" });
});

it("serves the newest catalogue, in which no name can end a tag", async () => {
  await publish(owner, PARTY_LINK, "b1", { label: "Sri & Sons" });
  const page = await (await open(PARTY_LINK)).text();
  expect(page).toContain("<title>Order from Navrangi &lt;/title&gt;&lt;b&gt;</title>");
  // The pattern stops at the first "<", so the text parses only if no name has left a bare one in
  // the JSON.
  expect(JSON.parse(/id="catalogue">([^<]*)</.exec(page)![1])).toEqual({ ...snapshot, label: "Sri & Sons" });
});

it("sends the page compressed, and its fonts as they are", async () => {
  const headers = { "accept-encoding": "gzip" };
  const replies = [PARTY_LINK, "files/page.js", "files/latin.woff2"].map((path) =>
    api.fetch(new Request(`http://api.test/o/${path}`, { headers })),
  );
  // The page and its script are compressed on request. The font has no content-encoding, although
  // the same header asked for it.
  const encodings = (await Promise.all(replies)).map((reply) => reply.headers.get("content-encoding"));
  expect(encodings).toEqual(["gzip", "gzip", null]);
});

it("names on each link the UPI ID that the owner's account has published last, whoever publishes", async () => {
  const upiOn = async (token: string) =>
    JSON.parse(/id="catalogue">([^<]*)</.exec(await (await open(token)).text())![1]).biz.upi;
  const bizAt = (upi: string) => ({ biz: { ...snapshot.biz, upi } });
  await publish(member, PARTY_LINK, "b1", bizAt("member@upi"));
  // No UPI ID is shown yet, because the only one so far came from the member.
  expect(await upiOn(PARTY_LINK)).toBeUndefined();
  // The owner publishes through the salesman link, yet the ID then counts for the party link too.
  await publish(owner, SALESMAN_LINK, "b1", bizAt("shop@upi"));
  await publish(member, PARTY_LINK, "b1", bizAt("member@upi"));
  expect([await upiOn(PARTY_LINK), await upiOn(SALESMAN_LINK)]).toEqual(["shop@upi", "shop@upi"]);
  // The owner publishes without an ID, which takes the earlier one back. The member naming the
  // same ID afterwards does not restore it.
  await publish(owner);
  await publish(member, SALESMAN_LINK, "b1", bizAt("shop@upi"));
  expect(await upiOn(SALESMAN_LINK)).toBeUndefined();
});

it("tells the customer in words when the server fails", async () => {
  const complaints = vi.spyOn(console, "error").mockImplementation(() => {});
  // The stored text can no longer be unsealed, so opening the page fails on the server and not
  // through anything the customer did.
  await api.database.query("update links set sealed = 'damaged'");
  const page = await open(PARTY_LINK);
  expect([page.status, await page.text()]).toEqual([500, expect.stringContaining("Try again in a minute")]);
  expect(complaints).toHaveBeenCalledOnce();
  complaints.mockRestore();
});

it("hands the shop what was sent, once also after it was dealt with, and keeps nothing readable", async () => {
  // A customer's own via and id must not reach the shop. The entry below carries a via that
  // matches the published link, and an id of the server's making.
  const forged = { ...order, note: " By noon ", via: { label: "Owner" }, id: "mine" };
  // Both sendings are answered with 200, but they share a formId and contents, so they make one
  // entry.
  for (const form of [forged, forged]) expect(await send(PARTY_LINK, form)).toBe(200);
  await send(SALESMAN_LINK, collection);
  const sent = { id: expect.stringMatching(/^\S{43}$/), partyId: "sri", at: expect.stringMatching(/Z$/) };
  const via = { lid: "olk_1", kind: "retailer", label: "Sri Traders", partyName: "Sri Traders" };
  const entries = await inbox();
  expect(entries).toEqual([
    { ...sent, type: "order", items: order.items, note: "By noon", via },
    {
      ...sent,
      type: "collection",
      amount: 1500,
      mode: "upi",
      ref: "R1",
      via: { ...via, lid: "olk_2", kind: "salesman", label: "Ravi" },
    },
  ]);
  // Neither names, notes nor the token of 32 "p" may be found in what is stored.
  expect(await api.everythingStored()).not.toMatch(/Traders|Navrangi|By noon|p{32}/);

  // An id that does not exist must not keep the known one beside it from being acknowledged.
  await owner("POST /api/share/ack", { ids: [entries[0].id, "unknown"] });
  await send(PARTY_LINK, forged);
  expect(await inbox()).toEqual([entries[1]]);
  // The formId is still f1, but the quantity is 3 instead of 2.5. Changed items make a new entry,
  // even though the first was dealt with.
  const changed = { ...forged, items: [{ id: "dal", qty: 3, formerUnits: 1 }] };
  await send(PARTY_LINK, changed);
  expect(await inbox()).toMatchObject([{ type: "collection" }, { items: changed.items }]);
});

// A note, unlike the items of an order, does not make a form a new one: three notes on the same
// collection leave one entry with the last note. Once that is acknowledged, a fourth note brings
// nothing back.
it("keeps the newest note on what is sent again, and wakes nothing that was dealt with", async () => {
  for (const note of ["", "Old bill", "March bill"]) await send(SALESMAN_LINK, { ...collection, note });
  const entries = await inbox();
  expect(entries).toMatchObject([{ amount: 1500, note: "March bill" }]);
  await owner("POST /api/share/ack", { ids: [entries[0].id] });
  await send(SALESMAN_LINK, { ...collection, note: "April bill" });
  expect(await inbox()).toEqual([]);
});

it.each([
  ["another party", 400, PARTY_LINK, { ...order, partyId: "other" }],
  ["another item", 400, PARTY_LINK, { ...order, items: [{ id: "gold", qty: 1 }] }],
  ["no item", 400, PARTY_LINK, { ...order, items: [] }],
  ["a quantity below 0", 400, PARTY_LINK, { ...order, items: [{ id: "dal", qty: -1 }] }],
  ["a party's own collection", 400, PARTY_LINK, collection],
  ["an amount as a text", 400, SALESMAN_LINK, { ...collection, amount: "1500" }],
  ["an unknown way to pay", 400, SALESMAN_LINK, { ...collection, mode: "tds" }],
  ["more than 1 MB", 413, PARTY_LINK, { ...order, more: "x".repeat(1024 * 1024) }],
  ["an unknown token", 404, "x".repeat(32), order],
])("refuses %s with %i", async (_, status, token, form) => {
  expect(await send(token, form)).toBe(status);
  // The status alone would not show that a refused form left nothing behind.
  expect(await inbox()).toEqual([]);
});

// The limit counts what waits on one link. With n0 to n199 waiting, a new form gets 429, but n0
// again gets 200 because it adds no entry. The other link still has room, which makes 201 in the
// inbox.
it("lets 200 entries wait on each link", async () => {
  for (let count = 0; count < 200; count++) await send(PARTY_LINK, { ...order, formId: `n${count}` });
  expect(await send(PARTY_LINK, order)).toBe(429);
  expect(await send(PARTY_LINK, { ...order, formId: "n0" })).toBe(200);
  expect(await send(SALESMAN_LINK, order)).toBe(200);
  expect(await inbox()).toHaveLength(201);
});

const REVOKED = { uid: "uid-gopal", email: "gopal@example.com", emailVerified: true };

it.each([
  ["a stranger", STRANGER],
  ["a member's address that is not proven", { ...MEMBER, uid: "uid-new", emailVerified: false }],
  ["a revoked member", REVOKED],
])("gives %s nothing, not even the token for a business of his own", async (_, person) => {
  const stranger = api.as(person);
  // This runs for every person in the table. Gopal becomes a member and reads the inbox once, so
  // that his later 403 comes from the removal and not from never having had access.
  await owner("PUT /api/sync/b1/members", { email: REVOKED.email, staffId: "stf2", key: KEY });
  expect((await api.as(REVOKED)("GET /api/share/inbox?bizId=b1")).status).toBe(200);
  await owner("DELETE /api/sync/b1/members/stf2");
  await send(PARTY_LINK, order);
  // With b2 as his own, the stranger may publish there, so his second attempt is refused for the
  // token alone: 409 instead of 403.
  await stranger("POST /api/sync/b2/claim");
  const before = await api.everythingStored();
  const replies = [
    await publish(stranger, "n".repeat(32)),
    await publish(stranger, PARTY_LINK, "b2"),
    await stranger("DELETE /api/share", { token: PARTY_LINK }),
    await stranger("GET /api/share/inbox?bizId=b1"),
    await stranger("POST /api/share/ack", { ids: [(await inbox())[0].id] }),
  ];
  expect(replies.map(({ status }) => status)).toEqual([403, 409, 403, 403, 403]);
  // Compares all that is stored, so a refused request may not have written anything before it
  // failed.
  expect(await api.everythingStored()).toBe(before);
});

it("drops what waits on a withdrawn link, and never serves or publishes it again", async () => {
  await send(PARTY_LINK, order);
  await send(SALESMAN_LINK, collection);
  expect((await member("DELETE /api/share", { token: PARTY_LINK })).status).toBe(200);
  // Not even the owner can bring the token back by publishing again.
  expect((await publish()).code).toBe("WITHDRAWN");
  expect([(await open(PARTY_LINK)).status, await send(PARTY_LINK, order)]).toEqual([404, 404]);
  // The waiting order is gone with its link, while the collection on the other link stays.
  expect(await inbox()).toMatchObject([{ type: "collection" }]);
});

it("has the app keep a link of the account's other business until it is turned off", async () => {
  await openBusiness(owner, "b2");
  // The answer is 403 while the link is live for b1, and 409 below once the owner has withdrawn
  // it. Neither attempt moves the token to b2.
  expect((await publish(member, PARTY_LINK, "b2")).status).toBe(403);
  await owner("DELETE /api/share", { token: PARTY_LINK });
  expect((await publish(owner, PARTY_LINK, "b2")).status).toBe(409);
});
