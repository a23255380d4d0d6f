/*
 * Runs the whole store on a test platform and checks what survives locks, restarts, failing
 * storage and a second window. Most tests follow one path: `openShop` sets up a PIN and a
 * business, `sell` changes the store directly, and a restart or a second window then shows what
 * had really been stored. The vault database, its journal and the plain key-value storage are also
 * opened by hand, to look at raw entries or to damage them.
 */
import { expect, it } from "vitest";
import type { BizStore } from "@/store/createBiz";
import { aSale } from "@/test/builders";
import { settle, startDevice } from "@/test/startDevice";
import { type TestPlatform, createTestPlatform } from "@/test/testPlatform";
import { sha256hex } from "./cipher/keys";
import { VaultKept } from "./shared/vaultKept";

const PIN = "482913";

/**
 * New sales go in front, so expected lists read newest first: s1 and then s2 give ["s2", "s1"]. It
 * writes to the store directly, and so works even while the vault is locked.
 */
const sell = (biz: BizStore, id: string) => biz.setState((state) => ({ sales: [aSale({ id }), ...state.sales] }));
const salesOf = (biz: BizStore) => biz.getState().sales.map((sale) => sale.id);
const namesOf = (biz: BizStore) => biz.getState().businesses.map(({ name }) => name);

/** A device with the owner's business "Sri Traders" open. */
async function openShop(platform = createTestPlatform()) {
  const biz = await startDevice(platform);
  // `setupPin` already opens a business without a name. The named one made next takes its place,
  // as that one is still untouched, so the shop starts with one business.
  await biz.getState().setupPin(PIN);
  const id = await biz.getState().createBusiness({ name: "Sri Traders" });
  // `act` is the state of this moment. Its methods stay usable, but its data grows old, so the
  // tests read data through `biz.getState()`.
  return { platform, biz, id, act: biz.getState() };
}

/** Switches the device off and on, and opens it. */
async function reopen(platform: TestPlatform, secret = PIN) {
  // The restarted platform keeps what was stored, and a test can go on looking at the storage
  // through the platform it had before.
  const biz = await startDevice(platform.test.restart());
  expect(await biz.getState().unlock(secret)).toBe(true);
  return biz;
}

it("opens with the right PIN only, and brings back what was not saved yet", async () => {
  const { platform, biz, id, act } = await openShop();
  sell(biz, "s1");
  expect(await act.flushSave()).toBe(true);
  // No `flushSave` follows this sale, unlike s1, and still it has to be there after the restart.
  sell(biz, "s2");
  await settle(platform);

  const later = await startDevice(platform.test.restart());
  // Before the PIN is entered, the id and the name of the business are known, but its sales are
  // not.
  expect(later.getState()).toMatchObject({ hasVault: true, locked: true, activeBizId: id, sales: [] });
  expect(namesOf(later)).toEqual(["Sri Traders"]);
  expect(await later.getState().unlock("482914")).toBe(false);
  expect(later.getState()).toMatchObject({ locked: true, sales: [] });
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect(salesOf(later)).toEqual(["s2", "s1"]);
});

it("stores nothing that can be read", async () => {
  const { platform, biz, act } = await openShop();
  sell(biz, "s-readable");
  act.setBusiness({ smtpPass: "mailbox-word" });
  await act.flushSave();
  await settle(platform);
  const found = [...platform.storage.keys()].map((key) => platform.storage.get(key));
  // A Blob becomes an empty object in JSON, so its text is collected separately; otherwise the
  // main content would escape the search.
  for (const [name, store] of [
    ["ravelkit-vault", "blobs"],
    ["ravelkit-journal", "ops"],
  ])
    for (const entry of await (await platform.databases.open(name, 2, [])).getAll<Record<string, unknown>>(store))
      found.push(JSON.stringify(entry), entry.v instanceof Blob ? await entry.v.text() : "");
  // Guards the next check, which would also pass if nothing had been collected.
  expect(found.join("").length).toBeGreaterThan(2000);
  expect(found.join("")).not.toMatch(/s-readable|mailbox-word|482913/);
});

it("forgets the keys at the lock, and remembers in the log that it was locked", async () => {
  const { biz, act } = await openShop();
  act.lock();
  expect(biz.getState()).toMatchObject({ locked: true, session: null });
  // The store takes the sale, but no key is left to save it with. The unlock below loads the
  // stored state, and the sale is gone.
  sell(biz, "after the lock");
  expect(await act.flushSave()).toBe(false);
  expect(await act.changeOwnerPin("771204")).toBe(false);
  expect(await act.unlock(PIN)).toBe(true);
  expect(salesOf(biz)).toEqual([]);
  // The log is newest first, so the unlock stands before the lock that preceded it.
  expect(
    biz
      .getState()
      .auditLogs.map(({ action }) => action)
      .slice(0, 2),
  ).toEqual(["security.unlock", "security.lock"]);
});

