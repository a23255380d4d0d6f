/*
 * Plays two releases of the app against one test cloud. A PC writes lists whose keys the running
 * release does not have, the other devices hold them in `newerLists` and pass them on by sync, and
 * after a restart with the keys added they stand as ordinary lists. The release is switched by
 * changing the shared `EMPTY_STATE` and `PERSISTED_KEYS` in place, so each test has to leave both
 * as it found them.
 */
import { afterEach, expect, it } from "vitest";
import type { BizState } from "@/store/bizState";
import { type DocumentKey, EMPTY_STATE, PERSISTED_KEYS } from "@/store/records/document";
import { aProduct } from "@/test/builders";
import { type CloudDevice, enterAsStaff, firstDevice, OWNER, ownerDevice, staffDevice } from "@/test/cloud/devices";
import { bill, minutesPass, storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();

/** What the next release adds. Staff may know nothing of the second list. */
const ADDED = ["visits", "ownersPlans"] as string[] as DocumentKey[];
const KNOWN = PERSISTED_KEYS.length;

/** From now on, devices that start are on the next release. */
function nextRelease() {
  for (const key of ADDED) Object.assign(EMPTY_STATE, { [key]: [] });
  PERSISTED_KEYS.push(...ADDED);
}
afterEach(() => {
  for (const key of ADDED) delete EMPTY_STATE[key];
  // The added keys were pushed at the end, so cutting back to the length noted at load removes
  // just them. After a test that never called `nextRelease` this changes nothing.
  PERSISTED_KEYS.length = KNOWN;
});

/** What a PC on the next release writes. */
const write = ({ biz, state }: CloudDevice, newerLists: BizState["newerLists"]) => {
  // This replaces `newerLists` whole, so a write names the unchanged lists too.
  biz.setState({ newerLists });
  return state.whenStored();
};
/** Its price is a text, although that of an item is a number. */
const visit = (id: string, note: string) => ({ id, note, price: "on request" });
const SECRET = "21000";
const plan = { id: "p1", text: `Raise Ravi's pay to ${SECRET}` };

it("keeps and passes on, by entries and snapshots, lists that only the next release knows", async () => {
  const ofOwner = { ownersMargin: SECRET } as object;
  const pc = await firstDevice(cloud, { products: [{ ...aProduct({ id: "rice" }), ...ofOwner }] });
  const [phone, ravi] = [await ownerDevice(cloud, pc.bizId), await staffDevice(cloud)];
  await write(pc, { visits: [visit("v1", "first"), visit("v0", "old")], ownersPlans: [plan] });
  // Against the first write, v2 is new, v1 is changed and v0 is gone, so one sync has to carry all
  // three kinds of change.
  await write(pc, { visits: [visit("v2", "new"), visit("v1", "changed")], ownersPlans: [plan] });
  await syncAll(pc, phone, ravi);
  const books = { visits: [visit("v2", "new"), visit("v1", "changed")], ownersPlans: [plan] };
  expect(phone.state.newerLists).toEqual(books);
  // For staff only `visits` is compared, since `ownersPlans` must not reach them.
  expect(ravi.state.newerLists.visits).toEqual(books.visits);

  // The phone sends the next snapshot, from which others begin, and staff open its copy.
  minutesPass(25 * 60);
  await bill(phone, 1);
  await syncAll(phone, pc);
  const [home, later] = [await ownerDevice(cloud, pc.bizId), await staffDevice(cloud)];
  expect(home.state.newerLists).toEqual(books);
  // A field that this release does not know, on an item that it does know, has to survive as well.
  expect(home.state.products).toMatchObject([{ id: "rice", ...ofOwner }]);
  expect(later.state.newerLists.visits).toEqual(books.visits);
  phone.state.lock();
  // The same phone held the owner's lists a moment ago, so none of them may linger in the state of
  // the staff session.
  expect(await enterAsStaff(phone)).toBe(true);
  await bill(phone, 1);
  for (const { state } of [ravi, later, phone]) expect(JSON.stringify(state)).not.toContain(SECRET);
  phone.state.lock();

  nextRelease();
  for (const device of [phone, home]) {
    await device.restart();
    expect(await device.state.unlock(OWNER.pin)).toBe(true);
    expect(device.state).toMatchObject({ ...books, newerLists: {} });
  }
});

it("keeps them in a backup file, and empties those that a file has not", async () => {
  const pc = await firstDevice(cloud);
  // Taken before `visits` exists, so importing it has to leave an empty list on both devices.
  const older = new Blob([pc.state.exportPlain()]);
  await write(pc, { visits: [visit("v1", "first")] });
  const file = new Blob([pc.state.exportPlain()]);
  const phone = await ownerDevice(cloud, pc.bizId);
  for (const [from, left] of [
    [older, []],
    [file, [visit("v1", "first")]],
  ] as const) {
    expect(await pc.state.importBackup(from)).toEqual({ ok: true });
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.newerLists).toEqual({ visits: left });
  }
});
