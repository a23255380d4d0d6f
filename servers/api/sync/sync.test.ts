/*
 * Runs the sync routes and the live sockets against one API with a database, emptied before each
 * test and opened anew with business "b1", its owner and the member "stf1". Requests go through
 * the helpers below, which build entries, pushes, pulls and snapshots from plain numbers, so that
 * a test reads as a list of sequence numbers. Time stands still unless a test moves it, which
 * makes the limits of 30 days and 60 seconds exact to the millisecond. The order of steps within a
 * test matters, since later expectations build on what earlier calls stored.
 */
import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { DAY, MB, MINUTE } from "../services.ts";
import { createTestApi, KEY, MEMBER, openBusiness, OWNER, type Call } from "../test/testApi.ts";

const api = await createTestApi();
const [owner, member] = [api.as(OWNER), api.as(MEMBER)];
afterAll(api.close);
beforeEach(async () => {
  // Only Date is faked, so real timers, such as those of expect.poll, still run. The start is also
  // the default sign-in time in claimsOf, 1_775_037_600.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-04-01T10:00:00Z") });
  await api.reset();
  await openBusiness(owner, "b1");
});
afterEach(() => vi.useRealTimers());

const wait = (time: number) => vi.setSystemTime(Date.now() + time);
const upTo = (n: number) => Array.from({ length: n }, (_, i) => i + 1);
/**
 * The name depends on n alone, so two calls with the same n and other data make two entries that
 * share one opId.
 */
const entry = (n: number, data = "ZGF0YQ==") => ({ opId: `pc:${n}`, deviceId: "pc", author: "stf1", iv: "aXY=", data });
const push = (entries: object[], kid = KEY.kid) => owner("POST /api/sync/b1/push", { kid, entries });
const pushUpTo = (n: number) => push(upTo(n).map((i) => entry(i)));
const pull = (after: number, call = owner) => call(`GET /api/sync/b1/pull?after=${after}`);
const numbersIn = (page: { entries: { seq: number }[] }) => page.entries.map(({ seq }) => seq);
const putSnapshot = (seq: number, parts = [`at${seq}`], kid = KEY.kid) =>
  owner("PUT /api/sync/b1/snapshot", { seq, kid, iv: "aXY=", parts });
const snapshot = () => member("GET /api/sync/b1/snapshot");

describe("keys", () => {
  it("keeps the first owner key, and replaces it only under the same key id", async () => {
    const deposit = async (changes: object) => (await owner("PUT /api/sync/b1/keys/owner", { ...KEY, ...changes })).key;
    expect(await deposit({ data: "second" })).toEqual(KEY);
    // Asking to replace is not enough under another key id: the first key comes back. The next
    // call has both the request and the same id, and goes through.
    expect(await deposit({ kid: "kid2", replace: true })).toEqual(KEY);
    expect(await deposit({ data: "newPin", replace: true })).toEqual({ ...KEY, data: "newPin" });
    expect((await owner("GET /api/sync/b1/keys/*")).keys).toEqual([
      { holder: "owner", ...KEY, data: "newPin" },
      { holder: "stf1", ...KEY },
    ]);
  });

  it("takes nothing under another key", async () => {
    const key = { ...KEY, kid: "kid2" };
    const replies = [
      await push([entry(1)], "kid2"),
      await putSnapshot(0, ["x"], "kid2"),
      await owner("PUT /api/sync/b1/members", { email: "new@example.com", staffId: "stf2", key }),
    ];
    for (const reply of replies) expect(reply).toMatchObject({ status: 409, ok: false, code: "KEY_MISMATCH" });
    expect(await pull(0)).toMatchObject({ entries: [], hasSnapshot: false });
    expect((await owner("GET /api/sync/b1/keys/*")).keys).toHaveLength(2);
    // Selecting no columns still gives an empty object for each row, so an empty list shows that
    // the refused snapshot left no pieces of its text behind.
    expect(await api.database.query("select from pieces")).toEqual([]);
  });

  it("tells each account its roles, whatever the case of the address", async () => {
    await member("POST /api/sync/own%2F1/claim");
    // The space and the capitals must lead to the same account as before. The new iv shows that
    // this call replaced the member's key.
    await owner("PUT /api/sync/b1/members", { email: " MEENA@example.com", staffId: "stf1", key: { ...KEY, iv: "2" } });
    expect((await member("GET /api/sync/mine")).businesses).toEqual([
      { bizId: "b1", role: "staff", staffId: "stf1", key: { ...KEY, iv: "2" } },
      { bizId: "own/1", role: "owner", staffId: null, key: null },
    ]);
  });
});

