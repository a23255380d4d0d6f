/*
 * Checks who can read an entry of the activity log and whom it is credited to, on its way from a
 * device to the server or to other devices. The tests set what the server gives to a bare sign-in
 * against what a device with the owner's key shows. They share one cloud, and each sets up a first
 * device of its own.
 */
import { expect, it, vi } from "vitest";
import {
  type CloudDevice,
  cloudDevice,
  enterAsStaff,
  firstDevice,
  openAsOwner,
  OWNER,
  RAVI,
  staffDevice,
} from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";

// Vitest hoists this above the imports, so the modules under test load with this one value
// replaced and the rest of the config real.
vi.mock("@/base/config", async (original) => ({ ...(await original()), MAKER_API_BASE: "https://maker.test" }));

const cloud = await storyCloud();
const MEENA = { ...RAVI, uid: "uid-meena", email: "meena@sri.in", staffId: "st2" };
/**
 * All four texts that are sealed for the server are filled, with words that the first test can
 * look for in its raw answer.
 */
const SALARY = {
  action: "salary.pay",
  module: "staff",
  entityType: "staff",
  entityId: "st1",
  summary: "Paid ₹18,000 to Ravi",
  diff: { gross: { old: null, new: 18_000 } },
  reason: "Diwali bonus",
  failureReason: "No change for ₹2,000",
} as const;

it("keeps the texts of the owner's entries from whoever finds her PC locked, and shows them to her", async () => {
  const pc = await firstDevice(cloud);
  const path = `/api/audit/${pc.bizId}`;
  const { id } = pc.state.addAuditLog(SALARY);
  const held = async () => (await cloud.as(OWNER)(`GET ${path}`)).logs;
  // The id is not sealed, so it shows that the entry has arrived. Without this wait, the next
  // check would also pass on an empty log.
  await expect.poll(async () => JSON.stringify(await held())).toContain(id);
  expect(JSON.stringify(await held())).not.toMatch(/₹|Diwali|gross/);

  const read = async ({ state }: CloudDevice) =>
    (await state.fetchServerAuditLogs()).logs.find((entry) => entry.id === id);
  const phone = await cloudDevice(cloud, OWNER);
  await openAsOwner(phone, pc.bizId);
  expect(await read(phone)).toBeUndefined();
  await syncAll(phone);
  // After the sync the phone may hold the entry itself; with its list emptied, the texts must come
  // from the server's copy.
  phone.biz.setState({ auditLogs: [] });
  expect(await read(phone)).toMatchObject(SALARY);

  // Under another key a device has no more than its own entry.
  const { auditLogs } = pc.state;
  pc.state.lock();
  await pc.state.checkVault();
  expect(await read(pc)).toBeUndefined();
  pc.biz.setState({ auditLogs });
  expect(await read(pc)).toMatchObject({ id, action: SALARY.action });
});

it("takes nobody for the owner who has only her sign-in, or a login of his own", async () => {
  const pc = await firstDevice(cloud);
  await staffDevice(cloud);
  const forged = {
    action: "sale.delete",
    summary: "Deleted a bill",
    created_at: 1_784_000_000,
    actor_type: "owner",
    actor_id: OWNER.uid,
    actor_name: "Asha",
  };
  await cloud.as(RAVI)(`POST /api/audit/${pc.bizId}`, { ...forged, id: "by a member" });
  const atLockedPc = cloud.as(OWNER);
  // Both spellings are tried, since a comparison that minds capitals would take "Owner" for
  // somebody else and let the entry through unsealed.
  for (const actor_type of ["owner", "Owner"])
    await atLockedPc(`POST /api/audit/${pc.bizId}`, { ...forged, actor_type, id: `open ${actor_type}` });
  pc.state.addAuditLog(SALARY);
  const sealed = async () => (await atLockedPc(`GET /api/audit/${pc.bizId}?action=salary.pay`)).logs[0]?.summary;
  await expect.poll(sealed).toBeTruthy();
  // A genuine sealed text is put under another id. It was boxed together with the id of its own
  // entry, so it must not open here.
  await atLockedPc(`POST /api/audit/${pc.bizId}`, { ...forged, id: "copied", summary: await sealed() });
  const { logs } = await pc.state.fetchServerAuditLogs({ action: "sale.delete" });
  // The array must match in length too, so the three entries posted with the owner's sign-in have
  // to be missing. The member's own stays, under his name instead of the claimed one.
  expect(logs).toMatchObject([{ id: "by a member", actorType: "staff", actorId: "st1", actorName: "Ravi" }]);
});