it("lets one window at a time have the vault: the first saves, locks and says so", async () => {
  const { platform, biz: first } = await openShop();
  const second = await startDevice(platform.test.secondWindow());
  // Sold after the second window has started and not flushed here. The second window can show it
  // only if the first one saves before it gives up the vault.
  sell(first, "s1");
  expect(await second.getState().unlock(PIN)).toBe(true);
  expect(first.getState()).toMatchObject({ locked: true, openElsewhere: true });
  expect(salesOf(second)).toEqual(["s1"]);

  sell(second, "s2");
  await second.getState().flushSave();
  expect(await first.getState().unlock(PIN)).toBe(true);
  expect(first.getState().openElsewhere).toBe(false);
  expect(salesOf(first)).toEqual(["s2", "s1"]);
});

it("takes the vault from a half-typed bill only after a yes; a no is no wrong PIN", async () => {
  const { platform, biz: first } = await openShop();
  const other = platform.test.secondWindow();
  const second = await startDevice(other);
  const stopAsking = platform.page.askBeforeLeaving();
  // One answer for each of the next two unlocks: the first is refused, the second is granted.
  other.test.answers.push(false, true);
  // A refusal throws, because a result of `false` would read as a wrong PIN.
  await expect(second.getState().unlock(PIN)).rejects.toThrow(VaultKept);
  expect([first.getState().locked, second.getState().locked]).toEqual([false, true]);
  expect(await second.getState().unlock(PIN)).toBe(true);
  expect(first.getState().locked).toBe(true);

  // With nothing half-typed any more, the vault changes hands without a question, so the count
  // below stays at two.
  stopAsking();
  expect(await first.getState().unlock(PIN)).toBe(true);
  // The questions appear in the window that wants the vault, not in the one where the bill is
  // being typed.
  expect(other.test.seen.questions).toHaveLength(2);
  expect(platform.test.seen.questions).toEqual([]);
});

it("writes nothing more once the vault was taken away", async () => {
  const { platform, biz, act } = await openShop();
  const other = platform.test.secondWindow();
  // Takes the lock itself, without a second app behind it, so a write counted later can only come
  // from the first window.
  await other.page.holdLock("ravelkit.vault", { steal: true, onLost: () => undefined });
  expect(biz.getState()).toMatchObject({ locked: true, openElsewhere: true });
  // Read after the lock is lost, so that whatever was written up to then does not count.
  const { writes } = platform.test;
  expect(await act.flushSave()).toBe(false);
  await settle(platform);
  expect(platform.test.writes).toBe(writes);
});

it("saves beside a database that fails, and never lets an old copy win", async () => {
  const { platform, biz, act, id } = await openShop();
  const copy = `ravelkit.vault.${id}`;
  sell(biz, "s1");
  await settle(platform);
  platform.test.failNextWrite();
  // The save reports failure although the bill is not lost: a copy went into the key-value storage
  // instead.
  expect(await act.flushSave()).toBe(false);
  expect(platform.storage.get(copy)).not.toBeNull();
  // This copy knows s1 only. It is put back further down, when the database already holds s2 as
  // well.
  const old = platform.storage.get(copy)!;

  let later = await reopen(platform);
  expect(salesOf(later)).toEqual(["s1"]);
  // Once the copy has been taken up it has to go, or it would compete with later saves.
  expect(platform.storage.get(copy)).toBeNull();
  sell(later, "s2");
  await later.getState().flushSave();
  platform.storage.set(copy, old);
  // Both a copy and a database record exist now. The newer record has to win, or s2 would vanish.
  later = await reopen(platform);
  expect(salesOf(later)).toEqual(["s2", "s1"]);
});

it("looks again at each unlock when the database could not be read at the start", async () => {
  const { platform, biz, act } = await openShop();
  sell(biz, "s1");
  await act.flushSave();
  await settle(platform);
  const next = platform.test.restart();
  next.test.databasesRefused = true;
  const later = await startDevice(next);
  expect(later.getState()).toMatchObject({ hasVault: true });
  // The PIN is right, but there is nothing to open yet. The next unlock succeeds on the same
  // running app, without a restart.
  expect(await later.getState().unlock(PIN)).toBe(false);
  next.test.databasesRefused = false;
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect(salesOf(later)).toEqual(["s1"]);
});

