/*
 * Tests copies, the index, the deletion of all cloud data and the activity log by calls to one
 * test API, with direct queries where a reply can't show what is stored. Each test starts from a
 * reset API at the same fake time. The number of rows in `pieces` tells several tests whether
 * uploaded data is still there.
 */
import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { MB, MINUTE } from "../services.ts";
import { createTestApi, KEY, MEMBER, openBusiness, OWNER, unsignedToken } from "../test/testApi.ts";

const api = await createTestApi();
const [owner, member] = [api.as(OWNER), api.as(MEMBER)];
afterAll(api.close);
beforeEach(async () => {
  // Only `Date` is faked. Real timers have to go on, or `expect.poll` in `slowUpload` would wait
  // forever.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-04-01T10:00:00Z") });
  await api.reset();
});
afterEach(() => vi.useRealTimers());

const ownerWrap = { iv: "aXY=", data: "a2V5" };
/**
 * Without a base it counts as a first upload, which succeeds only where the account has no copy of
 * the business.
 */
const upload = (data: string, baseUpdatedAt?: string, bizId = "b1", call = owner) =>
  call(`PUT /api/vault/biz/${bizId}`, { iv: "aXY=", data, salt: "c2FsdA==", ownerWrap, baseUpdatedAt });
/**
 * For what `upload` can't do: send a body bit by bit, or hold a reply whose body is still unread.
 * The headers come last and so replace any in `init`.
 */
const raw = (init?: RequestInit) =>
  api.asKnown(
    new Request("http://api.test/api/vault/biz/b1", {
      ...init,
      headers: { authorization: `Bearer ${unsignedToken(OWNER)}` },
    }),
  );
/**
 * The empty select list gives rows without columns, as only their number matters.
 */
const pieces = async () => (await api.database.query("select from pieces")).length;

/** An upload of which the first megabyte has arrived. */
async function slowUpload() {
  const before = await pieces();
  const { readable, writable } = new TransformStream();
  const line = writable.getWriter();
  // Not awaited, since the reply comes only after the body has ended. Node demands `duplex` when
  // the body is a stream.
  const reply = raw({ method: "PUT", body: readable, duplex: "half" } as RequestInit);
  // The JSON stays open within the string of `data`, so the upload can't finish before the test
  // closes the quote and the object, or aborts the line.
  await line.write(Buffer.from(`{"iv":"aXY=","data":"${"A".repeat(MB)}`));
  // Waits until the server has stored the first piece, so that a test acts on an upload that is
  // truly under way.
  await expect.poll(pieces).toBe(before + 1);
  return { reply, line };
}

describe("copies", () => {
  it("takes an upload only over the version that it names, and versions always grow", async () => {
    expect((await owner("GET /api/vault/biz/b1/version")).status).toBe(404);
    const { updatedAt } = await upload("first");
    expect(updatedAt).toBe("2026-04-01T10:00:00.000Z");
    // Neither a missing base nor an old one names the stored version, so both are refused.
    for (const base of [undefined, "2026-03-01T10:00:00.000Z"]) expect((await upload("stale", base)).status).toBe(409);

    // With the clock an hour back, the next version comes from the last one plus a millisecond:
    // 10:00:00.000 is followed by 10:00:00.001.
    vi.setSystemTime(new Date("2026-04-01T09:00:00Z"));
    await upload("second", updatedAt);
    const second = { status: 200, ok: true, updatedAt: "2026-04-01T10:00:00.001Z" };
    expect(await owner("GET /api/vault/biz/b1/version")).toEqual(second);
    expect(await owner("GET /api/vault/biz/b1")).toEqual({
      ...second,
      iv: "aXY=",
      salt: "c2FsdA==",
      ownerWrap,
      data: "second",
      since: updatedAt,
    });

    await owner("DELETE /api/vault/biz/b1");
    expect((await owner("GET /api/vault/biz/b1")).status).toBe(404);
    expect(await pieces()).toBe(0);
    // The counter on the account outlives the copy, hence .002 although the row is new and the
    // clock still says 09:00. The old base passes because there is no copy left to compare it
    // with.
    expect((await upload("third", updatedAt)).updatedAt).toBe("2026-04-01T10:00:00.002Z");
  });

  it("keeps copy and index for each account, the index also for each edition, and both names sealed", async () => {
    const entries = [{ id: "b1", name: "Sri Traders", updatedAt: "2026-04-01", deletedAt: "2026-04-01" }];
    await upload("owners");
    await owner("PUT /api/vault/index?app=hatu", { entries });
    await owner("PUT /api/profile", { businessName: "Sri Traders" });
    expect((await member("GET /api/vault/biz/b1")).status).toBe(404);
    // The member uses the same business id and edition as the owner; the checks below show that
    // nothing of the owner's is touched.
    await member("DELETE /api/vault/biz/b1");
    await member("DELETE /api/vault/all?app=hatu");

    expect((await owner("GET /api/vault/biz/b1")).data).toBe("owners");
    expect((await owner("GET /api/vault/index?app=hatu")).entries).toEqual(entries);
    // Without `app` this reads the index of another edition, into which nothing was written.
    expect((await owner("GET /api/vault/index")).entries).toEqual([]);
    // The name went in twice, with the index and with the profile, and must not be readable in
    // either place.
    expect(await api.everythingStored()).not.toContain("Sri Traders");
  });

  it("lets a download finish whose copy is replaced meanwhile, and frees its room later", async () => {
    const { updatedAt } = await upload("A".repeat(3 * MB));
    // Held with its body unread, so that the download spans the replacement and the first tidying.
    const download = await raw();
    await upload("new", updatedAt);
    await api.tidy();
    expect((await download.json()).data).toHaveLength(3 * MB);
    // Eleven minutes later the replaced text may go. The one piece that is left belongs to `new`.
    vi.setSystemTime(Date.now() + 11 * MINUTE);
    await api.tidy();
    expect(await pieces()).toBe(1);
  });

  it("keeps nothing of an upload that breaks off", async () => {
    const { reply, line } = await slowUpload();
    // Breaks the body off in the middle of the string. The piece that had already been stored must
    // be gone by the time the reply is there.
    await line.abort();
    expect([(await reply).status, await pieces()]).toEqual([400, 0]);
  });
});