it("shows no member's entry as the owner's, also where he keeps it from the server", async () => {
  const pc = await firstDevice(cloud);
  const ravi = await staffDevice(cloud);
  pc.state.addAuditLog(SALARY);
  ravi.state.addAuditLog({ ...SALARY, action: "sale.create", summary: "Sold rice" });
  // The PC syncs twice: the second turn fetches what Ravi has sent after its first.
  await syncAll(pc, ravi, pc);
  const asOwner = { actorType: "owner", actorId: "owner", actorName: "Asha" } as const;
  const line = ravi.line.requests.length;
  ravi.state.setCloudOff(true);
  for (const actorType of ["owner", "Owner"] as "owner"[])
    ravi.state.addAuditLog({ ...SALARY, ...asOwner, actorType, action: "sale.delete", summary: "Deleted a bill" });
  await ravi.state.whenStored();
  // This alters an entry that the PC already has, while the two above are new to it.
  ravi.biz.setState(({ auditLogs }) => ({
    auditLogs: auditLogs.map((entry) => (entry.action === "sale.create" ? { ...entry, ...asOwner } : entry)),
  }));
  await ravi.state.whenStored();
  expect(ravi.line.requests.slice(line).filter((request) => request.includes("audit"))).toEqual([]);
  await syncAll(ravi, pc);

  const writers = (action: string) =>
    pc.state.auditLogs
      .filter((entry) => entry.action === action)
      .map(({ actorType, actorName }) => [actorType, actorName]);
  // The claimed name "Asha" is dropped with the claimed type, whereas the entry that came before
  // the change keeps "Ravi".
  expect(writers("sale.delete")).toEqual(Array(2).fill(["staff", "Staff"]));
  expect(writers("sale.create")).toEqual([["staff", "Ravi"]]);
  expect(writers("salary.pay")).toEqual([["owner", "Sri Traders"]]);
});

it("names no colleague for what a member does, whoever the device is signed in for", async () => {
  const pc = await firstDevice(cloud);
  const others = [MEENA, { ...OWNER, staffId: "st3" }];
  pc.biz.setState(({ staff }) => ({
    staff: [...staff, ...others.map(({ staffId: id }) => ({ id, name: id, status: "active" as const }))],
  }));
  // The members are added first because `setStaffLogin` patches only those already in the list.
  for (const { staffId, email, pin } of others) await pc.state.setStaffLogin(staffId, email, pin, ["sales"]);
  await syncAll(pc);
  const sell = ({ state }: CloudDevice, summary: string) =>
    state.addAuditLog({ ...SALARY, action: "sale.create", summary });

  const phone = await staffDevice(cloud);
  // The session on the phone is still Ravi's, but its sign-in is now Meena's, so "Sold rice" must
  // not reach the server's log under either name.
  phone.platform.test.signInAs(MEENA);
  sell(phone, "Sold rice");
  await phone.sync();
  pc.state.lock();
  await enterAsStaff(pc);
  sell(pc, "Sold dal");
  const logs = async () => (await cloud.as(OWNER)(`GET /api/audit/${pc.bizId}?action=sale.create`)).logs;
  await expect.poll(logs).toMatchObject([{ actorId: RAVI.staffId, summary: "Sold dal" }]);
});