describe("entries", () => {
  it("numbers pushes that come at once without gaps, and a repeated entry as before", async () => {
    // Entry 1 is in all 40 pushes and each push repeats its own entry, so the same entry arrives
    // both within one push and from several at once.
    const replies = await Promise.all(upTo(40).map((n) => push([entry(n), entry(n), entry(1)])));
    const { entries } = await pull(0, member);
    expect(numbersIn({ entries })).toEqual(upTo(40));
    // Which push comes first is open, so the expected numbers are taken from the pull and then
    // compared with what each push was told.
    const numbers = Object.fromEntries(entries.map((row: { opId: string; seq: number }) => [row.opId, row.seq]));
    expect(replies.map((reply) => reply.seqs)).toEqual(
      upTo(40).map((n) => ({ [`pc:${n}`]: numbers[`pc:${n}`], "pc:1": numbers["pc:1"] })),
    );
    expect(entries).toContainEqual({ ...entry(7), seq: numbers["pc:7"] });
  });

  it("keeps entries of one name apart by what they hold, also after they are gone", async () => {
    expect((await push([entry(1, "AAAA")])).seqs).toEqual({ "pc:1": 1 });
    expect((await push([entry(1)])).seqs).toEqual({ "pc:1": 2 });
    await putSnapshot(2);
    wait(31 * DAY);
    await api.tidy();
    // Both entries are trimmed by now, yet the known content gets its old number 1, while new
    // content under the same name gets 3. The pull after 2 shows only 3, so the repeated one was
    // not numbered anew.
    expect((await push([entry(1, "AAAA")])).seqs).toEqual({ "pc:1": 1 });
    expect((await push([entry(1, "BBBB")])).seqs).toEqual({ "pc:1": 3 });
    expect(numbersIn(await pull(2))).toEqual([3]);
  });

  it("ends a page at 200 entries or after passing 4 MB", async () => {
    await pushUpTo(200);
    // Exactly 200 entries fill the page, but nothing follows, so it must not promise more.
    expect((await pull(0)).more).toBe(false);
    // Entries 201 and 202 together hold exactly 4 MB of data, which does not pass the limit. Entry
    // 203 does, and still belongs to the page, so 204 is left for the next.
    await push([201, 202, 203, 204].map((n) => entry(n, "A".repeat(2 * MB))));
    const pages = [await pull(0), await pull(200), await pull(203)];
    expect(pages.map(numbersIn)).toEqual([upTo(200), [201, 202, 203], [204]]);
    expect(pages.map((page) => page.more)).toEqual([true, true, false]);
  });

  it("keeps a long entry to the letter, and once", async () => {
    // Each emoji takes two UTF-16 units and four bytes in UTF-8. The single "A" in front shifts
    // them all by one, so a cut at an even place would split a character.
    const long = entry(1, `A${"😀".repeat(3 * MB)}`);
    for (let times = 0; times < 2; times++) {
      expect((await push([long, entry(2), long])).seqs).toEqual({ "pc:1": 1, "pc:2": 2 });
      // Comparing first and expecting true keeps a failure from printing megabytes of text.
      expect((await pull(0)).entries[0].data === long.data).toBe(true);
    }
  });

  it("stores nothing of a push with one bad entry", async () => {
    // PostgreSQL text cannot hold a zero character. The good entry comes first, to show that it is
    // not kept either.
    expect(await push([entry(1), { ...entry(2), opId: "pc\0" }])).toMatchObject({ status: 400, code: "BAD_INPUT" });
    expect((await pull(0)).entries).toEqual([]);
  });

  it("trims only what is 30 days old and in the snapshot, and remembers its numbers", async () => {
    await pushUpTo(4);
    await putSnapshot(2);
    // At exactly 30 days nothing goes. One millisecond later entries 1 and 2 do, while 3 and 4
    // stay because the snapshot ends at 2.
    wait(30 * DAY);
    await api.tidy();
    expect(numbersIn(await pull(0))).toEqual([1, 2, 3, 4]);
    wait(1);
    await api.tidy();
    // After 0 and 1 there are gaps where trimmed entries were, and 5 is beyond the last number, 4.
    // After 2 a pull still works, since 3 is there.
    for (const after of [0, 1, 5]) expect(await pull(after)).toMatchObject({ status: 409, code: "RESYNC" });
    expect((await push([entry(1), entry(5)])).seqs).toEqual({ "pc:1": 1, "pc:5": 5 });
    expect(numbersIn(await pull(2))).toEqual([3, 4, 5]);

    // Now the snapshot covers everything, but entry 5 was pushed just now and is too young to go.
    // Only 3 and 4 are trimmed, so 4 is the earliest number to pull after.
    await putSnapshot(5);
    await api.tidy();
    expect((await pull(3)).code).toBe("RESYNC");
    expect(numbersIn(await pull(4))).toEqual([5]);
  });
});

