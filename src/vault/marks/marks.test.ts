/*
 * Drives the keeping of marks through power cuts, lagging browser storage and lost copies. A test
 * brings a fake device into some state, stops it at a chosen moment and starts another on what is
 * left; the expectations then read names, sales and keys from the new start. `lagBehind` rolls the
 * browser's storage back while the databases keep what they took, so whatever is found afterwards
 * must come from the database side. Some tests use `createMarks` alone with a single key, and the
 * last ones repeat one deed with the cut moved on write by write.
 */
import { expect, it } from "vitest";
import type { BizStore } from "@/store/createBiz";
import { deviceSeries, setDeviceSeries } from "@/store/sales/numbering";
import { aSale } from "@/test/builders";
import { settle, startDevice } from "@/test/startDevice";
import { type TestPlatform, createTestPlatform } from "@/test/testPlatform";
import { setUsesPass, usesPass } from "../shared/ownerSecret";
import { createMarks } from "./marks";

const PIN = "482913";
const META = "ravelkit.meta.v2";
const SERIES = "ravelkit.series.biz_1";
const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti" };

const sell = (biz: BizStore, id: string) => biz.setState((state) => ({ sales: [aSale({ id }), ...state.sales] }));
const salesOf = (biz: BizStore) => biz.getState().sales.map((sale) => sale.id);
const namesOf = (biz: BizStore) => biz.getState().businesses.map(({ name }) => name);
const vaultOf = (platform: TestPlatform) => platform.databases.open("ravelkit-vault", 1, []);
const recordsOn = async (platform: TestPlatform) => (await (await vaultOf(platform)).keys("blobs")).length;

async function openShop() {
  const platform = createTestPlatform();
  const biz = await startDevice(platform);
  const act = biz.getState();
  await act.setupPin(PIN);
  const id = await act.createBusiness({ name: "Sri Traders" });
  sell(biz, "s1");
  await settle(platform);
  return { platform, biz, act, id };
}

/** From now on the browser writes nothing of its storage to the disk. The result kills it, and starts it again. */
function lagBehind(platform: TestPlatform, written = platform.storage.keys()) {
  // Copied when `lagBehind` is called, not when the kill comes, so the place of the call in a test
  // decides how old the storage will be. With `[]` for `written` the next start finds it empty.
  const texts = written.map((key) => [key, platform.storage.get(key)!] as const);
  return async () => {
    await settle(platform);
    const next = platform.test.restart();
    for (const key of next.storage.keys()) next.storage.remove(key);
    for (const [key, text] of texts) next.storage.set(key, text);
    return next;
  };
}

/**
 * Clears only the database's copy, under the names that `createMarks` uses. The browser's storage
 * keeps its marks unless the test drops them too.
 */
async function forgetMarks(platform: TestPlatform) {
  await (await platform.databases.open("ravelkit-marks", 1, [])).write([{ store: "marks", clear: true }]);
}

it("finds business, logins, recovery and series after a kill before the browser wrote its storage", async () => {
  const { platform, biz, act, id } = await openShop();
  biz.setState({ staff: [{ id: "st1", name: "Ravi", status: "active" }] });
  await act.setStaffLogin("st1", "ravi@sri.in", "224466", ["sales"]);
  await act.setRecoveryConfig(PIN, { method: "question", securityQuestion });
  // These two go through the store's own platform. A text put straight into `platform.storage`
  // would not reach the database, and the kill below empties the storage.
  setDeviceSeries(biz.platform.storage, id, "B");
  setUsesPass(biz.platform.storage, true);

  const later = await startDevice(await lagBehind(platform, [])());
  const { storage } = later.platform;
  expect([namesOf(later), deviceSeries(storage, id), usesPass(storage)]).toEqual([["Sri Traders"], "B", true]);
  expect(later.getState().getRecoveryPublicMeta()).toMatchObject({ question: "First pet's name" });
  expect(await later.getState().staffAuth("ravi@sri.in", "224466")).toHaveLength(1);
  // The answer was set as "Moti"; case must not matter. No unlock comes before this, so the reset
  // itself has to open the books with the sale.
  expect(await later.getState().resetOwnerPinWithRecoveryAnswer(id, "moti", "771204")).toEqual({ ok: true });
  expect(salesOf(later)).toEqual(["s1"]);
});