it("says that nothing is saved only while that is so", async () => {
  const { platform, biz, act } = await openShop();
  biz.setState({ sales: [aSale({ note: "x".repeat(4_100_000) })] });
  expect(await act.flushSave()).toBe(true);
  expect(biz.getState().storageFull).toBe(false);
  // Kept for comparison: a failed save must not move the time of the last good one.
  const { lastSaved } = biz.getState();
  await settle(platform);

  platform.test.storage = "full";
  // Now the database and the storage for the copy both fail. With only one of them failing, the
  // bill would still be kept somewhere, and `storageFull` would be untrue.
  platform.test.failNextWrite();
  expect(await act.flushSave()).toBe(false);
  expect(biz.getState()).toMatchObject({ storageFull: true, lastSaved });
  platform.test.storage = "ok";
  expect(await act.flushSave()).toBe(true);
  expect(biz.getState().storageFull).toBe(false);
});

it("goes on with new keys when those of a business are damaged", async () => {
  const { platform, biz, act, id } = await openShop();
  sell(biz, "s1");
  await act.flushSave();
  // Not flushed, so this sale depends on the journal, whose entries cannot be read once the keys
  // are damaged. That is why only s1 comes back below.
  sell(biz, "s2");
  await settle(platform);
  const vault = await platform.databases.open("ravelkit-vault", 1, []);
  const { k, v } = (await vault.get<{ k: string; v: Blob }>("blobs", [`ravelkit.vault.${id}`]))!;
  const record = JSON.parse(await v.text()) as { ownerWrap: object };
  // Only the wrapped key is spoilt; the rest of the record stays as it was.
  const damaged = { ...record, ownerWrap: { ...record.ownerWrap, data: "AAAA" } };
  await vault.write([{ store: "blobs", put: { k, v: JSON.stringify(damaged) } }]);
  const journal = await platform.databases.open("ravelkit-journal", 2, []);
  // Noted before the restart, to check at the end that these entries were cleared away and not
  // left beside the new ones.
  const unreadable = await journal.keys("ops");

  let later = await reopen(platform);
  expect(salesOf(later)).toEqual(["s1"]);
  expect(await later.getState().flushSave()).toBe(true);
  // Sold under the new keys and not flushed, so the journal has to work again too: the next start
  // must bring back s3.
  sell(later, "s3");
  await settle(platform);
  later = await reopen(platform);
  expect(salesOf(later)).toEqual(["s3", "s1"]);
  const left = (await journal.keys("ops")).map(String);
  // A journal key is an array that begins with the business id, so entries of other businesses are
  // not counted here.
  expect(unreadable.filter((key) => (key as string[])[0] === id && left.includes(String(key)))).toEqual([]);
});

it("takes over the single business of the first releases", async () => {
  const { platform, biz, act, id } = await openShop();
  sell(biz, "s1");
  await act.flushSave();
  await settle(platform);
  const [{ v }] = (
    await (await platform.databases.open("ravelkit-vault", 1, [])).getAll<{ v: Blob; k: string }>("blobs")
  ).filter(({ k }) => k.endsWith(id));
  // The salt and the owner's part of a present record are enough to build the two entries of the
  // old form.
  const { salt, owner } = JSON.parse(await v.text()) as { salt: string; owner: object };

  const old = createTestPlatform();
  old.storage.set("ravelkit.meta.v1", JSON.stringify({ salt }));
  old.storage.set("ravelkit.vault.v1", JSON.stringify(owner));
  // Without room for a copy it waits, and no new business takes its place.
  Object.assign(old.test, { storage: "full", databasesRefused: true });
  const crowded = await startDevice(old);
  expect(crowded.getState().hasVault).toBe(true);
  // An empty id means that no business was made. Otherwise the new PIN would take the place of the
  // bills still waiting in the old entries.
  expect(await crowded.getState().setupPin("771204")).toBe("");
  Object.assign(old.test, { storage: "ok", databasesRefused: false });

  const later = await startDevice(old.test.restart());
  // The id is derived from the salt, "biz_" and 16 hex digits of its hash, so the same old vault
  // gives the same id each time.
  const ownId = `biz_${(await sha256hex(salt)).slice(0, 16)}`;
  expect(later.getState()).toMatchObject({ hasVault: true, businesses: [{ id: ownId, name: "My Business" }] });
  expect(old.storage.keys().filter((key) => key.endsWith(".v1"))).toEqual([]);
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect(salesOf(later)).toEqual(["s1"]);
});

