import { describe, expect, it, vi } from "vitest";
import { EMPTY_STATE } from "@/store/records/document";
import { aSale } from "@/test/builders";
import {
  type CloudDevice,
  OWNER,
  RAVI,
  enterAsStaff,
  firstDevice,
  ownerDevice,
  staffDevice,
} from "@/test/cloud/devices";
import { forge, forgeStaffCopy } from "@/test/cloud/forge";
import { RICE, bill, minutesPass, storyCloud, syncAll } from "@/test/cloud/stories";
import { belongsTo } from "../account/remembered";
import { type Fields, recordsIn } from "../journal/journalOps";
import { createMarks } from "../marks/marks";

/** What a member can do from the browser's console to the owner's books, and how little comes of it. */
const cloud = await storyCloud();

async function reopen(device: CloudDevice) {
  await device.restart();
  expect(await device.state.unlock(OWNER.pin)).toBe(true);
}

/** A shop whose owner has given Ravi an advance of ₹5,000, and paid him for June. */
async function payingShop() {
  const pc = await firstDevice(cloud, RICE);
  pc.state.addAdvance(RAVI.staffId, 5000);
  pc.biz.setState({ salaries: [{ id: "sal1", staffId: RAVI.staffId, month: "2026-06", amount: 18_000 } as never] });
  await syncAll(pc);
  await pc.state.flushSave();
  return pc;
}

it("opens after an entry that deletes a return without items, and keeps the rest of that entry", async () => {
  const pc = await firstDevice(cloud, RICE);
  const ravi = await staffDevice(cloud);
  await bill(pc, 1);
  pc.state.addCreditNote({
    invoiceId: pc.state.invoices[0].id,
    date: "2026-07-17",
    items: pc.state.invoices[0].items,
    restock: true,
  });
  await syncAll(pc, ravi);
  await forge(cloud, pc.bizId, [
    { k: "creditNotes", id: pc.state.creditNotes[0].id, i: 0, d: 1, v: { id: pc.state.creditNotes[0].id } },
    { k: "sales", id: "s2", i: 0, v: aSale({ id: "s2" }) },
  ]);
  await syncAll(pc, ravi);
  await reopen(pc);
  for (const { state } of [pc, ravi])
    expect([state.creditNotes, state.sales.map(({ id }) => id)[0]]).toEqual([[], "s2"]);
});

it("goes on syncing after a line of the log that claims to undo an import, and names none", async () => {
  const pc = await firstDevice(cloud, RICE);
  const ravi = await staffDevice(cloud);
  const line = { action: "data.import", module: "inventory", entityType: "import", entityId: "", summary: "" } as const;
  ravi.state.addAuditLog({ ...line, undo: { importData: {} as never } });
  ravi.state.addSale(aSale({ amount: 640 }));
  await syncAll(ravi, pc);
  expect(pc.state.sales.map(({ amount }) => amount)).toEqual([640]);
});

describe("a staff copy", () => {
  it.each<[string, (advances: Fields[]) => unknown]>([
    ["without his advance", () => []],
    ["with one of −₹5,000", (advances) => [{ id: "adv2", staffId: RAVI.staffId, amount: -5000 }, ...advances]],
    ["with his advance made ₹1", ([advance]) => [{ ...advance, _o: undefined, staffId: RAVI.staffId, amount: 1 }]],
  ])("%s changes nothing of what the owner has paid him, nor does a backup of it", async (_, change) => {
    const pc = await payingShop();
    const phone = await ownerDevice(cloud, pc.bizId);
    pc.state.lock();
    await pc.biz.liveSync.idle();
    const record = await forgeStaffCopy(pc, pc.bizId, (copy) => ({
      ...copy,
      salaries: [],
      advances: change(recordsIn(copy.advances)),
      auditLogs: [],
    }));
    await reopen(pc);
    expect(pc.state.syncNote?.text).toContain("was opened from the staff copy");
    phone.biz.setState({ salaries: [], advances: [] });
    expect(await phone.state.importBackup(new Blob([record]))).toEqual({ ok: true });
    for (const { state } of [pc, phone]) {
      expect(state.advances).toMatchObject([{ amount: 5000 }]);
      expect(state.salaries).toMatchObject([{ amount: 18_000 }]);
      expect(state.auditLogs.map(({ action }) => action)).toContain("staff.login_configured");
    }
  });

  it("lends a forgotten PIN only what the owner has sealed, and his other device the rest", async () => {
    const pc = await payingShop();
    const phone = await ownerDevice(cloud, pc.bizId);
    vi.useRealTimers();
    const securityQuestion = { id: "pet", question: "First pet?", answer: "Moti" };
    expect(await pc.state.setRecoveryConfig(OWNER.pin, { method: "question", securityQuestion })).toEqual({ ok: true });
    await syncAll(pc, phone);
    await pc.state.flushSave();
    pc.state.lock();
    await pc.biz.liveSync.idle();
    const loan = { id: "adv2", staffId: RAVI.staffId, amount: -5000 };
    await forgeStaffCopy(pc, pc.bizId, (copy) => ({ ...copy, advances: [loan] }), 0);
    await pc.restart();
    expect(await pc.state.resetOwnerPinWithRecoveryAnswer(pc.bizId, "Moti", "771204")).toEqual({ ok: true });
    expect([pc.state.advances, pc.state.salaries]).toMatchObject([[], [{ amount: 18_000 }]]);
    await syncAll(pc);
    expect(pc.state.advances).toMatchObject([{ amount: 5000 }]);
  });
});

