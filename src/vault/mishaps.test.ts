/*
 * Lets two mishaps meet in one shop and checks that no bill, PIN or login is lost or wrongly
 * revived. `openShop` brings a device to a saved state with an owner and a staff member; a test
 * then makes the database fail, fills the disk, opens a second window or locks in the middle of
 * something. Many tests check twice: in the window that lived through it, and in a device
 * restarted on what was really stored. `settle` gives work in the background its turn, while
 * `flushSave` asks for a save and tells whether the database took it.
 */
import { expect, it } from "vitest";
import type { BizStore } from "@/store/createBiz";
import { aProduct, aSale } from "@/test/builders";
import { settle, startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { withDisk } from "@/test/withDisk";
import { createCipher } from "./cipher/cipher";
import { joinKeys, randomKeyB64, splitKeys } from "./cipher/keys";

/** Two things that go wrong together: failing disks, full disks, windows that meet, locks in the middle of something. */
const PIN = "482913";
const NEW = "771204";
const RAVI = { email: "ravi@sri.in", pin: "224466" };

const sell = (biz: BizStore, id: string) => biz.setState((state) => ({ sales: [aSale({ id }), ...state.sales] }));
const salesOf = (biz: BizStore) => biz.getState().sales.map((sale) => sale.id);

/** A device with the owner's business "Sri Traders" open, where Ravi may sell. */
async function openShop(platform = createTestPlatform()) {
  const biz = await startDevice(platform);
  // Kept for its methods, which work on the present state. Its data stays that of this moment, so
  // the tests read data through a fresh `biz.getState()`.
  const act = biz.getState();
  await act.setupPin(PIN);
  const id = await act.createBusiness({ name: "Sri Traders" });
  biz.setState({ staff: [{ id: "st1", name: "Ravi", status: "active" }] });
  await act.setStaffLogin("st1", RAVI.email, RAVI.pin, ["sales"]);
  await act.flushSave();
  await settle(platform);
  return { platform, biz, id, act };
}

/**
 * Both steps are checked here, so that a test cannot go on as the owner, or locked out, and pass
 * for the wrong reason. The tests call it on a window that is locked or has just started.
 */
async function enterAsRavi(biz: BizStore, id: string) {
  expect(await biz.getState().staffAuth(RAVI.email, RAVI.pin)).toHaveLength(1);
  expect(await biz.getState().enterAsStaff(id, "st1")).toBe(true);
}

it("never leaves a window open without the vault when another one asks while it opens", async () => {
  const { platform, act } = await openShop();
  act.lock();
  const first = await startDevice(platform.test.restart().test.secondWindow());
  const second = await startDevice(platform.test.secondWindow());
  // Not awaited, so that the second window asks while this one is still opening. Its result is
  // left open on purpose: what counts is the state in which both windows end.
  const opening = first.getState().unlock(PIN);
  expect(await second.getState().unlock(PIN)).toBe(true);
  await opening;
  expect([first, second].map((biz) => biz.getState().locked)).toEqual([true, false]);
  // Being unlocked is not proof enough. Only a window that really holds the vault can also save.
  sell(second, "s1");
  expect(await second.getState().flushSave()).toBe(true);
});

it("hands the vault on when two windows ask for it at the same time", async () => {
  const { platform, biz: first } = await openShop();
  // Not flushed by the test: the bill has to travel with the vault, from this window to whichever
  // one has it last.
  sell(first, "s1");
  const others = [await startDevice(platform.test.secondWindow()), await startDevice(platform.test.secondWindow())];
  // A window that nobody asks keeps the vault for longer than a test may take.
  expect(await Promise.all(others.map((biz) => biz.getState().unlock(PIN)))).toEqual([true, true]);
  // The one that has it shows the books; what the others had is gone with their last save.
  await expect.poll(() => [first, ...others].filter((biz) => salesOf(biz).length > 0)).toHaveLength(1);
  expect([first, ...others].filter((biz) => !biz.getState().locked).map(salesOf)).toEqual([["s1"]]);
});

it("opens the business that the lock screen names, also after another window went on to one with another PIN", async () => {
  const { platform, biz, act, id } = await openShop();
  const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti" };
  const second = await startDevice(platform.test.secondWindow());
  await second.getState().unlock(PIN);
  const other = await second.getState().createBusiness({ name: "Sri Exports" });
  await second.getState().setRecoveryConfig(PIN, { method: "question", securityQuestion });
  second.getState().lock();
  // Gives the new PIN to "Sri Exports" only. The first window still names "Sri Traders" on its
  // lock screen, and that one keeps the old PIN.
  expect(await second.getState().resetOwnerPinWithRecoveryAnswer(other, "Moti", NEW)).toEqual({ ok: true });

  expect(biz.getState()).toMatchObject({ locked: true, activeBizId: id });
  // The PIN that must fail goes first. After a successful unlock, a refusal would no longer say
  // anything about the lock screen.
  expect([await act.unlock(NEW), await act.unlock(PIN)]).toEqual([false, true]);
  expect(biz.getState().business.name).toBe("Sri Traders");
});

it("sends nothing from a window that was open before another one stopped the cloud sync", async () => {
  const { platform, biz, act } = await openShop();
  const second = await startDevice(platform.test.secondWindow());
  await second.getState().unlock(PIN);
  await second.getState().stopCloudSync();
  // The elements are evaluated in order: the window still has its old value, then the unlock reads
  // what the other window stored, and only then does the value change.
  expect([biz.getState().cloudOff, await act.unlock(PIN), biz.getState().cloudOff]).toEqual([false, true, true]);
});

it("follows on its lock screen what another window does with the businesses", async () => {
  const { platform, biz, act, id } = await openShop();
  // Gives each business a question of its own, so that the lock screen's question shows whose
  // recovery it has read.
  const ask = (question: string) =>
    ({ method: "question", securityQuestion: { id: "q", question, answer: "Moti" } }) as const;
  await act.setRecoveryConfig(PIN, ask("First pet's name"));
  const second = await startDevice(platform.test.secondWindow());
  await second.getState().unlock(PIN);
  const other = await second.getState().createBusiness({ name: "Sri Exports" });
  await second.getState().setRecoveryConfig(PIN, ask("Best friend's name"));
  // The list grows by the other window's business, newest first, but the choice on this lock
  // screen stays where it was. It moves only when the chosen business itself is deleted, as below.
  expect(biz.getState()).toMatchObject({ activeBizId: id, businesses: [{ id: other }, { id }] });
  expect(act.getRecoveryPublicMeta()).toMatchObject({ question: "First pet's name" });

  second.getState().deleteBusiness(id);
  await settle(platform);
  expect(biz.getState()).toMatchObject({ activeBizId: other, businesses: [{ id: other }] });
  second.getState().factoryReset();
  await settle(platform);
  expect(biz.getState()).toMatchObject({ hasVault: false, businesses: [] });
});

it("does not take a device whose disk is too full to be read for a new one", async () => {
  const { platform, biz } = await openShop();
  sell(biz, "s1");
  await settle(platform);
  const next = platform.test.restart();
  const { open } = next.databases;
  next.databases.open = async () => {
    throw new DOMException("The disk is full.", "QuotaExceededError");
  };
  // With the storage empty and the databases closed, nothing is left that speaks of a business.
  // The start has to fail here; taken for a new device, this one would greet its owner with a
  // first run.
  for (const key of next.storage.keys()) next.storage.remove(key);
  await expect(startDevice(next)).rejects.toThrow("too full to find the businesses");

  next.databases.open = open;
  // Starts on the same platform as the failed attempt, which therefore must not have cleared or
  // replaced anything.
  const again = await startDevice(next);
  expect(await again.getState().unlock(PIN)).toBe(true);
  expect(salesOf(again)).toEqual(["s1"]);
});

it("brings back unsaved bills also when the journal opens only at the second try", async () => {
  const { platform, biz } = await openShop();
  // There is no `flushSave` after this, so the bill has to come back from the journal.
  sell(biz, "s1");
  await settle(platform);
  const next = platform.test.restart();
  const { open } = next.databases;
  let hasFailed = false;
  next.databases.open = async (name, ...shape) => {
    // Only the first opening of the journal fails. The other databases open as usual, so the start
    // has no other sign of trouble.
    if (name !== "ravelkit-journal" || hasFailed) return open(name, ...shape);
    hasFailed = true;
    throw new Error("Internal error opening the database.");
  };
  const later = await startDevice(next);
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect(salesOf(later)).toEqual(["s1"]);
});

it("opens every business while the disk is full", async () => {
  const { platform, biz, act, id } = await openShop();
  sell(biz, "s1");
  await act.createBusiness({ name: "Sri Exports" });
  sell(biz, "e1");
  await settle(platform);
  // The failed save leaves a copy of the open business in the storage, beside the older record in
  // the database. The next start thus has a copy to move while the disk has no room for it.
  platform.test.failNextWrite();
  expect(await act.flushSave()).toBe(false);

  const disk = withDisk(platform.test.restart());
  disk.fill("ok");
  const later = await startDevice(disk.platform);
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect(salesOf(later)).toEqual(["e1"]);
  // Leaving "Sri Exports" means leaving a business that the database cannot take now. That must
  // not keep the owner from the other one.
  expect(await later.getState().switchBusiness(id)).toBe(true);
  expect(salesOf(later)).toEqual(["s1"]);
});

it.each([1, 2, 3, 4])(
  "leaves no business behind with the old PIN after a full disk and a power cut (write %i)",
  async (cut) => {
    const disk = withDisk(createTestPlatform());
    const { platform, act, id } = await openShop(disk.platform);
    const other = await act.createBusiness({ name: "Sri Exports" });
    await settle(platform);
    disk.fill("ok");
    // This refused save leaves a copy in the storage that was made under the old PIN. It must not
    // outlast the change below and open "Sri Exports" with that PIN again.
    expect(await act.flushSave()).toBe(false);
    disk.free();
    platform.test.stopAfterWrites(cut);
    // The result is not checked, since the power cut may fall before or after the point at which
    // the change holds.
    await act.changeOwnerPin(NEW);

    const later = (await startDevice(platform.test.restart())).getState();
    const opened = [];
    for (const business of [id, other]) {
      // `unlock` tries the business that the lock screen names, so each one has to be chosen
      // first, and locked again before the next.
      later.selectLockBusiness(business);
      opened.push(await later.unlock(NEW));
      later.lock();
    }
    // Whether the new PIN holds depends on the cut, so the two are compared with each other: both
    // open with it or neither does.
    expect(opened[0]).toBe(opened[1]);
  },
);

it("calls no save done that only the storage took, until the database takes one again", async () => {
  const disk = withDisk(createTestPlatform());
  const { platform, biz, act } = await openShop(disk.platform);
  const { lastSaved } = biz.getState();
  // With "ok" the storage goes on taking texts and only the database refuses; without it, further
  // down, the storage has no room either.
  disk.fill("ok");
  sell(biz, "s1");
  expect(await act.flushSave()).toBe(false);
  expect(biz.getState()).toMatchObject({ storageFull: true, lastSaved });
  disk.free();
  expect(await act.flushSave()).toBe(true);
  expect(biz.getState().storageFull).toBe(false);
  expect(biz.getState().lastSaved).not.toBe(lastSaved);
  // Once the database has the save, the copy must leave the storage. It would take up room there
  // and grow older than the record.
  expect(platform.storage.keys().filter((key) => key.startsWith("ravelkit.vault."))).toEqual([]);
});

it("goes on warning of a full disk in another business, and keeps the bill that waits for room", async () => {
  const disk = withDisk(createTestPlatform());
  const { platform, biz, act, id } = await openShop(disk.platform);
  const other = await act.createBusiness({ name: "Sri Exports" });
  await settle(platform);
  disk.fill();
  sell(biz, "e1");
  // "Sri Traders" itself has nothing unsaved. The warning stays because the bill of the business
  // just left is still waiting, held by this window alone.
  expect([await act.switchBusiness(id), biz.getState().storageFull]).toEqual([true, true]);
  disk.free();
  expect([await act.switchBusiness(other), biz.getState().storageFull]).toEqual([true, false]);
  expect(salesOf(biz)).toEqual(["e1"]);
});

it("stores a business that was made on a full disk as soon as another one is saved", async () => {
  const disk = withDisk(createTestPlatform());
  const { platform, act, id } = await openShop(disk.platform);
  disk.fill("ok");
  // The database refuses the new business, so its only copy lies in the storage. The save below is
  // asked for while another business is open, and has to take this one along.
  const made = await act.createBusiness({ name: "Sri Exports" });
  expect(await act.switchBusiness(id)).toBe(true);
  disk.free();
  expect(await act.flushSave()).toBe(true);
  expect(platform.storage.keys()).not.toContain(`ravelkit.vault.${made}`);
});

it.each([
  { error: new DOMException("Internal error.", "UnknownError"), isSaved: false },
  { error: new DOMException("Forbidden.", "SecurityError"), isSaved: true },
])("tells a database that does not open from none at all: $error.name", async ({ error, isSaved }) => {
  const platform = createTestPlatform();
  const { open } = platform.databases;
  // Replaced before the shop is opened, so this device has not had a database from its first start
  // on. An `UnknownError` may pass, and a copy in the storage is then no finished save; with a
  // `SecurityError` the storage is all there is, and its copy counts.
  platform.databases.open = () => Promise.reject(error);
  const { biz, act } = await openShop(platform);
  expect([await act.flushSave(), biz.getState().storageFull]).toEqual([isSaved, !isSaved]);
  // The same store goes on without a restart, so a failed opening must not be remembered for good.
  platform.databases.open = open;
  expect([await act.flushSave(), biz.getState().storageFull]).toEqual([true, false]);
});

it.each(["at rest", "with a save under way"])(
  "takes a new PIN that is followed by a lock at once: %s",
  async (when) => {
    const { platform, biz, act } = await openShop();
    sell(biz, "s1");
    // Left running, so that the change of PIN meets a save that began under the old one.
    if (when !== "at rest") void act.flushSave();
    // Awaited only after the lock. The change has to finish with what it took before the lock put
    // the keys and the books away.
    const changing = act.changeOwnerPin(NEW);
    act.lock();
    expect(await changing).toBe(true);
    expect([await act.unlock(PIN), await act.unlock(NEW)]).toEqual([false, true]);
    // The same PINs again on a restarted device: the first pair of answers could come from memory,
    // this one has to come from what was stored.
    const later = await startDevice(platform.test.restart());
    expect([await later.getState().unlock(PIN), await later.getState().unlock(NEW)]).toEqual([false, true]);
    expect(salesOf(later)).toEqual(["s1"]);
  },
);

it("keeps the old PIN when the database refuses the new one", async () => {
  const disk = withDisk(createTestPlatform());
  const { platform, act, id } = await openShop(disk.platform);
  const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti" };
  await act.setRecoveryConfig(PIN, { method: "question", securityQuestion });
  // The storage would still take a copy under the new PIN. That does not count as a change,
  // neither on the way with the current PIN nor on the one with the recovery answer.
  disk.fill("ok");
  expect(await act.changeOwnerPinWithCurrent(PIN, NEW)).toEqual({ ok: false, error: "Failed to re-encrypt vault." });
  act.lock();
  expect(await act.resetOwnerPinWithRecoveryAnswer(id, "moti", NEW)).toEqual({
    ok: false,
    error: "Failed to reset PIN.",
  });
  expect([await act.unlock(NEW), await act.unlock(PIN)]).toEqual([false, true]);
  const later = (await startDevice(platform.test.restart())).getState();
  expect([await later.unlock(NEW), await later.unlock(PIN)]).toEqual([false, true]);
});

it("keeps the new PIN when a kill brings back a copy that had left the storage", async () => {
  const { platform, act, id } = await openShop();
  platform.test.failNextWrite();
  await act.flushSave();
  const copy = platform.storage.get(`ravelkit.vault.${id}`)!;
  expect(await act.changeOwnerPin(NEW)).toBe(true);
  const next = platform.test.restart();
  // Does what a browser does that had not yet written the removal to the disk: the copy from
  // before the change lies beside the newer record. If the copy won, the old PIN would be back.
  next.storage.set(`ravelkit.vault.${id}`, copy);
  expect(await (await startDevice(next)).getState().unlock(NEW)).toBe(true);
});

it("counts stock once when a business is closed and opened while nothing can be stored", async () => {
  const disk = withDisk(createTestPlatform());
  const { platform, biz, act } = await openShop(disk.platform);
  biz.setState({ products: [aProduct({ id: "p1", stock: 10 })] });
  await act.flushSave();
  // Three pieces leave the stock after the last save. The change is noted, but the record still
  // says 10, and at the lock no new record can be stored.
  biz.setState((state) => ({ products: state.products.map((product) => ({ ...product, stock: 7 })) }));
  await settle(platform);
  disk.fill();
  act.lock();
  expect(await act.unlock(PIN)).toBe(true);
  // 10 - 3 = 7. Were the noted change counted again on books that already contain it, the stock
  // would be 4.
  expect(biz.getState().products[0].stock).toBe(7);
});

it("keeps a staff member's bill that could not be written down before the lock", async () => {
  const disk = withDisk(createTestPlatform());
  const { platform, biz, act, id } = await openShop(disk.platform);
  act.lock();
  await enterAsRavi(biz, id);
  await settle(platform);
  disk.fill();
  sell(biz, "s1");
  // Neither the database nor the storage has taken the bill, so the window itself has to hold it
  // across the lock until the owner opens the vault.
  act.lock();
  await settle(platform);
  disk.free();
  expect(await act.unlock(PIN)).toBe(true);
  expect(salesOf(biz)).toEqual(["s1"]);
});

it("recovers a purchase bill that the owner could not save before staff went on", async () => {
  const { platform, biz, act, id } = await openShop();
  const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti" };
  await act.setRecoveryConfig(PIN, { method: "question", securityQuestion });
  // Not flushed, so the bill is still unsaved when the device restarts and Ravi, who may only
  // sell, is the first to enter.
  biz.setState({ purchaseBills: [{ id: "pur1", date: "2026-07-17", items: [], total: 4000 }] });
  await settle(platform);

  const later = await startDevice(platform.test.restart());
  await enterAsRavi(later, id);
  sell(later, "s1");
  // A save by Ravi must not count the owner's waiting bill as done. It has to stay until someone
  // enters who can read it, here by the recovery answer instead of the PIN.
  expect(await later.getState().flushSave()).toBe(true);
  later.getState().lock();
  expect(await later.getState().resetOwnerPinWithRecoveryAnswer(id, "moti", NEW)).toEqual({ ok: true });
  expect(later.getState()).toMatchObject({ purchaseBills: [{ total: 4000 }], sales: [{ id: "s1" }] });
});

it("keeps a login revoked although the disk was full at that moment", async () => {
  const disk = withDisk(createTestPlatform());
  const { platform, act } = await openShop(disk.platform);
  disk.fill();
  await act.removeStaffLogin("st1");
  await settle(platform);
  disk.free();
  // The first save after the disk has room must carry the removal, not bring back the login that
  // is still in the stored record.
  expect(await act.flushSave()).toBe(true);
  expect(act.staffHasLogin("st1")).toBe(false);
});

it("shows the first-run screen when it is locked after the only business was deleted", async () => {
  const { biz, act, id } = await openShop();
  act.deleteBusiness(id);
  // Deleting the last business leaves the window open. Only the lock finds that nothing is left to
  // unlock.
  expect(biz.getState()).toMatchObject({ hasVault: true, locked: false });
  act.lock();
  expect(biz.getState()).toMatchObject({ hasVault: false, locked: true });
});

it("makes nobody the owner who has only the key that every staff login opens", async () => {
  const { platform, biz, act, id } = await openShop();
  const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti" };
  await act.setRecoveryConfig(PIN, { method: "question", securityQuestion });
  act.lock();
  const cipher = createCipher({ rounds: 10, olderRounds: 5 });
  const { salt, iv, data } = JSON.parse(platform.storage.get(`ravelkit.recwrap.${id}`)!) as Record<string, string>;
  // The cipher is called directly here, so the answer is given in the lower-case form under which
  // its key was wrapped.
  const keyPair = await cipher.unwrapRecoveryKey("moti", salt, iv, data);
  const { sk } = splitKeys(keyPair);
  const recoverWith = (key: string) =>
    act.resetOwnerPinWithRecoveryKey(id, JSON.stringify({ v: 2, kind: "raw", data: key }), "", NEW);
  // With a key of his own he can seal a way of recovery, too.
  const made = randomKeyB64();
  // Sealed with a key that Ravi made himself and put into `_o` as `iv.data`, so that the pair of
  // `sk` and his key opens something that reads like the owner's part.
  const box = await cipher.encryptWithKey(made, JSON.stringify({ k: "business", v: { recoveryMethod: "otp" } }));
  await enterAsRavi(biz, id);
  biz.setState({ business: { ...biz.getState().business, _o: `${box.iv}.${box.data}` } as never });
  expect(await act.flushSave()).toBe(true);
  act.lock();
  // Tries `sk` alone and then `sk` joined with the made key, for which the box above was planted.
  // Opening the books with `sk` must not be enough to set a PIN.
  for (const key of [sk, joinKeys(sk, made)]) expect(await recoverWith(key)).toMatchObject({ ok: false });
  expect([await act.unlock(NEW), await act.unlock(PIN)]).toEqual([false, true]);
  act.lock();
  // The same call with the whole pair succeeds, which shows that the refusals above were due to
  // the keys and not to the form of the call.
  expect(await recoverWith(keyPair)).toEqual({ ok: true });
});

it("lets no staff member plant an answer that would reset the owner's PIN", async () => {
  const { biz, act, id } = await openShop();
  act.lock();
  await enterAsRavi(biz, id);
  const securityQuestion = { id: "pet", question: "First pet's name", answer: "planted", updatedAt: "" };
  const planted = {
    recoveryMethod: "question",
    securityQuestion,
    recoveryEmail: "ravi@sri.in",
    _o: undefined,
  } as const;
  // The phone number is a change that Ravi may make and has to survive. It goes in together with
  // the planted fields, so dropping his whole edit would fail the test as well.
  act.setBusiness({ ...planted, phone: "9800000147" });
  expect(await act.flushSave()).toBe(true);
  act.lock();
  // Two rounds, because the owner saves in the first. Had that save taken over the planted fields
  // as the owner's own, the second unlock would show them.
  for (let day = 0; day < 2; day++) {
    expect(await act.unlock(PIN)).toBe(true);
    expect(await act.flushSave()).toBe(true);
    expect(biz.getState().business).toMatchObject({ phone: "9800000147" });
    expect(biz.getState().business.recoveryEmail).toBeUndefined();
    act.lock();
  }
  expect(await act.resetOwnerPinWithRecoveryAnswer(id, "planted", NEW)).toMatchObject({ ok: false });
});