describe("snapshots", () => {
  it("gives the parts back joined", async () => {
    expect((await snapshot()).status).toBe(404);
    // Three parts of 1,800,000, 1,800,000 and 400,000 characters. Only the last ends in padding,
    // so that the joined text is still one base64 text.
    const parts = ["A".repeat(1_800_000), "b+/9".repeat(450_000), "C".repeat(399_998) + "=="];
    await putSnapshot(0, parts);
    const { data, ...rest } = await snapshot();
    expect(rest).toEqual({ status: 200, ok: true, seq: 0, kid: "kid1", iv: "aXY=" });
    expect(data === parts.join("")).toBe(true);
    expect((await pull(0)).hasSnapshot).toBe(true);
  });

  it("gives each back with its proof, and puts none without one in its place", async () => {
    const put = (proof?: string) =>
      owner("PUT /api/sync/b1/snapshot", { seq: 0, kid: KEY.kid, iv: "aXY=", proof, parts: ["A"] });
    for (const proof of [undefined, "cHJvb2Y=", "b3RoZXI="]) {
      await put(proof);
      expect((await snapshot()).proof).toBe(proof);
    }
    // The first put without a proof was taken because the business had none yet. After two with
    // proofs, this one is passed over and the last proof stays.
    await put();
    expect((await snapshot()).proof).toBe("b3RoZXI=");
  });

  it("drops an older one and refuses one beyond the last entry", async () => {
    await pushUpTo(3);
    await putSnapshot(2);
    expect((await putSnapshot(1)).ok).toBe(true);
    expect((await putSnapshot(4)).status).toBe(400);
    expect(await snapshot()).toMatchObject({ seq: 2, data: "at2" });
    await putSnapshot(2, ["again"]);
    expect((await snapshot()).data).toBe("again");
  });
});