it("lets an owner replace a forgotten PIN where a member has taken away how, or all that the staff copy has", async () => {
  const pc = await payingShop();
  vi.useRealTimers();
  const securityQuestion = { id: "pet", question: "First pet?", answer: "Moti" };
  expect(await pc.state.setRecoveryConfig(OWNER.pin, { method: "question", securityQuestion })).toEqual({ ok: true });
  await syncAll(pc);
  await pc.state.flushSave();
  const secrets = ["771204", "335577"];
  for (const secret of secrets) {
    pc.state.lock();
    await pc.biz.liveSync.idle();
    if (secret === secrets[0]) await forgeStaffCopy(pc, pc.bizId, ({ business: _, ...copy }) => copy, 0);
    else {
      expect(await enterAsStaff(pc)).toBe(true);
      pc.biz.setState({ ...EMPTY_STATE, staff: pc.state.staff });
      await pc.state.flushSave();
      pc.state.lock();
    }
    await pc.restart();
    expect(await pc.state.resetOwnerPinWithRecoveryAnswer(pc.bizId, "Moti", secret)).toEqual({ ok: true });
    await syncAll(pc);
    expect([pc.state.advances, pc.state.business]).toMatchObject([[{ amount: 5000 }], { recoveryMethod: "question" }]);
  }
});

it("has an owner's advance again from the server where a member has damaged his copy, too", async () => {
  const pc = await payingShop();
  const lines = pc.state.auditLogs.map(({ id }) => id);
  pc.state.lock();
  await pc.biz.liveSync.idle();
  const record = JSON.parse(
    await forgeStaffCopy(pc, pc.bizId, (copy) => ({ ...copy, salaries: [], advances: [], auditLogs: [] })),
  );
  const v = JSON.stringify({ ...record, owner: { ...record.owner, data: "AAAA" } });
  const disk = await pc.platform.databases.open("ravelkit-vault", 1, []);
  await disk.write([{ store: "blobs", put: { k: `ravelkit.vault.${pc.bizId}`, v } }]);
  await reopen(pc);
  expect([pc.state.advances, pc.state.syncNote?.text]).toEqual([
    [],
    expect.stringContaining("Your own copy was damaged"),
  ]);
  await syncAll(pc);
  await reopen(pc);
  expect([pc.state.advances, pc.state.salaries]).toMatchObject([[{ amount: 5000 }], [{ amount: 18_000 }]]);
  expect(pc.state.auditLogs.map(({ id }) => id)).toEqual(expect.arrayContaining(lines));
});

it("takes no line out of the owner's activity log for a member, and changes none", async () => {
  const pc = await firstDevice(cloud, RICE);
  const ravi = await staffDevice(cloud);
  await bill(ravi, 1);
  await syncAll(ravi, pc);
  const undone = { undoneAt: "2026-07-17T10:00:00.000Z", undoneBy: "Ravi" };
  ravi.biz.setState(({ auditLogs: [line, ...others] }) => ({ auditLogs: [{ ...line, ...undone }, ...others] }));
  await ravi.state.whenStored();
  await syncAll(ravi, pc);
  const log = pc.state.auditLogs;
  expect(log[0]).toMatchObject(undone);
  ravi.biz.setState({ auditLogs: [] });
  await ravi.state.whenStored();
  await syncAll(ravi, pc);
  await forge(cloud, pc.bizId, [
    { k: "auditLogs", v: [] },
    ...log.flatMap(({ id }, i) => [
      { k: "auditLogs", id, i, v: { id, summary: "Nothing", timestamp: "" } },
      { k: "auditLogs", id, i, v: { id, summary: "Nothing" }, f: ["summary", "timestamp", "action", "_o"] },
      { k: "auditLogs", id, d: 1 as const },
    ]),
  ]);
  await syncAll(pc);
  await reopen(pc);
  expect(pc.state.auditLogs.slice(1)).toEqual(log);
});