/**
 * `created_at` is in seconds: this number is 2026-04-01T10:00:00Z, the moment at which the fake
 * clock starts.
 */
const activity = (id: string, fields: object = {}) => ({ id, module: "sales", created_at: 1_775_037_600, ...fields });

describe("deleting all cloud data", () => {
  const entry = (n: number) => ({ ...KEY, opId: `pc:${n}`, deviceId: "pc" });
  const putSnapshot = (seq: number, bizId = "b1") =>
    owner(`PUT /api/sync/${bizId}/snapshot`, { ...KEY, seq, parts: ["books"] });
  // Leaves a business with five entries, a snapshot at entry 2, a copy and one activity. The
  // numbers expected after a deletion all start from this state.
  async function fill(bizId: string) {
    await openBusiness(owner, bizId);
    await owner(`POST /api/sync/${bizId}/push`, { ...KEY, entries: [1, 2, 3, 4, 5].map(entry) });
    await putSnapshot(2, bizId);
    await upload("books", undefined, bizId);
    await member(`POST /api/audit/${bizId}`, activity("aud1"));
  }
  // Entries are counted in the table itself, because a pull can be answered with RESYNC once some
  // are erased.
  const left = async (bizId: string) => ({
    copy: (await owner(`GET /api/vault/biz/${bizId}`)).ok,
    snapshot: (await owner(`GET /api/sync/${bizId}/snapshot`)).ok,
    activity: (await owner(`GET /api/audit/${bizId}`)).total,
    entries: (await api.database.query("select from entries where biz_id = $1", [bizId])).length,
  });

  // The snapshot stands at 2, and the larger number decides: with the owner at 1 the entries go up
  // to 2, with the owner at 3 up to 3.
  it.each([
    { ownerAfter: 1, gone: 2 },
    { ownerAfter: 3, gone: 3 },
  ])("erases entries up to $gone when the owner has pulled after $ownerAfter", async ({ ownerAfter, gone }) => {
    await fill("b1");
    await owner("POST /api/security/recovery/setup", { bizId: "b1", method: "otp", email: "a@b.in", recoveryKey: "k" });
    // The two later pulls must change nothing: 0 lies behind the place already reached, and 9 lies
    // beyond the five entries that exist. Nor may the member's pull after 5 count, or all five
    // entries would go.
    for (const after of [ownerAfter, 0, 9]) await owner(`GET /api/sync/b1/pull?after=${after}`);
    await member("GET /api/sync/b1/pull?after=5");
    await owner("DELETE /api/vault/all?app=hatu");

    expect(await left("b1")).toEqual({ copy: false, snapshot: false, activity: 0, entries: 5 - gone });
    expect(await pieces()).toBe(0);
    // A device at this place needs entry `gone` next, which is erased, so it can't catch up by
    // pulling.
    expect((await member(`GET /api/sync/b1/pull?after=${gone - 1}`)).code).toBe("RESYNC");
    // `pc:1` is erased, yet pushing it again gives its old number instead of a new one. The
    // numbering goes on at 6 and doesn't start over.
    expect((await member("POST /api/sync/b1/push", { ...KEY, entries: [entry(1), entry(6)] })).seqs).toEqual({
      "pc:1": 1,
      "pc:6": 6,
    });
    // Recovery was set up before the deletion and must still work after it.
    expect((await owner("POST /api/security/recovery/start", { bizId: "b1" })).ok).toBe(true);

    // This snapshot ends one entry short of the erased range, so nobody could continue from it:
    // the reply is ok, but it isn't kept. One at `gone` joins up with the entries that are left.
    expect((await putSnapshot(gone - 1)).ok).toBe(true);
    expect((await left("b1")).snapshot).toBe(false);
    await putSnapshot(gone);
    expect((await left("b1")).snapshot).toBe(true);
  });

  it("spares what another edition lists, and businesses in which the account is only a member", async () => {
    await Promise.all(["shared", "unlisted"].map(fill));
    await owner("PUT /api/vault/index?app=hatu", { entries: [{ id: "shared" }] });
    // The second edition lists `shared` too, which is what must save it when the first edition is
    // deleted.
    await owner("PUT /api/vault/index", { entries: [{ id: "shared" }] });
    await owner("PUT /api/profile", { ownerName: "Ravi" });
    await owner("DELETE /api/vault/all?app=hatu");
    // The member's deletion covers every edition, yet the owner's businesses must come through it.
    await member("DELETE /api/vault/all");

    expect(await left("shared")).toEqual({ copy: true, snapshot: true, activity: 1, entries: 5 });
    // Five entries less the two that the snapshot covers.
    expect(await left("unlisted")).toEqual({ copy: false, snapshot: false, activity: 0, entries: 3 });
    expect(await api.database.query("select edition from indexes")).toEqual([{ edition: "" }]);
    expect(await api.database.query("select from profiles")).toEqual([]);
  });

  it("is not undone by an upload that was under way", async () => {
    const { reply, line } = await slowUpload();
    await owner("DELETE /api/vault/all");
    // The body ends as complete JSON, so the 409 is due to the deletion and not to a broken
    // upload.
    await Promise.all([line.write(Buffer.from('"}')), line.close()]);
    expect([(await reply).status, await pieces()]).toEqual([409, 0]);
  });
});