it("brings back nothing that was removed just before a kill", async () => {
  const { platform, act, id } = await openShop();
  const other = await act.createBusiness({ name: "Sri Exports" });
  await act.setRecoveryConfig(PIN, { method: "question", securityQuestion });
  // From here only the database learns of changes. A removal is kept there as a mark whose text is
  // null; without it, the old key in the storage would look like a mark that the database has yet
  // to receive.
  const kill = lagBehind(platform);
  // Changed on another device; the next unlock takes the answer's key away here.
  act.setBusiness({ recoveryMethod: "otp", recoveryEmail: "owner@sri.in" });
  act.lock();
  await act.unlock(PIN);
  await settle(platform);
  act.deleteBusiness(id);

  const later = await startDevice(await kill());
  expect(namesOf(later)).toEqual(["Sri Exports"]);
  expect(later.platform.storage.get("ravelkit.deletedBiz")).toContain(id);
  expect(await later.getState().resetOwnerPinWithRecoveryAnswer(other, "moti", "771204")).toMatchObject({ ok: false });
});

it.each([
  { change: "C", databaseTakesIt: false, storageKeepsIt: true },
  { change: null, databaseTakesIt: false, storageKeepsIt: true },
  { change: "C", databaseTakesIt: true, storageKeepsIt: false },
  { change: null, databaseTakesIt: true, storageKeepsIt: false },
])("lets the newer copy hold: %o", async ({ change, databaseTakesIt, storageKeepsIt }) => {
  const platform = createTestPlatform();
  const marks = createMarks(platform);
  marks.storage.set(SERIES, "B");
  // Taken before `stored()` has run, so the copy holds "B" together with its note under
  // `ravelkit.unstored.`. In the rows where the storage loses the change, that older note must not
  // win against the later mark in the database.
  const kill = lagBehind(platform);
  expect(await marks.stored()).toBe(true);
  if (change) marks.storage.set(SERIES, change);
  else marks.storage.remove(SERIES);
  // The change has only queued its write, which cannot begin before this synchronous stretch ends.
  // Thus the database still has "B", while the storage has the change and a note with a higher
  // `at`.
  if (!databaseTakesIt) platform.test.stopAfterWrites(0);

  let next = storageKeepsIt ? platform.test.restart() : await kill();
  // The first start has to settle the winner into the database as well. The second begins with an
  // empty storage and can know the result from there alone, also when the result is a removal.
  for (let start = 0; start < 2; start++) {
    await createMarks(next).load(true);
    expect(next.storage.get(SERIES)).toBe(change);
    next = await lagBehind(next, [])();
  }
});

it("keeps what another window changes while this one starts", async () => {
  const platform = createTestPlatform();
  const first = createMarks(platform);
  first.storage.set(SERIES, "B");
  await first.stored();
  const loading = createMarks(platform.test.secondWindow()).load(false);
  // One microtask lets `load` read "B" from the storage and go on to wait for the database. "C"
  // then falls between its two looks at the storage, and the differing text makes it pass over the
  // key.
  await Promise.resolve();
  first.storage.set(SERIES, "C");
  await Promise.all([loading, first.stored()]);
  expect(platform.storage.get(SERIES)).toBe("C");
});

it("mends a damaged list from the database", async () => {
  const { platform } = await openShop();
  // Written past `createMarks`, so no note of a newer change goes with it. A text that differs
  // from the database's and has no such note loses.
  platform.storage.set(META, platform.storage.get(META)!.replace("{", "z"));
  expect(namesOf(await startDevice(platform.test.restart()))).toEqual(["Sri Traders"]);
});

it("lists stored businesses again when both copies of the list are lost, and names them at the unlock", async () => {
  const { platform, biz, act } = await openShop();
  await act.createBusiness({ name: "Sri Exports" });
  sell(biz, "e1");
  await act.flushSave();
  await forgetMarks(platform);

  const later = await startDevice(await lagBehind(platform, [])());
  // The vault's records tell how many businesses there are, but not their names before a PIN opens
  // them.
  expect(namesOf(later)).toEqual(["My Business", "My Business"]);
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect([namesOf(later), salesOf(later)]).toEqual([["Sri Exports", "Sri Traders"], ["e1"]]);
});

