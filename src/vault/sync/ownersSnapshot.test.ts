/*
 * Plays out what becomes of an owner's books when a member replaces the server's snapshot by an
 * empty one, or when the server holds no proofs. Each test starts from two owner devices that
 * share one bill, tampers with the snapshot, and then syncs the devices in a chosen order. The
 * requests counted by watch show who sent or fetched a snapshot, and booksOf shows whether a bill
 * was lost. The clock is moved past the limits of a day and a week in snapshotUpload.ts.
 */
import { expect, it } from "vitest";
import { restoredNote } from "@/store/records/deletedRecords";
import { EMPTY_STATE } from "@/store/records/document";
import { OWNER, cloudDevice, enterAsStaff, firstDevice, openAsOwner, ownerDevice } from "@/test/cloud/devices";
import { forge, forgeSnapshot } from "@/test/cloud/forge";
import { RICE, bill, booksOf, minutesPass, storyCloud, syncAll, watch } from "@/test/cloud/stories";
import { type JournalMeta, createJournalStore } from "../journal/journalStore";

const cloud = await storyCloud();

/** A member has emptied the snapshot, at a PC where the owner's account is signed in. */
const emptySnapshot = (bizId: string) =>
  forgeSnapshot(cloud, bizId, ({ business, staff }) => ({ ...EMPTY_STATE, business, staff }));

/** An entry after which each device starts from the snapshot, as after a backup file. Any member can send it. */
const haveAllStartAnew = (bizId: string) =>
  forge(cloud, bizId, [{ k: "deletedRecords", id: "restored file", i: 0, v: restoredNote() }]);

/**
 * On return INV-0001, for a quantity of 1, is known to both devices, so each story begins with
 * equal books.
 */
async function twoOwners() {
  const pc = await firstDevice(cloud, RICE);
  const phone = await ownerDevice(cloud, pc.bizId);
  await bill(pc, 1);
  await syncAll(pc, phone);
  return { pc, phone, bizId: pc.bizId };
}

it("keeps the books on all of the owner's devices, and a new one waits until one of them has sent its own", async () => {
  const { pc, phone, bizId } = await twoOwners();
  await emptySnapshot(bizId);
  const late = await cloudDevice(cloud, OWNER);
  await openAsOwner(late, bizId);
  expect(await late.sync()).toEqual({ ok: false, code: "WAIT_MAIN" });

  await haveAllStartAnew(bizId);
  // Watched before the sync, so that an upload in the first cycle counts too.
  const uploads = [pc, phone].map((device) => watch(device, /PUT .*snapshot/));
  await syncAll(pc, phone);
  await bill(phone, 2);
  // The phone goes first, so that its new bill is on the server when the PC and the late device
  // pull.
  await syncAll(phone, pc, late);
  // The phone has found the PC's, and leaves it at that.
  expect(uploads.map((sent) => sent().length)).toEqual([1, 0]);
  for (const device of [pc, phone, late])
    expect(booksOf(device)).toEqual({ stock: 997, bills: ["INV-0001", "INV-A0001"] });
});

it("goes on also where the server has trimmed entries, and gets their bills with the next snapshot of the other device", async () => {
  const { pc, phone, bizId } = await twoOwners();
  await bill(pc, 2);
  await syncAll(pc);
  // Puts the bill of 2 past the age at which tidy trims entries, while the bill of 4 comes after
  // the gap and stays.
  minutesPass(31 * 24 * 60);
  await bill(pc, 4);
  await syncAll(pc);
  await cloud.tidy();
  await emptySnapshot(bizId);
  await bill(phone, 8);
  await syncAll(phone);
  // INV-0002 is the trimmed one. The phone still had INV-0001 itself.
  expect(booksOf(phone).bills).toEqual(["INV-0001", "INV-0003", "INV-A0001"]);

  // More than a day since the last snapshot makes the next one due, but only together with a new
  // entry, which the bill of 16 provides.
  minutesPass(25 * 60);
  await bill(pc, 16);
  await syncAll(pc);
  for (let day = 0; day < 2; day++) {
    await phone.restart();
    expect(await phone.state.unlock(OWNER.pin)).toBe(true);
    const fetched = watch(phone, /GET .*snapshot/);
    await syncAll(phone, pc);
    // Only the first round needs the PC's snapshot. A fetch in the second would mean that the
    // phone still takes its books for incomplete.
    expect(fetched()).toHaveLength(day === 0 ? 1 : 0);
    // The quantities 1, 2, 4, 8 and 16 add up to 31, and 1000 - 31 = 969. Being powers of two,
    // they let the stock tell which bill is missing.
    for (const device of [pc, phone])
      expect(booksOf(device)).toEqual({
        stock: 969,
        bills: ["INV-0001", "INV-0002", "INV-0003", "INV-0004", "INV-A0001"],
      });
  }
});