describe("series", () => {
  const register = async (call: Call, deviceId: string, want: string) =>
    (await call("POST /api/sync/b1/device", { deviceId, want })).series;

  it("gives the wanted one, else the former one, else the first free letter", async () => {
    // The phone gives up A when it gets K, so the tablet, which wants the taken K and has no
    // former letter, gets A. The laptop keeps B because A is still taken when it asks.
    const steps: [Call, device: string, want: string, series: string][] = [
      [member, "phone", "", "A"],
      [owner, "pc", "", ""],
      [owner, "laptop", "", "B"],
      [owner, "laptop", "A", "B"],
      [member, "phone", "K", "K"],
      [member, "phone", "", "K"],
      [member, "tablet", "K", "A"],
      [owner, "pc", "", ""],
    ];
    for (const [call, device, want, series] of steps) expect(await register(call, device, want)).toBe(series);
  });

  it("takes the 27th letter from the device unheard for longest", async () => {
    await register(owner, "main", "");
    // "main" has the empty series, so these 26 devices take A to Z in order: "pc" A, "phone" B,
    // "1" C and "2" D, each a minute after the last.
    for (const device of ["pc", "phone", ...upTo(24).map(String)]) {
      wait(MINUTE);
      await register(owner, device, "");
    }
    wait(MINUTE);
    // The push counts as hearing from "pc" and the ticket as hearing from "phone", which leaves
    // "1" as the longest unheard. It loses C to "new", and on asking again takes D from "2".
    await push([entry(1)]);
    await owner("POST /api/sync/b1/ticket", { deviceId: "phone" });
    expect(await register(owner, "new", "")).toBe("C");
    expect(await register(owner, "1", "C")).toBe("D");
  });
});

describe("sockets", () => {
  // A path other than the business makes an address that carries a ticket of one business to the
  // socket of another.
  async function addressFor(call: Call, bizId = "b1", path = bizId) {
    const { ticket } = await call(`POST /api/sync/${bizId}/ticket`, { deviceId: "phone" });
    return new URL(`ws://api.test/api/live/${path}?t=${ticket}`);
  }
  async function listen(address: URL) {
    const heard: unknown[] = [];
    // Messages and the close code go into one list, so a test also sees their order.
    const socket = { send: (text: string) => heard.push(JSON.parse(text)), close: (code: number) => heard.push(code) };
    api.live.join(await api.live.admit(address), socket);
    return heard;
  }

  it("takes a ticket once, for 60 seconds, for its business", async () => {
    await openBusiness(owner, "b2");
    const [used, late, other] = [await addressFor(owner), await addressFor(owner), await addressFor(owner, "b2", "b1")];
    // After exactly 60 seconds a ticket is still good, so the second try with `used` fails because
    // it was spent. One millisecond more and `late` fails by its age.
    wait(MINUTE);
    await api.live.admit(used);
    for (const address of [used, other]) await expect(api.live.admit(address)).rejects.toMatchObject({ status: 403 });
    wait(1);
    await expect(api.live.admit(late)).rejects.toMatchObject({ status: 403 });
  });

  it.each([
    ["deleted", () => owner("DELETE /api/sync/b1/members/stf1")],
    ["given another address", () => owner("PUT /api/sync/b1/members", { email: "x@y.in", staffId: "stf1", key: KEY })],
  ])("nudges one business, and shuts out a member who is %s", async (_, revoke) => {
    await openBusiness(owner, "b2");
    const ofOwner = await listen(await addressFor(owner));
    const ofMember = await listen(await addressFor(member));
    const elsewhere = await listen(await addressFor(member, "b2"));
    // Two more ways in at the moment of revoking: `spare` is a ticket not yet shown, `atTheDoor`
    // is admitted but has not joined. Both must be shut out as well.
    const spare = await addressFor(member);
    const atTheDoor = await api.live.admit(await addressFor(member));

    await pushUpTo(2);
    await revoke();
    // Two entries in one push give one nudge, with the last number. Polling waits for the close
    // code, which may come after the reply to the revoking call.
    await expect.poll(() => ofMember).toEqual([{ seq: 2, device: "pc" }, 4001]);
    expect([ofOwner, elsewhere]).toEqual([[{ seq: 2, device: "pc" }], []]);
    await expect(api.live.admit(spare)).rejects.toMatchObject({ status: 403 });
    expect(await new Promise((close) => api.live.join(atTheDoor, { send() {}, close }))).toBe(4001);
  });
});