it("takes over a device without marks, on which the empty first business and a deleted one still lie", async () => {
  const platform = createTestPlatform();
  const act = (await startDevice(platform)).getState();
  await act.setupPin(PIN);
  const vault = await vaultOf(platform);
  const left = await vault.getAll("blobs");
  const deleted = await act.createBusiness({ name: "Sri Exports" });
  left.push(...(await vault.getAll("blobs")));
  await act.createBusiness({ name: "Sri Traders" });
  act.deleteBusiness(deleted);
  await settle(platform);
  // Puts the records back behind the store's back: one from before "Sri Exports" was made and one
  // from after it. With "Sri Traders" that makes three, of which the unlock has to clear two.
  await vault.write(left.map((put) => ({ store: "blobs", put })));
  await forgetMarks(platform);
  expect(await recordsOn(platform)).toBe(3);

  const later = await startDevice(platform.test.restart());
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect([namesOf(later), later.getState().pickBiz, await recordsOn(platform)]).toEqual([["Sri Traders"], false, 1]);
});

/** What the device holds after a power cut at each write of a deed, with and without what the storage was given. */
async function afterEachCut(prepare: (biz: BizStore) => Promise<() => unknown>): Promise<string[]> {
  // A set keeps the order of first sight. Since the cut at 0 comes first, the state before the
  // deed heads the result.
  const seen = new Set<string>();
  for (let cut = 0, isThrough = false; !isThrough; cut++)
    for (const isLagging of [false, true]) {
      const platform = createTestPlatform();
      const biz = await startDevice(platform);
      await biz.getState().setupPin(PIN);
      const deed = await prepare(biz);
      await settle(platform);
      const kill = lagBehind(platform);
      const before = platform.test.writes;
      platform.test.stopAfterWrites(cut);
      await deed();
      await settle(platform);
      // The loop ends at the first cut that the deed does not reach. A deed of three writes is cut
      // at 0, 1, 2 and 3, and runs through at 4, because 3 < 4.
      isThrough = platform.test.writes - before < cut;
      const later = await startDevice(isLagging ? await kill() : platform.test.restart());
      // After a finished reset there is no vault and the unlock must fail; in the other outcomes
      // it must succeed.
      expect(await later.getState().unlock(PIN)).toBe(later.getState().hasVault);
      // The number of records stands beside the names to show leftovers: "Sri Exports: 2" would be
      // a business gone from the list whose record still lies in the vault.
      seen.add(`${namesOf(later).join(", ")}: ${await recordsOn(platform)}`);
    }
  return [...seen];
}

/**
 * The elements are awaited in order, so the first id is that of "Sri Traders", although lists of
 * names show the newest first.
 */
const twoBusinesses = async ({ getState }: BizStore) => [
  await getState().createBusiness({ name: "Sri Traders" }),
  await getState().createBusiness({ name: "Sri Exports" }),
];

it.concurrent("has the empty business or the new one after a power cut at the end of the wizard", async () => {
  const seen = await afterEachCut(async (biz) => () => biz.getState().createBusiness({ name: "Sri Traders" }));
  expect(seen).toEqual(["My Business: 1", "Sri Traders: 1"]);
});

it.concurrent("deletes a business whole or not at all", async () => {
  const seen = await afterEachCut(async (biz) => {
    const [id] = await twoBusinesses(biz);
    return () => biz.getState().deleteBusiness(id);
  });
  expect(seen).toEqual(["Sri Exports, Sri Traders: 2", "Sri Exports: 1"]);
});

it.concurrent("resets a device whole or not at all", async () => {
  const seen = await afterEachCut(async (biz) => {
    await twoBusinesses(biz);
    return () => biz.getState().factoryReset();
  });
  expect(seen).toEqual(["Sri Exports, Sri Traders: 2", ": 0"]);
});