/** A PC of the owner's whose staff copy a member has emptied by a snapshot of his own. */
async function emptiedByStaff() {
  const { pc, phone, bizId } = await twoOwners();
  // Locked first, so that the PC next syncs as staff and takes the forged snapshot into its staff
  // copy.
  pc.state.lock();
  await bill(phone, 2);
  await syncAll(phone);
  expect(await enterAsStaff(pc)).toBe(true);
  await emptySnapshot(bizId);
  await haveAllStartAnew(bizId);
  await syncAll(pc);
  return { pc, phone };
}

it("sends no snapshot of what staff have written before the owner's other device has sent one", async () => {
  const { pc, phone } = await emptiedByStaff();
  expect(pc.state.sales).toEqual([]);

  const uploads = watch(pc, /PUT .*snapshot/);
  // Each round makes a snapshot due by age, yet 50 hours in all are well within the seven days for
  // which isAwaited holds it back.
  for (let day = 0; day < 2; day++) {
    await pc.restart();
    expect(await pc.state.unlock(OWNER.pin)).toBe(true);
    minutesPass(25 * 60);
    await syncAll(pc);
    expect(uploads()).toEqual([]);
  }
  await syncAll(phone);
  await pc.restart();
  expect(await pc.state.unlock(OWNER.pin)).toBe(true);
  await syncAll(pc);
  expect(booksOf(pc)).toEqual({ stock: 997, bills: ["INV-0001", "INV-A0001"] });
  // About 75 hours have passed by now, still less than a week, so it is the phone's snapshot that
  // has ended the wait and not the time.
  minutesPass(25 * 60);
  await bill(pc, 1);
  await syncAll(pc);
  expect(uploads()).toHaveLength(1);
});

/** The server has only a snapshot of a former release, which knew no proof. */
async function forgetProofs() {
  await cloud.database.query("update snapshots set proof = null");
  await cloud.database.query("update businesses set has_proofs = false");
}

it("has a new device wait also where the server has never had a snapshot with a proof", async () => {
  const { pc, bizId } = await twoOwners();
  await forgetProofs();
  await forgeSnapshot(cloud, bizId, (books) => ({ ...books, products: [] }));
  const phone = await cloudDevice(cloud, OWNER);
  await openAsOwner(phone, bizId);
  const uploads = watch(phone, /PUT .*snapshot/);
  // The sync is awaited before uploads() is read, as the elements are evaluated in order.
  expect([await phone.sync(), uploads()]).toEqual([{ ok: false, code: "WAIT_MAIN" }, []]);
  minutesPass(25 * 60);
  await bill(pc, 1);
  await syncAll(pc);
  await syncAll(phone);
  expect(booksOf(phone)).toEqual(booksOf(pc));
});

it("sends one of a staff copy all the same after a week without any other", async () => {
  const { pc } = await emptiedByStaff();
  await pc.restart();
  expect(await pc.state.unlock(OWNER.pin)).toBe(true);
  const uploads = watch(pc, /PUT .*snapshot/);
  // The checks fall on day 0 and day 6, both under the limit of seven days. After two more days it
  // is day 8, and the sync below the loop may send.
  for (const days of [6, 2]) {
    await syncAll(pc);
    expect(uploads()).toEqual([]);
    minutesPass(days * 24 * 60);
  }
  await syncAll(pc);
  expect(uploads()).toHaveLength(1);
});

it("sends a snapshot at once after the update to a release that knows proofs", async () => {
  const { pc, bizId } = await twoOwners();
  await forgetProofs();
  const { meta, change } = createJournalStore(pc.platform.databases);
  // Without snapNo, isSnapshotDue answers true whatever the age or the number of entries. The cast
  // is needed because the type does not have the old field.
  const { snapNo: snapSeq, ...value } = await meta(bizId);
  await change({ meta: { biz: bizId, value: { ...value, snapSeq } as JournalMeta } });
  const uploads = watch(pc, /PUT .*snapshot/);
  // The upload writes snapNo, and with no entry after it the other cycle has nothing to send.
  for (let times = 0; times < 2; times++) await syncAll(pc);
  expect(uploads()).toHaveLength(1);
});