describe("the activity log", () => {
  beforeEach(() => openBusiness(owner, "b1"));

  it("gives an entry back once, as the app knows it, and stores it sealed", async () => {
    const fields = { actor_name: "Ravi", summary: "Sale to Sri Traders", diff_json: '{"qty":{"old":1,"new":2}}' };
    // The body names b2 on purpose: the business in the path counts, and the entry comes back
    // under b1.
    await owner("POST /api/audit/b1", activity("aud1", { ...fields, business_id: "b2" }));
    // The same id a second time: the first entry stays, and "Rewritten" must not appear.
    await owner("POST /api/audit/b1", activity("aud1", { summary: "Rewritten" }));
    expect((await owner("GET /api/audit/b1")).logs).toEqual([
      {
        id: "aud1",
        businessId: "b1",
        module: "sales",
        actorName: "Ravi",
        summary: "Sale to Sri Traders",
        diff: { qty: { old: 1, new: 2 } },
        timestamp: "2026-04-01T10:00:00.000Z",
      },
    ]);
    expect(await api.everythingStored()).not.toMatch(/Ravi|Sri Traders|sales/);
  });

  it("takes the word of the owner's account for who wrote an entry, but not a member's", async () => {
    // Both accounts make the same three claims. The owner's come back as they were made, the
    // member's as staff `stf1` each time.
    const said = [{ actor_type: "owner", actor_id: OWNER.uid }, { actor_type: "system" }, { actor_id: "stf1" }];
    for (const [n, actor] of said.entries()) {
      await member("POST /api/audit/b1", activity(`m${n}`, actor));
      await owner("POST /api/audit/b1", activity(`o${n}`, actor));
    }
    const { logs } = await owner("GET /api/audit/b1");
    expect(logs.map((entry: Record<string, string>) => [entry.id, entry.actorType, entry.actorId])).toEqual([
      ["o2", undefined, "stf1"],
      ["o1", "system", undefined],
      ["o0", "owner", OWNER.uid],
      ...["m2", "m1", "m0"].map((id) => [id, "staff", "stf1"]),
    ]);
    // Only `o0` counts, because `m0` claimed the owner's id as well but was stored under `stf1`.
    expect((await owner(`GET /api/audit/b1?actorId=${OWNER.uid}`)).total).toBe(1);
  });

  it("filters and pages, newest first", async () => {
    await owner("POST /api/audit/b1", activity("a", { actor_id: "stf1" }));
    await owner("POST /api/audit/b1", activity("b", { actor_id: "stf1", module: "staff" }));
    await owner("POST /api/audit/b1", activity("c", { created_at: 1_775_037_600 - 86_400 }));
    // Each value holds the expected ids in order, and its length is the expected total. With a
    // limit of 2 that total is 2, although three entries exist. `c` is written last but dated a
    // day earlier, so it comes last.
    const queries = {
      "limit=2": "ba",
      "limit=2&cursor=b": "ac",
      "module=sales": "ac",
      "module=sales&actorId=stf1": "a",
      "startDate=2026-04-01": "ba",
      "endDate=2026-03-31": "c",
    };
    for (const [query, ids] of Object.entries(queries)) {
      const { logs, total } = await owner(`GET /api/audit/b1?${query}`);
      expect([query, logs.map(({ id }: { id: string }) => id).join(""), total]).toEqual([query, ids, ids.length]);
    }
    // The cursor is the id of the last entry on the page; passing it on gives what follows that
    // entry.
    expect((await owner("GET /api/audit/b1?limit=2")).cursor).toBe("a");
  });
});