it("keeps the newest 1,000 lines of the activity log, also after a merge", async () => {
  const lineAt = (minute: number) => ({
    id: `aud${minute}`,
    summary: `Line ${minute}`,
    timestamp: new Date(Date.UTC(2026, 0, 1, 0, minute)).toISOString(),
  });
  const lines = Array.from({ length: 990 }, (_, minute) => lineAt(990 - minute));
  const pc = await firstDevice(cloud, { ...RICE, auditLogs: lines as never });
  const phone = await ownerDevice(cloud, pc.bizId);
  for (let time = 0; time < 8; time++) {
    minutesPass(1);
    await bill(time % 2 ? pc : phone, 1);
  }
  await syncAll(pc, phone);
  await syncAll(pc, phone);
  const idsOf = ({ state }: CloudDevice) => state.auditLogs.map(({ id }) => id).toSorted();
  expect(idsOf(pc)).toHaveLength(1000);
  expect(idsOf(phone)).toEqual(idsOf(pc));
  expect(idsOf(pc)).not.toContain("aud1");
});

it("keeps what the log has, and what comes, when a member fills it with lines of the future", async () => {
  const pc = await firstDevice(cloud, RICE);
  const lineOf = (id: string) => ({ id, action: "x", timestamp: "9999-01-01T00:00:00.000Z" });
  const ids = Array.from({ length: 1000 }, (_, n) => `late${n}`);
  const [first] = pc.state.auditLogs;
  await forge(
    cloud,
    pc.bizId,
    ids.map((id) => ({ k: "auditLogs", id, i: 0, v: lineOf(id) })),
  );
  await syncAll(pc);
  await bill(pc, 1);
  const [second] = pc.state.auditLogs;
  await bill(pc, 1);
  expect(pc.state.auditLogs).toEqual(expect.arrayContaining([first, second]));
});

it.each(["x", { lastSeq: "x" }])(
  "syncs on where a member has put %j in place of what the journal notes",
  async (note) => {
    const pc = await firstDevice(cloud, RICE);
    await bill(pc, 1);
    await syncAll(pc);
    const journal = await pc.platform.databases.open("ravelkit-journal", 2, []);
    await journal.write([{ store: "meta", put: note, key: pc.bizId }]);
    await reopen(pc);
    await bill(pc, 1);
    await syncAll(pc);
    expect((await ownerDevice(cloud, pc.bizId)).state.invoices).toHaveLength(2);
  },
);

it("syncs on where a member has noted another account for the business", async () => {
  const pc = await firstDevice(cloud, RICE);
  const marks = createMarks(pc.platform);
  marks.storage.set(`ravelkit.account.${pc.bizId}`, "x");
  await marks.stored();
  await reopen(pc);
  await syncAll(pc);
  expect(belongsTo(pc.platform.storage, pc.bizId, OWNER.uid)).toBe(true);
});

it.each([
  ["empty", { status: "" }],
  ["gone", { status: undefined }],
])("lets a colleague go on working whose status a member has made %s", async (_, change) => {
  const pc = await firstDevice(cloud);
  const meena = { uid: "uid-meena", email: "meena@sri.in", emailVerified: true, pin: "135790", staffId: "st2" };
  pc.biz.setState(({ staff }) => ({ staff: [...staff, { id: "st2", name: "Meena", status: "active" }] }));
  await pc.state.setStaffLogin("st2", meena.email, meena.pin, ["sales"]);
  await syncAll(pc);
  const [ravi, hers] = [await staffDevice(cloud), await staffDevice(cloud, meena)];
  ravi.biz.setState(({ staff }) => ({ staff: staff.map((one) => ({ ...one, ...change }) as never) }));
  await ravi.state.whenStored();
  await syncAll(ravi, hers, pc);
  expect(hers.state.locked).toBe(false);
  for (const { state } of [pc, hers]) expect(state.staff.map(({ status }) => status)).toEqual(["active", "active"]);
  hers.state.lock();
  expect(await enterAsStaff(hers, meena)).toBe(true);
});
