/*
 * Puts damaged values where a closed shop keeps its data, then starts the store on them and tries
 * the right PIN. Damage to small texts, to the map beside a record or to one of its copies must
 * still end in an open shop with its bill. A record that cannot be used must be reported as
 * damaged, which is not the same as a wrong PIN. `closedShop` settles and restarts the platform
 * first, so the damage is done while no store is running.
 */
import { expect, it } from "vitest";
import { aSale } from "@/test/builders";
import { settle, startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";

const PIN = "482913";
const RAVI = ["ravi@sri.in", "224466"] as const;

/** A device at rest with one bill, on which Ravi may log in. */
async function closedShop() {
  const platform = createTestPlatform();
  const biz = await startDevice(platform);
  const act = biz.getState();
  await act.setupPin(PIN);
  const id = await act.createBusiness({ name: "Sri Traders" });
  biz.setState({ sales: [aSale({ id: "s1" })], staff: [{ id: "st1", name: "Ravi", status: "active" }] });
  await act.setStaffLogin("st1", ...RAVI, ["sales"]);
  // The PIN changes and changes back, so the record has been through two changes of PIN and the
  // tests can still unlock with `PIN`.
  await act.changeOwnerPin("771204");
  await act.changeOwnerPin(PIN);
  await act.flushSave();
  await settle(platform);
  return { platform: platform.test.restart(), id };
}

/**
 * In turn: no JSON at all, JSON without an object, an object without members, a list with an empty
 * entry, and an object whose list of businesses has such an entry.
 */
const ODD = ["x", "null", "{}", "[null]", `{"businesses":[null],"salt":"AA=="}`];

it("starts and opens whatever stands in place of any small text that the program has noted", async () => {
  const { platform } = await closedShop();
  // Keys that a device at rest may not hold are added by name; `ravelkit.vaultChange`, for one, is
  // removed as soon as a change is finished. The set drops those that are there already.
  const names = ["ravelkit.vaultChange", "ravelkit.removing", "ravelkit.deletedBiz", "ravelkit.vault.v1"];
  const keys = [...new Set([...platform.storage.keys(), ...names, "ravelkit.meta.v1", "ravelkit.foldbak"])];
  for (const key of keys)
    for (const text of ODD) {
      const device = platform.test.restart();
      const before = device.storage.get(key);
      device.storage.set(key, text);
      const biz = await startDevice(device);
      expect(await biz.getState().unlock(PIN), `${key} = ${text}`).toBe(true);
      expect(biz.getState().sales, `${key} = ${text}`).toHaveLength(1);
      biz.getState().lock();
      await settle(device);
      // Put back so that the next round meets one odd text alone. Null means that the key was
      // absent, and then it has to be absent again.
      if (before === null) device.storage.remove(key);
      else device.storage.set(key, before);
    }
});

it.each(["x", "null", "5", "{}"])("lists a business whose record is %j, keeps that, and says so", async (text) => {
  const { platform, id } = await closedShop();
  const key = `ravelkit.vault.${id}`;
  const vault = await platform.databases.open("ravelkit-vault", 1, []);
  // The entry gets a plain string and no map `h`, so there is nothing to read but the text itself.
  await vault.write([{ store: "blobs", put: { k: key, v: text } }]);
  const biz = await startDevice(platform);
  expect(biz.getState()).toMatchObject({ hasVault: true, businesses: [{ id }] });
  // Both values matter: a bare false would tell the owner that the PIN was wrong. The text must
  // also outlast the attempt, as the next check shows.
  expect([await biz.getState().unlock(PIN), biz.getState().isDamaged]).toEqual([false, true]);
  expect(await vault.get("blobs", [key])).toMatchObject({ v: text });
});

// With `owner` gone, the PIN still opens `ownerWrap`, whose keys open the staff copy; with
// `ownerWrap` gone, it still opens the owner's copy. Without the salt, no key can be derived from
// the PIN by this record.
it.each([
  ["owner", null],
  ["ownerWrap", null],
  ["jw", { owner: null, staff: { seq: "x" } }],
  ["salt", null],
])("never takes the right PIN for a wrong one where a member has made the record's %s %j", async (part, value) => {
  const { platform, id } = await closedShop();
  const vault = await platform.databases.open("ravelkit-vault", 1, []);
  const { v } = (await vault.get<{ v: Blob }>("blobs", [`ravelkit.vault.${id}`]))!;
  const record = { ...JSON.parse(await v.text()), [part]: value };
  await vault.write([{ store: "blobs", put: { k: `ravelkit.vault.${id}`, v: JSON.stringify(record) } }]);
  const biz = await startDevice(platform);
  const isCut = part === "salt";
  expect([await biz.getState().unlock(PIN), biz.getState().isDamaged ?? false]).toEqual([!isCut, isCut]);
  expect(biz.getState().sales).toHaveLength(isCut ? 0 : 1);
});

// The last case has the shape of a usable map, but its salt and number pairs are made up, so
// checking the shape alone would not be enough.
it.each([
  "x",
  {},
  { head: {}, owner: null, staff: null },
  { head: { salt: "x", wraps: {} }, owner: [0, 5], staff: [5, 9] },
])("reads a record itself where a member has put %j in place of its map", async (h) => {
  const { platform, id } = await closedShop();
  const vault = await platform.databases.open("ravelkit-vault", 1, []);
  const entry = (await vault.get<object>("blobs", [`ravelkit.vault.${id}`]))!;
  // `v` stays as it was saved; the map `h` alone is replaced.
  await vault.write([{ store: "blobs", put: { ...entry, h } }]);
  const biz = await startDevice(platform);
  expect([await biz.getState().unlock(PIN), biz.getState().sales.length]).toEqual([true, 1]);
});