it("drops only the untouched business of a new device, never one without a name that has bills", async () => {
  const biz = await startDevice(createTestPlatform());
  const act = biz.getState();
  await act.setupPin(PIN);
  // One bill is enough to make the unnamed business count as used, so it stays on the list as "My
  // Business".
  sell(biz, "s1");
  await act.createBusiness({ name: "Sri Traders" });
  expect(namesOf(biz)).toEqual(["Sri Traders", "My Business"]);
  await act.createBusiness({ name: "Sri Exports" });
  expect(namesOf(biz)).toEqual(["Sri Exports", "Sri Traders", "My Business"]);
});

it("keeps that untouched business off the list when its first save is still under way", async () => {
  const biz = await startDevice(createTestPlatform());
  // Resolves at the first state that is no longer locked, which comes while `setupPin` is still
  // running.
  const opened = new Promise<void>((resolve) => biz.subscribe(({ locked }) => locked || resolve()));
  const setUp = biz.getState().setupPin(PIN);
  await opened;
  // Lets waiting steps run once, so that the new business is created in the middle of the first
  // save and not before it.
  await new Promise((resolve) => setTimeout(resolve));
  await Promise.all([setUp, biz.getState().createBusiness({ name: "Sri Traders" })]);
  expect(namesOf(biz)).toEqual(["Sri Traders"]);
});

it("deletes the open business for good, opens the next, and begins anew after the last", async () => {
  const { platform, biz, act, id } = await openShop();
  sell(biz, "s1");
  const other = await act.createBusiness({ name: "Sri Exports" });
  act.deleteBusiness(other);
  // `deleteBusiness` gives nothing to wait for, so the test polls until the remaining business is
  // open.
  await expect.poll(() => biz.getState().activeBizId).toBe(id);
  expect(salesOf(biz)).toEqual(["s1"]);

  let later = await reopen(platform);
  expect(namesOf(later)).toEqual(["Sri Traders"]);
  sell(later, "s2");
  later.getState().deleteBusiness(id);
  // With the last business gone the app stays unlocked and still reports a vault. Only the next
  // start finds none.
  expect(later.getState()).toMatchObject({
    activeBizId: null,
    sales: [],
    hasVault: true,
    pickBiz: false,
    locked: false,
  });
  await settle(platform);

  later = await startDevice(platform.test.restart());
  expect(later.getState()).toMatchObject({ hasVault: false, businesses: [] });
  const journal = await platform.databases.open("ravelkit-journal", 2, []);
  expect((await journal.keys("ops")).filter((key) => (key as string[])[0] === id)).toEqual([]);
});

it("switches between the owner's businesses and keeps their bills apart", async () => {
  const { biz, act, id } = await openShop();
  sell(biz, "s1");
  const other = await act.createBusiness({ name: "Sri Exports" });
  sell(biz, "e1");
  // The note belongs to the business that is open, so a switch has to clear it.
  biz.setState({ syncNote: { text: "Synced. Count again: Rice.", dupes: [] } });
  expect(await act.switchBusiness(id)).toBe(true);
  expect([salesOf(biz), biz.getState().syncNote]).toEqual([["s1"], null]);
  expect(await act.switchBusiness(other)).toBe(true);
  expect(salesOf(biz)).toEqual(["e1"]);
  // An unknown id is turned down, and the business that is open stays open.
  expect(await act.switchBusiness("biz_none")).toBe(false);
  expect(biz.getState().activeBizId).toBe(other);
});

it("begins anew after a reset, without a trace of the businesses", async () => {
  const { platform, biz, act } = await openShop();
  sell(biz, "s1");
  // Deliberately not awaited: a save still under way must not bring anything back after the reset.
  void act.flushSave();
  act.factoryReset();
  expect(biz.getState()).toMatchObject({ hasVault: false, locked: true, businesses: [], sales: [] });
  await settle(platform);
  expect(await (await platform.databases.open("ravelkit-vault", 1, [])).keys("blobs")).toEqual([]);
  expect(await (await platform.databases.open("ravelkit-journal", 2, [])).keys("ops")).toEqual([]);
  expect(await act.setupPin("771204", { name: "Sri Exports" })).not.toBe("");
  expect(namesOf(await reopen(platform, "771204"))).toEqual(["Sri Exports"]);
});
