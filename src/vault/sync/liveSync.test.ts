/*
 * Checks that several simulated devices working on one business end with the same books, whatever
 * is cut, lost, repeated or crossed on the way. A change made on a device is stored as journal
 * entries, a cycle pushes those to the shared cloud and pulls what others sent, and a snapshot
 * takes the place of entries that are gone. Stock merges as a sum of differences, so most tests
 * bill different numbers of bags out of 1000 and read from the total which bills were counted, and
 * how often. Faults are set on a device's line, its disk or the server's tables before the step
 * they should hit, and a restart shows what was really stored. The tests go from plain cycles
 * through crossing deletions and snapshots to the owner's key and staff logins.
 */
import { describe, expect, it, vi } from "vitest";
import type { BizState } from "@/store/bizState";
import { saleBalance } from "@/store/parties/dues";
import { persistedDocument } from "@/store/records/document";
import { deviceSeries, duplicateNumbers, setDeviceSeries } from "@/store/sales/numbering";
import { applyMove } from "@/store/stock/stockMoves";
import { anItem, aParty, aProduct, aSale } from "@/test/builders";
import {
  type CloudDevice,
  OWNER,
  RAVI,
  cloudDevice,
  enterAsStaff,
  firstDevice,
  openAsOwner,
  ownerDevice,
  staffDevice,
} from "@/test/cloud/devices";
import { RICE, bill, booksOf, minutesPass, storyCloud, syncAll, watch } from "@/test/cloud/stories";
import { QUICK_ROUNDS } from "@/test/startDevice";
import { createCipher } from "../cipher/cipher";
import { businessKeyId, joinKeys, newSalt, randomKeyB64 } from "../cipher/keys";
import { createJournalStore } from "../journal/journalStore";
import { createSyncBases } from "../backup/cloud/syncBase";
import { openSecret, sealSecret } from "../shared/deviceSecrets";
import { websiteKeySlot } from "../shared/websiteKeys";

/**
 * Awaited at the top level, so the cloud exists before a test is registered; the helpers below
 * close over this one instance.
 */
const cloud = await storyCloud();
/**
 * Calls the server's API directly under the owner's account, for what a device would not do by
 * itself, such as reading the keys or pushing an entry made by hand.
 */
const owner = cloud.as(OWNER);
/**
 * A second member beside RAVI. The tests that need her add her to the staff list themselves before
 * they give her a login.
 */
const MEENA = { uid: "uid-meena", email: "meena@sri.in", emailVerified: true, pin: "135790", staffId: "st2" };
/**
 * Compared with toEqual, so a result that carries a further defined field beside the code does not
 * match either.
 */
const failed = (code: string) => ({ ok: false, code });

/**
 * The order decides the invoice numbers: the first device numbers without a letter (INV-0001), the
 * second owner's device gets A (INV-A0001), and a staff device that joins after them gets B.
 */
async function twoOwners() {
  const pc = await firstDevice(cloud, RICE);
  return { pc, bizId: pc.bizId, phone: await ownerDevice(cloud, pc.bizId) };
}

/** Takes one bag off the stock so many times, each as an entry. */
async function takeBags({ biz }: CloudDevice, entries: number) {
  for (let entry = 0; entry < entries; entry++) {
    // The list is rebuilt from its first product, so this suits only a business with a single one.
    // Stock is lowered without a bill or a line in the stock log, which some tests below depend
    // on.
    biz.setState(({ products: [rice] }) => ({ products: [{ ...rice, stock: rice.stock - 1 }] }));
    // Waiting inside the loop keeps the steps apart: each lowering is stored before the next one
    // starts, which is how 450 rounds become 450 entries.
    await biz.getState().whenStored();
  }
}

/** The device sends a bill, and is erased. */
async function billAndErase(device: CloudDevice, bizId: string, qty = 1): Promise<CloudDevice> {
  await bill(device, qty);
  await syncAll(device);
  device.state.factoryReset();
  // The reset is not awaited, so its end is read from the journal. Restarting before the journal
  // is empty could leave the device half erased.
  await vi.waitUntil(async () => (await journalOf(device, bizId)).length === 0);
  await device.restart();
  return device;
}

/**
 * What is read after this comes from the disk and not from memory, so a figure checked behind it
 * was really stored. The PIN must be the one the device has at that moment.
 */
async function reopen(device: CloudDevice, pin = OWNER.pin) {
  await device.restart();
  expect(await device.state.unlock(pin)).toBe(true);
}

/** A save, and the clearing of the journal that follows it, long after the last change. */
async function saveLater({ state }: CloudDevice) {
  minutesPass(11);
  await state.flushSave();
  await state.whenStored();
}

/**
 * Opens its own store over the device's databases, so it sees the stored entries and not what the
 * running app holds in memory.
 */
const journalOf = ({ platform }: CloudDevice, bizId: string) => createJournalStore(platform.databases).entries(bizId);
/**
 * The first key in the reply is the owner's, and slicing it off leaves the staff ids that have a
 * login on the server.
 */
const membersOf = async (bizId: string) =>
  (await owner(`GET /api/sync/${bizId}/keys/*`)).keys.map(({ holder }: { holder: string }) => holder).slice(1);

/** The owner's device sends a new snapshot, and the server trims the entries that it holds. */
async function trimServer(device: CloudDevice) {
  // The 44,640 minutes must pass before the cycle: it is then that the cycle sends a new snapshot,
  // and only entries which a snapshot covers can be trimmed by the tidying after it.
  minutesPass(31 * 24 * 60);
  await syncAll(device);
  await cloud.tidy();
}

describe("a cycle", () => {
  it("brings the bills of three devices together, each counted once, and says who made them", async () => {
    const { pc, phone } = await twoOwners();
    const ravi = await staffDevice(cloud);
    ravi.platform.test.setOnline(false);
    expect([await bill(pc, 1), await bill(phone, 2), await bill(ravi, 4), await bill(ravi, 8)]).toEqual([
      "INV-0001",
      "INV-A0001",
      "INV-B0001",
      "INV-B0002",
    ]);
    expect(await ravi.sync()).toEqual(failed("OFFLINE"));
    // A bill is a sale, the stock, the invoice, its counter and two lines of the log; the new buyer and his line are two more.
    expect(ravi.state.liveSync).toEqual({ state: "offline", pending: 14 });

    ravi.platform.test.setOnline(true);
    // The push reaches the server and only its answer is lost, so the device believes itself
    // offline and sends the same entries again. Counted twice, they would take 12 more bags off
    // the stock; the 985 below is 1000 - 1 - 2 - 4 - 8.
    ravi.line.failNext(/push/, "lost");
    expect(await ravi.sync()).toEqual(failed("OFFLINE"));
    // The first device goes last, so that one cycle brings it the work of both others: the phone's
    // one bill and Ravi's two make the 3 sales of its note, while its own bill is not told.
    await syncAll(phone, ravi, pc);
    for (const device of [pc, phone, ravi]) {
      expect(booksOf(device)).toEqual({ stock: 985, bills: ["INV-0001", "INV-A0001", "INV-B0001", "INV-B0002"] });
      expect(device.state.liveSync).toEqual({ state: "synced", pending: 0 });
    }
    expect(pc.state.syncNote).toEqual({ text: "Ravi, Owner: 3 sales, 3 invoices.", dupes: [], auto: true });
    // A bag costs 40, so the bills of 1, 2, 4 and 8 bags cost 40, 80, 160 and 320 on the owner's
    // device. The member's device holds the same sales with a cost of 0. Sorting makes the check
    // independent of the order in which the sales arrived.
    const costs = ({ state }: CloudDevice) => state.sales.map(({ cost }) => cost).toSorted((a, b) => a - b);
    expect(costs(pc)).toEqual([40, 80, 160, 320]);
    expect(costs(ravi)).toEqual([0, 0, 0, 0]);
  });

  it("numbers apart from the first device on one whose line is cut right after it was restored", async () => {
    const pc = await firstDevice(cloud, RICE);
    expect(await pc.state.backupVaultCloud(OWNER.uid)).toMatchObject({ ok: true });
    const phone = await cloudDevice(cloud, OWNER);
    expect(await phone.state.restoreAllFromCloud(OWNER.uid, OWNER.pin)).toMatchObject({ ok: true });
    // The test runs no cycle between the restoring and this cut, so the letter A has to be there
    // by the time the restoring is over.
    phone.platform.test.setOnline(false);
    expect([await bill(pc, 1), await bill(phone, 2)]).toEqual(["INV-0001", "INV-A0001"]);
  });

  // Each row holds the title, the number expected after the first cycle, and the step that
  // prepares the device to be restored. Where a bill was sent before the erasing, the next number
  // is 0002 though the copy knows of none; where none was made in that series, it is 0001.
  it.each<[string, string, (pc: CloudDevice & { bizId: string }) => Promise<CloudDevice>]>([
    ["was erased, from a copy that is behind its bills", "INV-0002", (pc) => billAndErase(pc, pc.bizId)],
    [
      "has a letter, from such a copy",
      "INV-A0002",
      async ({ bizId }) => billAndErase(await ownerDevice(cloud, bizId), bizId),
    ],
    [
      "gets no answer about its letter",
      "INV-A0001",
      async () => {
        const phone = await cloudDevice(cloud, OWNER);
        phone.line.failNext(/device$/);
        return phone;
      },
    ],
    [
      "restores while sync is stopped",
      "INV-A0001",
      async () => {
        const phone = await cloudDevice(cloud, OWNER);
        phone.biz.setState({ cloudOff: true });
        return phone;
      },
    ],
  ])("repeats no number on a device that %s, before its first cycle or after", async (_, next, prepare) => {
    const pc = await firstDevice(cloud, RICE);
    expect(await pc.state.backupVaultCloud(OWNER.uid)).toMatchObject({ ok: true });
    const device = await prepare(pc);
    expect(await device.state.restoreAllFromCloud(OWNER.uid, OWNER.pin)).toMatchObject({ ok: true });
    device.platform.test.setOnline(false);
    // Before a cycle the device cannot know which numbers were given after the copy was made. It
    // numbers in a series of two letters meanwhile, which can meet neither the series without a
    // letter nor those with one.
    expect(await bill(device, 1)).toMatch(/^INV-[A-Z]{2}0001$/);
    device.platform.test.setOnline(true);
    device.biz.setState({ cloudOff: false });
    await syncAll(device);
    // Once the server has answered, the device goes back to its own series and continues behind
    // the numbers it finds there. The provisional bill keeps its number and uses up none of this
    // series.
    expect(await bill(device, 1)).toBe(next);
    expect(duplicateNumbers(device.state)).toEqual([]);
  });

  it("numbers a member's bills apart whose login got no answer about its letter", async () => {
    await firstDevice(cloud, RICE);
    const ravi = await cloudDevice(cloud, RAVI);
    ravi.line.failNext(/device$/);
    expect(await ravi.state.staffCloudLogin(RAVI.email, RAVI.pin)).toEqual({ ok: true });
    expect(await enterAsStaff(ravi)).toBe(true);
    // The same two-letter series bridges the gap for a member: the login succeeds without a
    // letter, and the first full cycle brings the A.
    expect(await bill(ravi, 1)).toMatch(/^INV-[A-Z]{2}0001$/);
    await syncAll(ravi);
    expect(await bill(ravi, 1)).toBe("INV-A0001");
  });

  it("takes a typed letter back that another device has", async () => {
    const { pc, phone, bizId } = await twoOwners();
    // The phone already holds A, so the cycle takes this choice back and the next bill is
    // INV-0001. K is free and stays, and its counter starts at 0001 as each series counts for
    // itself.
    setDeviceSeries(pc.biz.platform.storage, bizId, "A");
    await syncAll(pc, phone);
    expect([await bill(pc, 1), await bill(phone, 1)]).toEqual(["INV-0001", "INV-A0001"]);
    setDeviceSeries(pc.biz.platform.storage, bizId, "K");
    await syncAll(pc);
    expect(await bill(pc, 1)).toBe("INV-K0001");
  });

  it("tells of numbers that collide until the owner has read it, and once", async () => {
    const { pc, phone, bizId } = await twoOwners();
    // Puts the phone into the series of the first device, so that both give INV-0001 and the
    // numbers collide.
    setDeviceSeries(phone.biz.platform.storage, bizId, "");
    await bill(pc, 1);
    // The second round brings no new collision, as the phone goes on with 0002. The warning about
    // 0001 must still stand, because a later, harmless cycle may not replace a note that the owner
    // has not read.
    for (const _ of [1, 2]) {
      await bill(phone, 1);
      await syncAll(phone, pc);
      expect(pc.state.syncNote).toMatchObject({ dupes: ["INV-0001"], auto: false });
    }
    // From here on the collision counts as told: the next cycle writes its plain note and does not
    // list the old number again, though both bills still have it.
    pc.state.dismissSyncNote();
    await bill(phone, 1);
    await syncAll(phone, pc);
    expect(pc.state.syncNote).toEqual({ text: "Owner: 1 sales, 1 invoices.", dupes: [], auto: true });
  });

  it("shows no note of the owner's, which may tell of pay, to staff who log in after him", async () => {
    const pc = await firstDevice(cloud, RICE);
    pc.biz.setState({ syncNote: { text: "Two devices paid Ravi for July 2026: ₹600 and ₹300.", dupes: [] } });
    pc.state.lock();
    expect([await enterAsStaff(pc), pc.state.syncNote]).toEqual([true, null]);
  });

  it("tells of a number that a device gave before it joined", async () => {
    const pc = await firstDevice(cloud, RICE);
    await bill(pc, 1);
    await syncAll(pc);
    const phone = await cloudDevice(cloud, OWNER);
    await openAsOwner(phone, pc.bizId);
    // The phone has opened the business but run no cycle, so it has no letter yet and gives a
    // number that the first device has used already. Both sides must say so.
    await bill(phone, 1);
    await syncAll(phone, pc);
    for (const { state } of [phone, pc]) expect(state.syncNote).toMatchObject({ dupes: ["INV-0001"], auto: false });
  });

  it("runs by itself: 800 ms after a bill, and on the other device when its socket says so", async () => {
    const { pc, phone } = await twoOwners();
    // Moves the fake clock and then waits for both sync engines, so that the work a timer has
    // started is over before the next expectation reads its result.
    const pass = async (milliseconds: number) => {
      await vi.advanceTimersByTimeAsync(milliseconds);
      for (const { biz } of [pc, phone]) await biz.liveSync.idle();
    };
    // Lets the joining cycles and what follows from them run out, or their requests would be mixed
    // up with those of the bill below.
    for (let turn = 0; turn < 3; turn++) await pass(1000);
    await bill(pc, 5);
    const sent = watch(pc, /push/);
    await pass(799);
    // Nothing goes out at 799 ms and the push goes at 800. The phone still shows 1000 at that
    // point, because its own pull follows the word from its socket a little later, within the next
    // 100 ms.
    expect(sent()).toEqual([]);
    await pass(1);
    expect(booksOf(phone).stock).toBe(1000);
    await pass(100);
    expect(booksOf(phone)).toEqual({ stock: 995, bills: ["INV-0001"] });

    // A server error shows as offline, and no one starts the next cycle: the retry comes from a
    // timer within the 20 seconds, and the phone then reads 1000 - 5 - 5 = 990.
    pc.line.failNext(/push/, 503);
    await bill(pc, 5);
    await pass(800);
    expect(pc.state.liveSync.state).toBe("offline");
    await pass(20_000);
    await pass(100);
    expect(booksOf(phone).stock).toBe(990);

    pc.biz.setState({ cloudOff: true });
    // The pattern matches every request, so with sync switched off a bill may cause no traffic at
    // all, neither after the 800 ms nor by a retry.
    const stopped = watch(pc, /./);
    await bill(pc, 1);
    await pass(150_000);
    expect(stopped()).toEqual([]);
  });

  it("sends 450 entries in three batches, and keeps the first page when the second fails", async () => {
    const { pc, phone } = await twoOwners();
    await takeBags(pc, 450);
    const pushes = watch(pc, /push/);
    await syncAll(pc);
    expect(pushes()).toHaveLength(3);
    // The first page carries 200 of the 450 entries, and this fails the request for what comes
    // behind it. The phone keeps 1000 - 200 = 800, also after a restart, and goes on from there to
    // 550 instead of starting over.
    phone.line.failNext(/pull\?after=20\d/, 503);
    expect(await phone.sync()).toEqual(failed("HTTP_503"));
    expect([booksOf(phone).stock, phone.state.liveSync.state]).toEqual([800, "offline"]);
    await reopen(phone);
    expect(booksOf(phone).stock).toBe(800);
    await syncAll(phone);
    expect(booksOf(phone).stock).toBe(550);
  });

  it("ends a batch after passing 4 MB", async () => {
    const pc = await firstDevice(cloud, RICE);
    for (const name of ["A", "B", "C"]) {
      pc.biz.setState(({ contacts }) => ({ contacts: [aParty({ name: name.repeat(1_600_000) }), ...contacts] }));
      await pc.state.whenStored();
    }
    const pushes = watch(pc, /push/);
    await syncAll(pc);
    // Three large entries in two pushes mean that two of them share a batch. A batch is ended by
    // the entry that takes it over the limit and that entry still goes with it, so a single entry
    // above the limit can be sent too.
    expect(pushes()).toHaveLength(2);
  });

  it("counts an unsent import and merges what it sent before, without opening the import", async () => {
    const { pc, phone } = await twoOwners();
    await takeBags(pc, 1);
    const contacts = Array.from({ length: 250 }, (_, at) => aParty({ id: `c${at}`, name: "A".repeat(20_000) }));
    // The fault replaces itself at the first pull. The import is stored while that pull is held
    // up, and pushes fail from then on, so the bag is already sent while the 250 contacts stay
    // unsent in the same cycle.
    pc.line.fault = async (request) => {
      if (!request.includes("pull")) return undefined;
      pc.line.fault = (later) => (later.includes("push") ? "offline" : undefined);
      pc.biz.setState({ contacts });
      await pc.state.whenStored();
      return undefined;
    };
    // Watches the sizes of what is opened. The import is about 5 million letters, so opening it
    // would show as a call far above 100,000 bytes; counting and merging have to do without its
    // content.
    const decrypt = vi.spyOn(crypto.subtle, "decrypt");
    expect(await pc.sync()).toEqual(failed("OFFLINE"));
    const opened = decrypt.mock.calls.map(([, , sealed]) => sealed.byteLength);
    decrypt.mockRestore();
    expect(opened.filter((bytes) => bytes > 100_000)).toEqual([]);
    // The count is by record and not by entry: the import was stored in one step and still counts
    // as 250 waiting changes.
    expect(pc.state.liveSync.pending).toBe(250);

    pc.line.fault = () => undefined;
    await syncAll(pc, phone);
    expect(phone.state.contacts).toEqual(contacts);
    expect([pc, phone].map(({ state }) => state.products[0].stock)).toEqual([999, 999]);
  });

  it("sends an import of 40,000 items, which only its own device can undo, also after a power cut", async () => {
    const { pc, phone } = await twoOwners();
    // One product with a name of 20 million letters stands in for a long list, which makes the
    // undo data large without building the items one by one.
    const prev = { products: [aProduct({ name: "A".repeat(20_000_000) })], contacts: [], suppliers: [] };
    const added = { products: [], contacts: [], suppliers: [], sales: [] };
    const undo = { importData: { label: "list.xlsx", at: "2026-07-17", added, prev } };
    const line = {
      action: "data.import",
      module: "inventory",
      entityType: "import",
      entityId: "1",
      summary: "",
    } as const;
    const { id } = pc.state.addAuditLog({ ...line, undo });
    const undoOn = ({ state }: CloudDevice) => state.auditLogs.find((entry) => entry.id === id)!.undo;
    await bill(pc, 1);
    await syncAll(pc, phone);
    // The activity line travels to the phone but its undo data does not, so the phone has the line
    // with nothing to undo it by. The bill made after it still arrives, so the size of the undo
    // data holds nothing up.
    expect([booksOf(phone).stock, undoOn(phone)]).toEqual([999, undefined]);
    await reopen(pc);
    await syncAll(pc);
    expect(undoOn(pc)).toEqual(undo);
    // Null is the result of an undo that went through. The data for it must then be gone for good,
    // which is why it is looked for again after another cycle and a restart.
    expect(pc.state.undoActivity(id)).toBeNull();
    await syncAll(pc);
    await reopen(pc);
    expect(undoOn(pc)).toBeUndefined();
  });

  it("keeps what is changed while a page is on its way, and applies nothing after the lock", async () => {
    const { pc, phone } = await twoOwners();
    const price = ({ biz }: CloudDevice, to: number) =>
      biz.setState(({ products: [rice] }) => ({ products: [{ ...rice, price: to }] }));
    // Runs an action while the phone's pull is under way. The fault is taken off before the
    // action, so that requests which the action or the rest of the cycle makes are not caught
    // again.
    const duringPull = (act: () => unknown) => {
      phone.line.fault = async (request) => {
        if (!request.includes("pull")) return undefined;
        phone.line.fault = () => undefined;
        await act();
        return undefined;
      };
    };
    price(pc, 55);
    await bill(pc, 1);
    await syncAll(pc);
    duringPull(() => (price(phone, 60), bill(phone, 2)));
    await syncAll(phone, pc);
    // The price is a value and the later one holds, 60 over 55. The stock is a sum of moves, so
    // the bag sold on one device and the two on the other both count: 1000 - 1 - 2 = 997.
    for (const { state } of [pc, phone]) expect(state.products).toMatchObject([{ price: 60, stock: 997 }]);

    await bill(pc, 4);
    await syncAll(pc);
    duringPull(() => phone.state.lock());
    // The page arrives after the lock and must be dropped whole: the stock stays at 997. Nothing
    // is marked as received either, so the cycle after unlocking brings the 4 bags and gives 993.
    expect(await phone.sync()).toEqual(failed("BUSY"));
    expect(booksOf(phone).stock).toBe(997);
    await phone.state.unlock(OWNER.pin);
    await syncAll(phone);
    expect(booksOf(phone).stock).toBe(993);
  });

  it("passes a damaged entry, and counts its neighbours once", async () => {
    const { pc, phone, bizId } = await twoOwners();
    const { kid } = (await owner(`GET /api/sync/${bizId}/keys/*`)).keys[0];
    await bill(pc, 1);
    await syncAll(pc);
    // This text cannot be opened with the business key. It lies between two good entries, so a
    // device that stopped at it would miss the second bill, and one that began again before it
    // would count the first bill twice.
    const entries = [{ opId: "x:1", deviceId: "x", author: "owner", iv: "AAAAAAAAAAAAAAAA", data: "AAAA" }];
    expect(await owner(`POST /api/sync/${bizId}/push`, { kid, entries })).toMatchObject({ ok: true });
    await bill(pc, 2);
    await syncAll(pc, phone);
    await saveLater(phone);
    // An empty journal shows that the save has covered everything up to and past the damaged
    // entry. After the restart the books alone must tell that both bills are counted.
    expect(await journalOf(phone, bizId)).toEqual([]);
    await reopen(phone);
    await syncAll(phone);
    expect(booksOf(phone)).toEqual({ stock: 997, bills: ["INV-0001", "INV-0002"] });
  });

  it("sends the owner's bill though a member has used its name, and each device counts both entries", async () => {
    const { pc, phone, bizId } = await twoOwners();
    const ravi = await staffDevice(cloud);
    await bill(pc, 1);
    // Takes the sequence number of the entry that is not sent yet, since an entry's name is made
    // of the device's id and this number. The decoys must carry the same name and reach the server
    // before the bill does.
    const [{ seq }] = (await journalOf(pc, bizId)).filter(({ srv }) => srv === undefined);
    const key = ravi.state.chatSecret(bizId)!;
    const deviceId = pc.biz.platform.storage.get("ravelkit.liveDevice");
    const decoy = async (ops: object[]) => {
      const sealed = await createCipher().encryptWithKey(key, JSON.stringify(ops));
      const entries = [{ opId: `${deviceId}:${seq}`, deviceId, author: "owner", ...sealed }];
      expect(
        await cloud.as(RAVI)(`POST /api/sync/${bizId}/push`, { kid: await businessKeyId(key), entries }),
      ).toMatchObject({ ok: true });
    };
    await decoy([]);
    // The entry gives the stock as 990 where it was 1000, which is merged as a move of -10 and not
    // as the value 990. With the owner's own bag the books end at 1000 - 10 - 1 = 989.
    await decoy([{ k: "products", id: "p1", v: { id: "p1", stock: 990 }, f: ["stock"], was: { stock: 1000 } }]);
    // With the answer lost, the device has to recognise its own entry among those with the same
    // name. A mix-up would either drop the bill or count it a second time.
    pc.line.failNext(/push/, "lost");
    expect(await pc.sync()).toEqual(failed("OFFLINE"));
    await syncAll(pc, phone, ravi);
    await reopen(pc);
    await syncAll(pc);
    for (const device of [pc, phone, ravi]) expect(booksOf(device)).toEqual({ stock: 989, bills: ["INV-0001"] });
  });

  it("claims nothing for the empty business of a new device, and nothing under another account", async () => {
    const fresh = await cloudDevice(cloud, OWNER);
    await fresh.state.setupPin(OWNER.pin);
    await fresh.sync();
    // A business in which nothing has been entered sends no request at all, so a new device does
    // not take up a place on the server before its owner has joined or restored something.
    expect(fresh.line.requests).toEqual([]);

    const pc = await firstDevice(cloud, RICE);
    // The account is changed behind the running app. A refusal shows as an error, while being
    // signed out shows as sync being off, and in neither case is anything left pending.
    pc.platform.test.signInAs(RAVI);
    expect(await pc.sync()).toEqual(failed("FORBIDDEN"));
    expect(pc.state.liveSync).toEqual({ state: "error", error: "FORBIDDEN", pending: 0 });
    pc.platform.test.signInAs(null);
    expect(await pc.sync()).toEqual(failed("SIGNED_OUT"));
    expect(pc.state.liveSync).toEqual({ state: "off", pending: 0 });
  });

  async function loseLastEntry() {
    // Puts the server back by one entry, as after a crash. Both tables are cleared by the value of
    // last_seq, so the counter is lowered last. The subquery has to give a single row, so there
    // may be only one business in the database.
    const last = "(select last_seq from businesses)";
    for (const table of ["entries", "entry_prints"])
      await cloud.database.query(`delete from ${table} where seq = ${last}`);
    await cloud.database.query("update businesses set last_seq = last_seq - 1");
  }

  it.each([
    ["which its device has pulled back", () => undefined],
    ["whose device was cut off right after it", (pc: CloudDevice) => pc.line.failNext(/pull/)],
  ])("loses no bill to a server that has lost the last entry, %s", async (_, meanwhile) => {
    const { pc, phone } = await twoOwners();
    await bill(pc, 1);
    // Decides whether the device has seen its own bill come back from the server before the entry
    // is lost. It must send the bill again in both cases: 1000 - 1 - 2 - 4 = 993.
    meanwhile(pc);
    await pc.sync();
    await loseLastEntry();
    await cloud.startAgain();
    await Promise.all([bill(pc, 2), bill(phone, 4)]);
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.products[0].stock).toBe(993);
  });

  it("loses no bill that the server has lost when the upload of the snapshot with it fails once", async () => {
    const { pc, phone } = await twoOwners();
    await bill(pc, 1);
    await pc.sync();
    // The save clears the journal, so the first bill can no longer be sent as an entry and lives
    // only in the books. It can reach the server again only inside a snapshot, and the first
    // upload of that fails below.
    await saveLater(pc);
    await loseLastEntry();
    await cloud.startAgain();
    pc.line.failNext(/PUT .*snapshot/);
    await bill(pc, 2);
    await pc.sync();
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.products[0].stock).toBe(997);
  });

  it("loses no bill that the server has lost to the snapshot of a device that never had it", async () => {
    const { pc, phone } = await twoOwners();
    await bill(phone, 1);
    await phone.sync();
    // Keeps the PC from hearing of the phone's bill, while the phone does not hear of the PC's.
    // The server then loses both, and neither device's snapshot alone holds them all; only a merge
    // of the two gives 993.
    pc.line.failNext(/pull/);
    await bill(pc, 2);
    await pc.sync();
    await loseLastEntry();
    await loseLastEntry();
    await cloud.startAgain();
    await bill(phone, 4);
    await phone.sync();
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.products[0].stock).toBe(993);
  });

  async function fillLog({ biz }: CloudDevice) {
    // Copies an existing line a thousand times under the present time, which pushes out the lines
    // that tell of earlier bills. The log needs at least one line, so a bill has to come first,
    // and the clock should have moved on since it.
    const [line] = biz.getState().auditLogs;
    const timestamp = new Date().toISOString();
    biz.setState({ auditLogs: Array.from({ length: 1000 }, (_, at) => ({ ...line, id: `aud_${at}`, timestamp })) });
    await biz.getState().whenStored();
  }

  it("counts a bill once whose lines the snapshot's full activity log has let go of, and loses no later one", async () => {
    const { pc, phone } = await twoOwners();
    await bill(pc, 1);
    await syncAll(pc, phone);
    minutesPass(1);
    await fillLog(phone);
    await phone.sync();
    minutesPass(1);
    pc.line.failNext(/pull/);
    await bill(pc, 2);
    await pc.sync();
    // Three entries go: the first bill, the refilled log and the second bill. The phone's snapshot
    // holds the first without a line about it and lacks the second, and the PC has to tell these
    // apart to reach 1000 - 1 - 2 - 4 = 993.
    for (let entry = 0; entry < 3; entry++) await loseLastEntry();
    await cloud.startAgain();
    await bill(phone, 4);
    await phone.sync();
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.products[0].stock).toBe(993);
  });

  it.each([
    ["bill", (pc: CloudDevice) => bill(pc, 1)],
    [
      "bill of an earlier counter sale",
      async ({ state }: CloudDevice) => {
        const items = [anItem({ productId: "p1", name: "Rice", qty: 1, rate: 50 })];
        const saleId = state.addSale(aSale({ lines: [{ productId: "p1", name: "Rice", qty: 1, price: 50 }] }));
        // The sale is stored before the invoice is made, so the two are separate entries of
        // different age, unlike a bill that is made in one step.
        await state.whenStored();
        state.addInvoice({ date: "2026-07-17", billTo: "Gupta", taxType: "cgst-sgst", items, saleId });
      },
    ],
  ])("brings no deleted %s back whose lines the snapshot's full activity log has let go of", async (_, make) => {
    const { pc, phone } = await twoOwners();
    await make(pc);
    await syncAll(pc, phone);
    minutesPass(1);
    // With true the sale is deleted along with its invoice and its bag goes back. The PC still
    // holds the bill when the server loses the deletion, and must not take its absence from the
    // snapshot for a loss: only 2 and 4 bags are gone, which leaves 994.
    phone.state.deleteInvoice(phone.state.invoices[0].id, true);
    await fillLog(phone);
    await phone.sync();
    minutesPass(1);
    pc.line.failNext(/pull/);
    await bill(pc, 2);
    await pc.sync();
    for (let entry = 0; entry < 3; entry++) await loseLastEntry();
    await cloud.startAgain();
    await bill(phone, 4);
    await phone.sync();
    await syncAll(pc, phone);
    for (const device of [pc, phone]) expect(booksOf(device)).toEqual({ stock: 994, bills: ["INV-0002", "INV-A0001"] });
  });

  it("loses no bill that is older than the full activity log of a snapshot that never had it", async () => {
    const { pc, phone } = await twoOwners();
    await bill(phone, 1);
    await phone.sync();
    pc.line.failNext(/pull/);
    await bill(pc, 2);
    await pc.sync();
    for (let entry = 0; entry < 2; entry++) await loseLastEntry();
    await cloud.startAgain();
    // Makes each line of the full log younger than both bills. A missing line therefore proves
    // nothing about the PC's bill, which this snapshot never had, and the bill has to be sent
    // again to reach 993.
    minutesPass(1);
    await fillLog(phone);
    await bill(phone, 4);
    await phone.sync();
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.products[0].stock).toBe(993);
  });

  it("loses no bill of which a member of staff has sent a change alone", async () => {
    const { pc, phone } = await twoOwners();
    const ravis = await staffDevice(cloud);
    await syncAll(pc, phone, ravis);
    await bill(phone, 1);
    await phone.sync();
    pc.line.failNext(/pull/);
    await bill(pc, 2);
    await pc.sync();
    await ravis.sync();
    for (let entry = 0; entry < 2; entry++) await loseLastEntry();
    await cloud.startAgain();
    minutesPass(1);
    await fillLog(phone);
    const { id } = ravis.state.invoices.find(({ no }) => no === "INV-0001")!;
    // This sends a change to the invoice and not the bill itself. The phone never had that bill,
    // so hearing of its invoice must not pass for having its goods: 1000 - 1 - 2 = 997 needs the
    // PC's own entry.
    ravis.state.setInvoiceEDoc(id, { ewbNo: "123456789012" });
    for (const device of [ravis, phone, phone, pc]) await device.sync();
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.products[0].stock).toBe(997);
  });

  it("brings no older price back that the server has lost when the owner restores by hand", async () => {
    const { pc, phone } = await twoOwners();
    pc.state.updateProduct("p1", { price: 55 });
    await pc.sync();
    await loseLastEntry();
    await cloud.startAgain();
    phone.state.updateProduct("p1", { price: 60 });
    // Without a snapshot on the server the phone's cycle uploads its own, with the price of 60.
    // The PC restores from that, and its lost 55 is older and may not be sent over it.
    await cloud.database.query("delete from snapshots");
    await phone.sync();
    expect(await pc.biz.liveSync.restore()).toEqual({ ok: true });
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.products[0].price).toBe(60);
  });

  it("brings back a business that the server has lost whole", async () => {
    const { pc, phone } = await twoOwners();
    await bill(pc, 1);
    await syncAll(pc, phone);
    // The bill of 1 bag now exists on the two devices only, and those of 2 and 4 are unsent. Both
    // must start the business again without counting the shared bill twice, which gives 993.
    for (const table of ["businesses", "devices", "entries", "entry_prints", "snapshots"])
      await cloud.database.query(`delete from ${table}`);
    await Promise.all([bill(pc, 2), bill(phone, 4)]);
    // The first cycle of each finds out.
    for (const device of [pc, phone]) await device.sync();
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.products[0].stock).toBe(993);
  });
});

describe("a deletion that crosses another device's work", () => {
  // With no tax a bag is worth exactly 50, so 3 bags taken back make the 150 that the figures
  // below show as returned.
  const rice = (qty: number) => [anItem({ productId: "p1", name: "Rice", qty, rate: 50, gstRate: 0 })];
  const date = "2026-07-17";

  /** Three devices that know of 100 bags bought and 20 sent back, 10 sold on credit and 3 taken back. */
  async function tradedShop() {
    const { pc, phone } = await twoOwners();
    const devices = [pc, phone, await staffDevice(cloud)];
    // The stock runs 1000 + 100 - 20 - 10 + 3 = 1073 with four lines in the stock log. The tests
    // below start from these figures, which all three devices share after the last cycle here.
    const billId = pc.state.addPurchaseBill({ supplierId: "s1", date, items: rice(100), total: 5000, paidNow: 0 });
    pc.state.addDebitNote({ billId, date, items: rice(20) });
    await bill(pc, 10);
    pc.state.addCreditNote({ invoiceId: pc.state.invoices[0].id, date, items: rice(3), restock: true });
    await syncAll(...devices);
    return devices;
  }

  async function expectEverywhere(devices: CloudDevice[], figures: object) {
    await syncAll(...devices);
    // The phone is read from its disk between two rounds, so a move that is counted again after a
    // restart shows as well.
    await reopen(devices[1]);
    await syncAll(...devices);
    for (const { state } of devices) {
      const [{ stock, stockLog }] = state.products;
      const { saleId, paidAmount } = state.invoices[0];
      const sale = state.sales.find(({ id }) => id === saleId);
      // An entry left out of the figures means undefined, since toEqual treats the two alike.
      // Figures without a returned amount therefore expect the sale to be gone.
      expect({ stock, moves: stockLog?.length, returned: sale?.returned, paidAmount }).toEqual(figures);
    }
  }

  // From 1073, the sale gives back the 7 bags still out (1080), the return takes its 3 away
  // (1070), the purchase takes the 80 that were kept (993), and the debit note brings its 20 back
  // (1093). The number is how many devices delete; with 2 the staff device is left out.
  it.each<[string, number, (state: BizState) => void, object]>([
    ["sale", 3, (state) => state.deleteSale(state.sales[0].id), { stock: 1080 }],
    ["return", 3, (state) => state.deleteCreditNote(state.creditNotes[0].id), { stock: 1070, returned: 0 }],
    ["purchase", 2, (state) => state.deletePurchaseBill(state.purchaseBills[0].id), { stock: 993, returned: 150 }],
    ["debit note", 2, (state) => state.deleteDebitNote(state.debitNotes[0].id), { stock: 1093, returned: 150 }],
  ])("moves the goods of a %s once that %i devices delete", async (_, count, remove, figures) => {
    const devices = await tradedShop();
    // Each device deletes before it hears of the others, so each has moved the goods in its own
    // books. The merge must leave one such move, the fifth line of the log.
    for (const { state } of devices.slice(0, count)) remove(state);
    await expectEverywhere(devices, { moves: 5, paidAmount: 0, ...figures });
  });

  it.each<[string, (state: BizState) => unknown, (state: BizState) => void, object]>([
    [
      "a return",
      (state) => state.addCreditNote({ invoiceId: state.invoices[0].id, date, items: rice(2), restock: true }),
      (state) => state.deleteSale(state.sales[0].id),
      { stock: 1080 },
    ],
    [
      "a debit note",
      (state) => state.addDebitNote({ billId: state.purchaseBills[0].id, date, items: rice(5) }),
      (state) => state.deletePurchaseBill(state.purchaseBills[0].id),
      { stock: 993, returned: 150 },
    ],
  ])(
    "moves the goods of %s once whose bill a device deletes that has not heard of it",
    async (_, note, remove, figures) => {
      const [pc, phone, staff] = await tradedShop();
      note(phone.state);
      await syncAll(phone);
      // The PC deletes without knowing of the note that the phone has sent. For the return, the
      // sale gives back 10 - 3 = 7 by its count, and the 2 bags the phone took back must not come
      // on top: 1080 is the stock as if nothing had been sold.
      remove(pc.state);
      await expectEverywhere([pc, phone, staff], { moves: 5, paidAmount: 0, ...figures });
    },
  );

  it("moves the goods of a debit note once that finds its purchase deleted", async () => {
    const [pc, phone, staff] = await tradedShop();
    const [{ id: billId }] = pc.state.purchaseBills;
    pc.state.deletePurchaseBill(billId);
    phone.state.addDebitNote({ billId, date, items: rice(5) });
    // The purchase is gone with its 80 bags, so a debit note against it has nothing left to send
    // back: 1073 - 80 = 993, and not 988.
    await expectEverywhere([pc, phone, staff], { stock: 993, moves: 5, returned: 150, paidAmount: 0 });
  });

  it.each([
    ["before", 0],
    ["between", 1],
    ["after", 2],
  ])("moves no goods for a debit note that is made and deleted, with its purchase deleted %s", async (_, place) => {
    const [pc, phone, staff] = await tradedShop();
    const [{ id: billId }] = pc.state.purchaseBills;
    const steps = [
      () => phone.state.addDebitNote({ billId, date, items: rice(5) }),
      () => phone.state.deleteDebitNote(phone.state.debitNotes[0].id),
    ];
    // The place tells how many of the phone's two steps come before the purchase is deleted. The
    // steps left over run before the phone's next cycle, so it makes them without having heard of
    // the deletion.
    for (const step of steps.slice(0, place)) step();
    await syncAll(phone);
    pc.state.deletePurchaseBill(billId);
    await syncAll(pc);
    for (const step of steps.slice(place)) step();
    // The PC takes part twice, because its first turn comes before the phone has sent its last
    // steps.
    await syncAll(pc, phone, staff, pc);
    expect([pc, phone, staff].map((device) => booksOf(device).stock)).toEqual([993, 993, 993]);
  });

  it("moves no goods twice for bills deleted at one stroke, on a device that starts from a snapshot", async () => {
    const [pc, phone, staff] = await tradedShop();
    for (const device of [pc, phone]) {
      device.state.deleteSale(device.state.sales[0].id);
      device.state.deletePurchaseBill(device.state.purchaseBills[0].id);
    }
    await syncAll(pc);
    await trimServer(pc);
    const fetched = watch(phone, /GET .*snapshot/);
    await syncAll(phone);
    // The phone's unsent deletions are the same two that the snapshot already contains. Applied on
    // top of it they would move 7 and 80 bags again, while the right stock is 1073 + 7 - 80 =
    // 1000.
    expect([fetched().length, booksOf(phone).stock]).toEqual([1, 1000]);
    await expectEverywhere([pc, phone, staff], { stock: 1000, moves: 6, paidAmount: 0 });
  });

  it.each([
    ["before", 0],
    ["after", 1],
  ])("moves the goods of a return once that is deleted %s its sale", async (_, first) => {
    const devices = await tradedShop();
    const [pc, phone] = devices;
    pc.state.deleteCreditNote(pc.state.creditNotes[0].id);
    phone.state.deleteSale(phone.state.sales[0].id);
    // Whoever syncs here is first on the server, and the other deletion becomes the later one.
    await syncAll(devices[first]);
    // The later one holds: deleting the return changes the sale, and so brings it back.
    const figures = first ? { stock: 1070, returned: 0 } : { stock: 1080 };
    await expectEverywhere(devices, { moves: 5, paidAmount: 0, ...figures });
  });

  it("moves the goods of a sale once that two delete, wherever the power is cut in the merge", async () => {
    const { pc, phone } = await twoOwners();
    // Cuts the power one write later in each round until a cycle gets through whole, so the places
    // in the merge where it can break off are tried one after the other. Each round ends at 1000
    // again and needs a fresh sale to delete.
    for (let writes = 1, isDone = false; !isDone; writes++) {
      await bill(pc, 10);
      await syncAll(pc, phone);
      for (const { state } of [pc, phone]) state.deleteSale(state.sales[0].id);
      await syncAll(pc);
      // The phone's own deletion must be on the disk first, or its writes would be counted and the
      // cut would fall before the merge.
      await phone.state.whenStored();
      phone.platform.test.stopAfterWrites(writes);
      isDone = (await phone.sync()).ok;
      await reopen(phone);
      await syncAll(phone, pc);
      expect([booksOf(pc).stock, booksOf(phone).stock]).toEqual([1000, 1000]);
    }
  });

  it("moves the goods of a debit note once that is hidden from who deletes its purchase", async () => {
    const [pc, phone, staff] = await tradedShop();
    const billId = staff.state.addPurchaseBill({ supplierId: "s1", date, items: rice(50), total: 2500, paidNow: 0 });
    await syncAll(staff, pc);
    pc.state.addDebitNote({ billId, date, items: rice(5) });
    await syncAll(pc, staff);
    staff.state.deletePurchaseBill(billId);
    // The staff device takes all 50 bags back out, as it does not know that 5 were already
    // returned. The merge must put those 5 right: 1073 + 50 - 50 = 1073, with the purchase and its
    // deletion as the two further lines.
    await expectEverywhere([pc, phone, staff], { stock: 1073, moves: 6, returned: 150, paidAmount: 0 });
  });

  it("counts a return again when a payment brings back the sale that was deleted without it", async () => {
    const [pc, phone, staff] = await tradedShop();
    const [{ id: saleId }] = pc.state.sales;
    phone.state.addCreditNote({ saleId, date, items: rice(2), restock: true });
    await syncAll(phone);
    pc.state.deleteSale(saleId);
    await syncAll(pc);
    // The payment is made later than the deletion and brings the sale back. Its goods leave again
    // and both returns count: 1000 + 80 - 10 + 3 + 2 = 1075, with 5 bags worth 250 returned.
    phone.state.addSalePayment(saleId, { date, amount: 100, mode: "cash" });
    await syncAll(phone);
    await expectEverywhere([pc, phone, staff], { stock: 1075, moves: 5, returned: 250, paidAmount: 100 });
  });

  it.each([
    ["sale", "first", 0],
    ["sale", "between", 1],
    ["sale", "last", 2],
    ["invoice", "first", 0],
    ["invoice", "between", 1],
    ["invoice", "last", 2],
  ])("keeps payments that the deletion of their %s did not know of, when it comes %s", async (what, _, place) => {
    const devices = await tradedShop();
    const [pc, phone, staff] = devices;
    const [{ id, invoiceId }] = pc.state.sales;
    if (what === "sale") pc.state.deleteSale(id);
    else pc.state.deleteInvoice(invoiceId!, true);
    phone.state.addSalePayment(id, { date, amount: 100, mode: "cash" });
    staff.state.addSalePayment(id, { date, amount: 40, mode: "cash" });
    // Inserts the PC before, between or after the two devices that took money. Whatever the order,
    // the sale stands with 100 + 40 = 140 paid, and the four log lines show that the deletion left
    // no move behind.
    await syncAll(...[phone, staff].toSpliced(place, 0, pc));
    await expectEverywhere(devices, { stock: 1073, moves: 4, returned: 150, paidAmount: 140 });
  });

  it("owes a cheque that bounced on one device while another collected the rest of its bill", async () => {
    const devices = await tradedShop();
    const [pc, phone] = devices;
    const [{ id }] = pc.state.sales;
    // The sale is worth 500 and 150 was returned, so 350 is owed at first. The balance of the sale
    // and the amount paid on the invoice are checked together, as both have to follow each
    // payment.
    const expectOwed = async (owed: number, paidAmount: number) => {
      await syncAll(...devices);
      for (const { state } of devices)
        expect([saleBalance(state.sales[0]), state.invoices[0].paidAmount]).toEqual([owed, paidAmount]);
    };
    const cheque = { no: "004512", date, status: "pending" } as const;
    pc.state.addSalePayment(id, { date, amount: 100, mode: "cheque", group: "rcpt_1", cheque });
    await expectOwed(250, 100);
    pc.state.addSalePayment(id, { date, amount: 250, mode: "cash" });
    // The bounce takes back the 100 of the cheque while the PC's 250 in cash stay, so 350 - 250 =
    // 100 is owed again.
    phone.state.setChequeStatus("rcpt_1", "bounced", date);
    await expectOwed(100, 250);
    // Deleting the return adds its 150 to what is owed, and the phone collects 40 at the same
    // time: 100 + 150 - 40 = 210, with 290 paid.
    pc.state.deleteCreditNote(pc.state.creditNotes[0].id);
    phone.state.addSalePayment(id, { date, amount: 40, mode: "cash" });
    await expectOwed(210, 290);
  });

  it.each([
    ["before", 0],
    ["after", 1],
  ])("has one invoice of a sale that was billed anew %s another device took money on it", async (_, place) => {
    const devices = await tradedShop();
    const [pc, phone, staff] = devices;
    const [{ id: saleId, invoiceId }] = pc.state.sales;
    // Without the second argument only the invoice goes and the sale stays, ready to be billed
    // anew. The sale is then pointed at the new invoice, while the phone still books its payment
    // against the old one.
    pc.state.deleteInvoice(invoiceId!);
    const anew = pc.state.addInvoice({ ...phone.state.invoices[0], saleId });
    pc.state.updateSale(saleId, { invoiceId: anew.id });
    phone.state.addSalePayment(saleId, { date, amount: 100, mode: "cash" });
    // The phone's payment reaches the server before or after the new invoice. It must end up on
    // that one as 100 paid and may not bring the old invoice back.
    await syncAll(...[phone, staff].toSpliced(place, 0, pc));
    await expectEverywhere(devices, { stock: 1073, moves: 4, returned: 150, paidAmount: 100 });
    for (const { state } of devices) expect(state.invoices.map(({ no }) => no)).toEqual([anew.no]);
  });
});

describe("a snapshot", () => {
  it("starts an erased device, which counts its own earlier bills like anybody's", async () => {
    const { pc, phone, bizId } = await twoOwners();
    await billAndErase(phone, bizId, 3);
    await openAsOwner(phone, bizId);
    await syncAll(phone);
    // The erased phone knows its earlier bill only from the server. It must count it like one from
    // another device and still number behind it: 1000 - 3 - 1 = 996.
    expect(await bill(phone, 1)).toBe("INV-A0002");
    await syncAll(phone, pc);
    for (const device of [pc, phone])
      expect(booksOf(device)).toEqual({ stock: 996, bills: ["INV-A0001", "INV-A0002"] });
  });

  it("takes a device back whose entries are trimmed, with a bill whose reply was lost and one that is unsent", async () => {
    const { pc, phone } = await twoOwners();
    await bill(phone, 1);
    phone.line.failNext(/push/, "lost");
    await phone.sync();
    await bill(phone, 2);
    // Saving clears from the journal what it can and leaves a device with two open bills: one that
    // the server has without the phone knowing it, and one that it never got.
    await saveLater(phone);
    await bill(pc, 4);
    await syncAll(pc);
    await trimServer(pc);
    const fetched = watch(phone, /GET .*snapshot/);
    await syncAll(phone, pc);
    // The entries the phone would need are trimmed, so it takes the snapshot. That already holds
    // its first bill but not its second, and only the second may be added: 1000 - 4 - 1 - 2 = 993.
    expect(fetched()).toHaveLength(1);
    await reopen(phone);
    for (const device of [pc, phone])
      expect(booksOf(device)).toEqual({ stock: 993, bills: ["INV-0001", "INV-A0001", "INV-A0002"] });
  });

  it("leaves the goods of a bill counted that the disk refused while it came", async () => {
    const { pc, phone } = await twoOwners();
    // The bill is made while the snapshot is on its way and the disk takes no writes, so for a
    // moment it exists in memory alone. Putting the restored books in its place would lose its 3
    // bags.
    pc.line.fault = async (request) => {
      if (!/GET .*snapshot/.test(request)) return undefined;
      pc.disk.fill();
      await bill(pc, 3);
      pc.disk.free();
      return undefined;
    };
    expect(await pc.biz.liveSync.restore()).toEqual({ ok: true });
    await syncAll(pc, phone);
    for (const device of [pc, phone]) expect(booksOf(device)).toEqual({ stock: 997, bills: ["INV-0001"] });
  });

  it("holds no unsent bill, goes up again when the server has none, and holds up no bill", async () => {
    const { pc, phone, bizId } = await twoOwners();
    const uploads = watch(pc, /PUT .*snapshot/);
    minutesPass(2 * 24 * 60);
    await syncAll(pc);
    // Two days alone cause no upload as long as the books have not changed.
    expect(uploads()).toEqual([]);

    await bill(pc, 1);
    await syncAll(pc);
    await cloud.database.query("delete from snapshots");
    // Holds the upload back and hands out the function that releases it, so the test can go on
    // while the snapshot hangs. A bill made meanwhile must reach the phone, which then reads 1000
    // - 1 - 2 = 997.
    const letThrough = await new Promise<(fault: undefined) => void>((onUpload) => {
      pc.line.fault = (request) => (request.includes("snapshot") ? new Promise((go) => onUpload(go)) : undefined);
      void pc.biz.liveSync.syncNow();
    });
    await bill(pc, 2);
    expect(await pc.biz.liveSync.syncNow()).toEqual({ ok: true });
    await phone.biz.liveSync.syncNow();
    expect(booksOf(phone).stock).toBe(997);
    pc.line.fault = () => undefined;
    letThrough(undefined);
    await pc.biz.liveSync.idle();

    // Billed between the end of a cycle and the save that becomes the snapshot.
    await phone.biz.liveSync.idle();
    await cloud.database.query("delete from snapshots");
    const early = watch(pc, /PUT .*snapshot/);
    pc.line.fault = (request) => (request.includes("push") ? "offline" : undefined);
    // Waits for the very moment a cycle ends and bills 4 bags right then. It unsubscribes first,
    // as the bill changes the state again and would call it anew. Since pushes fail, the books now
    // hold an unsent bill and may not go up as a snapshot.
    const stop = pc.biz.subscribe(({ liveSync }, before) => {
      if (liveSync.state !== "synced" || before.liveSync.state !== "syncing") return;
      stop();
      void bill(pc, 4);
    });
    await pc.biz.liveSync.syncNow();
    await pc.biz.liveSync.idle();
    expect(early()).toEqual([]);
    pc.line.fault = () => undefined;
    await syncAll(pc);
    expect(booksOf(await ownerDevice(cloud, bizId))).toEqual({
      stock: 993,
      bills: ["INV-0001", "INV-0002", "INV-0003"],
    });
  });

  it("is waited for, and one below what a device holds is refused", async () => {
    const { pc, phone, bizId } = await twoOwners();
    await bill(pc, 1);
    await syncAll(pc, phone);
    // The server was put back from a backup.
    await cloud.database.query("update businesses set last_seq = last_seq - 1");
    // The server's last number is now below what the phone has received, so what it offers is
    // older than the phone's books. The cycle fails and the stock stays at 999.
    expect(await phone.sync()).toEqual(failed("RESYNC"));
    expect(booksOf(phone).stock).toBe(999);

    await cloud.database.query("update businesses set last_seq = last_seq + 1");
    await cloud.database.query("delete from snapshots");
    const late = await cloudDevice(cloud, OWNER);
    await openAsOwner(late, bizId);
    // An answer that does not come from the server itself is reported as being offline. Only a
    // real answer without a snapshot tells the new device to wait for one that has the books.
    late.line.fault = (request) => (/pull|push/.test(request) ? "page" : undefined);
    expect(await late.sync()).toEqual(failed("OFFLINE"));
    late.line.fault = () => undefined;
    expect(await late.sync()).toEqual(failed("WAIT_MAIN"));
    await syncAll(pc, late);
    expect(booksOf(late).stock).toBe(999);
  });

  it("that staff took over on the owner's PC opens for the owner too, with his unsent and sealed records", async () => {
    const { pc, phone } = await twoOwners();
    const buy = ({ biz }: CloudDevice, id: string) =>
      biz.setState(({ purchaseBills }) => ({
        purchaseBills: [{ id, date: "2026-07-17", items: [], total: 4000 }, ...purchaseBills],
      }));
    const bought = ({ state }: CloudDevice) => state.purchaseBills.map(({ id }) => id).toSorted();
    // The three purchases take different ways: this one is unsent on the PC when it is locked,
    // pur2 ends up in the phone's snapshot, and pur3 comes after it as an entry.
    buy(pc, "pur1");
    pc.state.lock();
    buy(phone, "pur2");
    await bill(phone, 1);
    await syncAll(phone);
    await trimServer(phone);
    buy(phone, "pur3");
    await syncAll(phone);

    expect(await enterAsStaff(pc)).toBe(true);
    await syncAll(pc);
    // Staff get the stock from the snapshot but see none of the purchases. Those have to be kept
    // on the PC in sealed form, since the PC still holds one that no other device has.
    expect([booksOf(pc).stock, bought(pc)]).toEqual([999, []]);
    await bill(pc, 2);
    await reopen(pc);
    // The owner finds all three purchases as soon as he unlocks, before any further cycle: his own
    // unsent one and the two that came while staff had the PC open.
    expect([booksOf(pc).stock, bought(pc), pc.state.syncNote]).toEqual([997, ["pur1", "pur2", "pur3"], null]);
    const fetched = watch(pc, /GET .*snapshot/);
    await syncAll(pc, phone);
    expect(fetched()).toHaveLength(1);
    for (const device of [pc, phone])
      expect([booksOf(device).stock, bought(device)]).toEqual([997, ["pur1", "pur2", "pur3"]]);
  });

  it("keeps hours of own work at the first join, back to the last agreement with the cloud copy", async () => {
    const pc = await firstDevice(cloud, RICE);
    const phone = await cloudDevice(cloud, OWNER);
    await openAsOwner(phone, pc.bizId);
    phone.biz.setState({ ...RICE, session: { kind: "owner" } });
    // Marks the present moment as the last agreement with the cloud copy. The bill has to come
    // after it, as only later work counts as the phone's own at the join: 7 bags at a cost of 40
    // give the 280 below.
    await createSyncBases(phone.platform.databases).write(pc.bizId, {
      at: "",
      syncedAt: new Date().toISOString(),
      uid: OWNER.uid,
    });
    await bill(phone, 7);
    await saveLater(phone);
    await syncAll(phone, pc);
    for (const device of [pc, phone]) expect(booksOf(device)).toEqual({ stock: 993, bills: ["INV-0001"] });
    expect(pc.state.sales).toMatchObject([{ cost: 280 }]);
  });

  it("comes again for a business that was left before its bills were stored", async () => {
    const pc = await firstDevice(cloud, RICE);
    await bill(pc, 1);
    await syncAll(pc);
    const phone = await cloudDevice(cloud, OWNER);
    await openAsOwner(phone, pc.bizId);
    const other = await phone.state.createBusiness({ name: "Titli Sweets" });
    await phone.state.switchBusiness(pc.bizId);

    let leaving: Promise<boolean> | undefined;
    phone.line.fault = async (request) => {
      // Leaves the business once only, at the first pull that starts behind an entry; the other
      // requests pass untouched.
      if (leaving || !/pull\?after=[1-9]/.test(request)) return undefined;
      // The bills arrive while the books that are left are being sealed.
      const { encrypt } = crypto.subtle;
      const sealing = vi.spyOn(crypto.subtle, "encrypt").mockImplementationOnce(async (...books) => {
        await vi.waitUntil(() => phone.state.invoices.length > 0);
        return encrypt(...books);
      });
      leaving = phone.state.switchBusiness(other);
      // Waits only until the sealing has begun. Awaiting the switch itself here would never end,
      // because the sealing waits for the bills and those come with the very reply that this
      // function holds up.
      await vi.waitUntil(() => sealing.mock.calls.length > 0);
      sealing.mockRestore();
      return undefined;
    };
    await phone.sync();
    expect(await leaving).toBe(true);
    await phone.state.switchBusiness(pc.bizId);
    await syncAll(phone);
    expect(booksOf(phone)).toEqual({ stock: 999, bills: ["INV-0001"] });
  });

  it("comes from one device only, when two join an empty server at the same moment", async () => {
    const [pc, phone] = [await cloudDevice(cloud, OWNER), await cloudDevice(cloud, OWNER)];
    for (const device of [pc, phone]) {
      await openAsOwner(device, "biz1");
      device.biz.setState(RICE);
      await device.state.whenStored();
    }
    await bill(pc, 1);
    await saveLater(pc);
    await saveLater(phone);
    await bill(phone, 2);
    // The phone has found the server empty, and the PC joins before it sends anything.
    phone.line.fault = async (request) => {
      if (!request.includes("push")) return;
      phone.line.fault = () => undefined;
      await syncAll(pc);
    };
    await phone.sync();
    await syncAll(pc, phone);
    // Both devices start from the same 1000 bags, and one of them has to give up its own start for
    // the other's. Its bill must survive that, so both show 1000 - 1 - 2 = 997 with two sales.
    for (const device of [pc, phone]) expect([booksOf(device).stock, device.state.sales.length]).toEqual([997, 2]);
  });

  it("that has a bill from the cloud copy does not get it again at its maker's first join", async () => {
    const phone = await cloudDevice(cloud, OWNER);
    await openAsOwner(phone, "biz1");
    phone.biz.setState(RICE);
    await saveLater(phone);
    await saveLater(phone);
    await bill(phone, 7);
    const pc = await cloudDevice(cloud, OWNER);
    await openAsOwner(pc, "biz1");
    // Puts the phone's saved books on the PC, like a cloud copy that already has the bill of 7
    // bags. The phone still holds that bill as unsent when it joins, and sending it must not lower
    // the stock again: 1000 - 7 - 2 = 991.
    pc.biz.setState(persistedDocument(phone.state));
    await syncAll(pc);
    await bill(phone, 2);
    await syncAll(phone, pc);
    await reopen(phone);
    for (const device of [pc, phone]) expect(booksOf(device)).toEqual({ stock: 991, bills: ["INV-0001", "INV-0002"] });
  });

  it.each<[string, (device: CloudDevice) => unknown]>([
    [
      "its line of the stock log",
      ({ biz }) =>
        biz.setState(({ products: [rice] }) => ({
          products: [{ ...rice, ...applyMove(rice, { delta: -1, reason: "adjust" }) }],
        })),
    ],
    [
      "its age alone",
      async (device) => {
        await takeBags(device, 1);
        minutesPass(1);
        // This move has no line in the stock log, so only its time can tell that the copy contains
        // it: it was made a minute before the agreement written here.
        const base = { at: "", syncedAt: new Date().toISOString(), uid: OWNER.uid };
        await createSyncBases(device.platform.databases).write("biz1", base);
      },
    ],
  ])("that has an unlogged move from the cloud copy is told so by %s", async (_, takeBag) => {
    const phone = await cloudDevice(cloud, OWNER);
    await openAsOwner(phone, "biz1");
    phone.biz.setState(RICE);
    await saveLater(phone);
    await saveLater(phone);
    await takeBag(phone);
    const pc = await cloudDevice(cloud, OWNER);
    await openAsOwner(pc, "biz1");
    pc.biz.setState(persistedDocument(phone.state));
    await syncAll(pc);
    minutesPass(1);
    await takeBags(phone, 2);
    await syncAll(phone, pc);
    // The bag in the copy counts once and the two taken after it are added: 1000 - 1 - 2 = 997.
    // Counted again at the phone's join, it would give 996.
    expect([booksOf(pc).stock, booksOf(phone).stock]).toEqual([997, 997]);
  });

  it("and the other device's key are taken over whole, wherever the power is cut", async () => {
    const pc = await firstDevice(cloud, RICE);
    for (let writes = 1, isDone = false; !isDone; writes++) {
      const phone = await cloudDevice(cloud, OWNER);
      await openAsOwner(phone, pc.bizId);
      phone.biz.setState({ ...RICE, session: { kind: "owner" } });
      await bill(phone, 1);
      const { storage } = phone.biz.platform;
      const businessKey = () => phone.state.chatSecret(pc.bizId);
      // Sealed with the phone's own business key, which the join replaces by the PC's. Wherever
      // the power is cut, the secret and the key that the device holds afterwards must still fit
      // together.
      storage.set(websiteKeySlot(pc.bizId), await sealSecret(businessKey()!, "its website"));
      phone.platform.test.stopAfterWrites(writes);
      isDone = (await phone.sync()).ok;
      await reopen(phone);
      expect(await openSecret(businessKey(), storage.get(websiteKeySlot(pc.bizId)))).toBe("its website");
      await syncAll(phone, pc);
      // Each round joins a new phone with one bill of one bag, so after the round with that number
      // of writes just as many bags are gone. A bill lost or counted twice at some cut would shift
      // the sum.
      expect([phone.state.products[0].stock, pc.state.products[0].stock]).toEqual([1000 - writes, 1000 - writes]);
      expect(pc.state.sales[0].cost).toBe(40);
    }
  });
});

describe("the owner's key", () => {
  it("is adopted only with the same PIN, together with the logins made with it", async () => {
    const pc = await firstDevice(cloud, RICE);
    const phone = await cloudDevice(cloud, OWNER);
    await openAsOwner(phone, pc.bizId, "771204");
    phone.biz.setState({ staff: [{ id: MEENA.staffId, name: "Meena", status: "active" }] });
    await phone.state.setStaffLogin(MEENA.staffId, MEENA.email, MEENA.pin, []);
    // The phone has made a business key of its own under another PIN. It cannot open the PC's key
    // with that, so the join stops before anything is taken over.
    expect(await phone.sync()).toEqual(failed("OTHER_PIN"));

    await phone.state.changeOwnerPin(OWNER.pin);
    await syncAll(phone);
    expect(phone.state.syncNote).toEqual({
      text: "Set the staff login again for Meena: this device now uses the business key from your other device.",
      dupes: [],
    });
    // The login that was made on the phone belonged to the key that is given up, so it is not
    // carried over and the note asks for it again. Ravi's, made with the adopted key, now works on
    // the phone as well.
    expect(await membersOf(pc.bizId)).toEqual(["st1"]);
    expect(deviceSeries(phone.biz.platform.storage, pc.bizId)).toBe("A");
    phone.state.lock();
    expect([await enterAsStaff(phone, MEENA), await enterAsStaff(phone, RAVI)]).toEqual([false, true]);
  });

  it("is refused when it is not the one that its id names", async () => {
    const pc = await firstDevice(cloud, RICE);
    const { holder: _, ...key } = (await owner(`GET /api/sync/${pc.bizId}/keys/*`)).keys[0];
    // Files the right sealed key under the id of a different one. The PIN opens it, but the id
    // worked out from its content does not match, and the device refuses it.
    await cloud.database.query("update businesses set owner_key = $1", [
      JSON.stringify({ ...key, kid: await businessKeyId("other") }),
    ]);
    const phone = await cloudDevice(cloud, OWNER);
    await openAsOwner(phone, pc.bizId);
    expect(await phone.sync()).toEqual(failed("KEY_CHECK"));
  });

  it("that seals the owner's fields anew counts a bill once whose reply was lost before", async () => {
    const { pc, phone, bizId } = await twoOwners();
    await bill(pc, 1);
    pc.line.failNext(/push/, "lost");
    expect(await pc.sync()).toEqual(failed("OFFLINE"));
    const key = pc.state.chatSecret(bizId)!;
    const salt = newSalt();
    // The business key stays and the second half is new. The bill goes out again with the owner's
    // fields sealed differently, so it is not the same data as the first time and must still be
    // recognised as the same bill.
    const sealed = await createCipher(QUICK_ROUNDS).encryptVault(OWNER.pin, salt, joinKeys(key, randomKeyB64()));
    const body = { kid: await businessKeyId(key), salt, ...sealed, replace: true };
    expect(await owner(`PUT /api/sync/${bizId}/keys/owner`, body)).toMatchObject({ ok: true });
    await reopen(pc);
    await syncAll(pc, phone);
    // The snapshot is vouched for anew too, or no further device would take it over.
    const late = await ownerDevice(cloud, bizId);
    for (const device of [pc, phone, late]) expect(booksOf(device)).toEqual({ stock: 999, bills: ["INV-0001"] });
  });

  it("goes up under a new PIN for every business, also after a failure and a restart", async () => {
    const { pc, phone, bizId } = await twoOwners();
    const second = await pc.state.createBusiness({ name: "Sri Agencies" });
    await syncAll(pc);
    await pc.state.changeOwnerPin("771204");
    // Only the upload of the owner's key fails. The new PIN already holds on the PC, so after the
    // restart it must still know that the key has to go up for both businesses.
    pc.line.fault = (request) => (request.includes("keys/owner") ? "offline" : undefined);
    expect(await pc.sync()).toEqual(failed("OFFLINE"));
    pc.line.fault = () => undefined;
    await reopen(pc, "771204");
    await syncAll(pc);
    // A device with the old PIN goes on, and does not put it back.
    await reopen(phone);
    // This phone still opens with the old PIN. If its cycle sent its own sealed key, the fresh
    // devices below could not join with the new PIN.
    await syncAll(phone);
    for (const id of [bizId, second]) {
      const fresh = await cloudDevice(cloud, OWNER);
      await openAsOwner(fresh, id, "771204");
      expect(await fresh.sync()).toEqual({ ok: true });
    }
  });
});

describe("a staff login", () => {
  it("downloads the business for a member who came after the snapshot, and says what stands in the way", async () => {
    const pc = await firstDevice(cloud, RICE);
    const phone = await cloudDevice(cloud, MEENA);
    // The address is typed with a capital and with spaces around it, and must still match the one
    // the login was made for.
    const logIn = (pin = MEENA.pin) => phone.state.staffCloudLogin(" Meena@sri.in ", pin);
    const refused = (error: string) => ({ ok: false, error });
    expect(await phone.state.staffCloudLogin(RAVI.email, RAVI.pin)).toEqual({ ok: false, needSignIn: true });
    expect(await logIn()).toEqual(refused("No business has given this email a login yet. Ask the owner."));
    expect(await phone.state.liveStaffInvites()).toBe(0);

    pc.biz.setState(({ staff }) => ({ staff: [...staff, { id: MEENA.staffId, name: "Meena", status: "active" }] }));
    await pc.state.setStaffLogin(MEENA.staffId, MEENA.email, MEENA.pin, ["sales"]);
    await bill(pc, 5);
    await syncAll(pc);
    expect(await phone.state.liveStaffInvites()).toBe(1);
    expect(await logIn("000000")).toEqual(refused("Wrong PIN, or the owner removed this login."));
    // From here on the PIN is right and the download itself fails in three ways, each with its own
    // message. None of them may leave a half-made business behind, which the check of hasVault
    // below confirms.
    phone.line.failNext(/snapshot/, 404);
    expect(await logIn()).toEqual(
      refused("The owner's device has not uploaded this business yet. Open the app once on the owner's device."),
    );
    phone.line.failNext(/pull/);
    expect(await logIn()).toEqual(refused("No internet. Connect and try again."));
    phone.line.failNext(/pull/, 500);
    expect(await logIn()).toEqual(refused("Could not download the business. Try again."));
    expect(phone.state.hasVault).toBe(false);

    expect(await logIn()).toEqual({ ok: true });
    expect(phone.state).toMatchObject({ hasVault: true, businesses: [{ id: pc.bizId, name: "Sri Traders" }] });
    await phone.restart();
    expect(await enterAsStaff(phone, MEENA)).toBe(true);
    // The stock arrives as 1000 - 5 = 995, while the cost and the other member's salary come as 0,
    // as these are the owner's alone.
    expect(phone.state).toMatchObject({ products: [{ stock: 995, cost: 0 }], staff: [{ salary: 0 }, {}] });
  });

  it("goes with its PIN from a mistyped e-mail to the right one", async () => {
    const pc = await firstDevice(cloud, RICE);
    await syncAll(pc);
    // Moves Ravi's login to the other address. His own account then finds no business, and the
    // login below works with the new address and the PIN he already had.
    await pc.state.setStaffLogin(RAVI.staffId, MEENA.email, "", ["sales"]);
    await syncAll(pc);
    const [ravi, meena] = [await cloudDevice(cloud, RAVI), await cloudDevice(cloud, MEENA)];
    expect(await Promise.all([ravi, meena].map((phone) => phone.state.liveStaffInvites()))).toEqual([0, 1]);
    expect(await meena.state.staffCloudLogin(MEENA.email, RAVI.pin)).toEqual({ ok: true });
  });

  it("that is revoked signs the member out, and his unsent bill waits for a new login", async () => {
    const pc = await firstDevice(cloud, RICE);
    const ravi = await staffDevice(cloud);
    await bill(ravi, 1);
    // The first bill is on the server without the member's device knowing it, and the second was
    // never sent. Both have to survive the end of the login.
    ravi.line.failNext(/push/, "lost");
    await ravi.sync();
    await bill(ravi, 2);
    await pc.state.removeStaffLogin(RAVI.staffId);
    // The removal fails at the server once and the PC is restarted, so it must be stored as still
    // to be done. Until it arrives the member keeps his access.
    pc.line.failNext(/DELETE/);
    expect(await pc.sync()).toEqual(failed("OFFLINE"));
    await reopen(pc);
    await syncAll(pc);
    expect(await membersOf(pc.bizId)).toEqual([]);
    expect(await ravi.sync()).toEqual(failed("FORBIDDEN"));
    expect([ravi.state.locked, await enterAsStaff(ravi)]).toEqual([true, false]);
    expect(ravi.state.loginEnded).toBe(true);

    const again = { ...RAVI, pin: "998877" };
    await pc.state.setStaffLogin(RAVI.staffId, RAVI.email, again.pin, ["sales"]);
    await syncAll(pc);
    // The entries are trimmed while the member is shut out, so his device comes back through a
    // snapshot and has to fit its two bills to it: 1000 - 1 - 2 = 997.
    await trimServer(pc);
    expect(await ravi.state.staffCloudLogin(RAVI.email, again.pin)).toEqual({ ok: true });
    expect(await enterAsStaff(ravi, again)).toBe(true);
    expect(ravi.state.loginEnded).toBe(false);
    await syncAll(ravi, pc);
    for (const device of [pc, ravi]) expect(booksOf(device)).toEqual({ stock: 997, bills: ["INV-A0001", "INV-A0002"] });
  });

  it("has a member who gets his phone back sign in once the one who had it meanwhile is gone", async () => {
    const pc = await firstDevice(cloud, RICE);
    const phone = await staffDevice(cloud);
    await bill(phone, 1);
    phone.state.lock();
    pc.biz.setState(({ staff }) => ({ staff: [...staff, { id: MEENA.staffId, name: "Meena", status: "active" }] }));
    await pc.state.setStaffLogin(MEENA.staffId, MEENA.email, MEENA.pin, ["sales"]);
    await syncAll(pc);
    const signIn = (member: typeof RAVI) => {
      phone.platform.test.signInAs(member);
      phone.state.setUser({ uid: member.uid, name: "", email: member.email });
    };
    signIn(MEENA);
    expect(await phone.state.staffCloudLogin(MEENA.email, MEENA.pin)).toEqual({ ok: true });
    expect(await enterAsStaff(phone, MEENA)).toBe(true);
    await bill(phone, 2);
    await syncAll(phone, pc);
    // The first member's bill was still unsent when he locked. It goes up in the session of the
    // second, as the phone's books are shared: 1000 - 1 - 2 = 997.
    expect(booksOf(pc).stock).toBe(997);

    phone.state.lock();
    await pc.state.removeStaffLogin(MEENA.staffId);
    await syncAll(pc);
    expect(await enterAsStaff(phone)).toBe(true);
    await bill(phone, 4);
    // While a page asks not to be left, the refused account stays signed in so that nothing typed
    // is lost. Once that ends, the next refusal signs it out.
    const stopTyping = phone.platform.page.askBeforeLeaving();
    expect(await phone.sync()).toEqual(failed("FORBIDDEN"));
    expect(phone.state.user).toMatchObject({ uid: MEENA.uid });
    stopTyping();
    expect(await phone.sync()).toEqual(failed("FORBIDDEN"));
    // The refusal belongs to the account signed in and not to the member at work, so the phone
    // stays open for him and only asks for a new sign-in. His 4 bags then go up: 997 - 4 = 993.
    expect(phone.state).toMatchObject({ user: null, locked: false });
    signIn(RAVI);
    await syncAll(phone, pc);
    expect(booksOf(pc).stock).toBe(993);
  });

  it("leaves the owner of another firm signed in on the PC where he works", async () => {
    await firstDevice(cloud);
    const pc = await cloudDevice(cloud, RAVI);
    await pc.state.setupPin("719305", { name: "Hari Stores" });
    pc.state.lock();
    expect(await pc.state.staffCloudLogin(RAVI.email, RAVI.pin)).toEqual({ ok: true });
    const hari = { uid: "uid-hari", name: "Hari", email: "hari@stores.in" };
    pc.platform.test.signInAs(hari);
    pc.state.setUser(hari);
    expect(await enterAsStaff(pc)).toBe(true);
    expect(await pc.sync()).toEqual(failed("FORBIDDEN"));
    // The signed-in account is an owner's with a business of his own on this PC. The refusal for
    // the other firm must not sign him out.
    expect(pc.state.user).toEqual(hari);
  });

  it("stays open for a member who signs in while the refusal of the one before him is on its way", async () => {
    await firstDevice(cloud);
    const phone = await staffDevice(cloud);
    phone.platform.test.signInAs(MEENA);
    // The account changes while the request is under way, so the refusal that comes back concerns
    // the earlier one. It is still the result of the cycle, but may not lock out the member who
    // has signed in since.
    phone.line.fault = () => {
      phone.platform.test.signInAs(RAVI);
    };
    expect(await phone.sync()).toEqual(failed("FORBIDDEN"));
    expect(phone.state).toMatchObject({ locked: false, loginEnded: false });
    await syncAll(phone);
  });

  it.each([false, true])(
    "follows a new PIN and a removal on the owner's other device (left open: %s)",
    async (isOpen) => {
      const { pc, phone, bizId } = await twoOwners();
      const again = { ...RAVI, pin: "998877" };
      await pc.state.setStaffLogin(RAVI.staffId, RAVI.email, again.pin, ["sales"]);
      if (isOpen) {
        // It hears of the new PIN before the server has it.
        pc.line.failNext(/PUT .*members/);
        // The entries go out although the login itself does not, so the phone learns of a PIN that
        // the server cannot confirm yet. It has to look again later and not settle for the old
        // login.
        await pc.sync();
        await syncAll(phone);
      }
      await syncAll(pc);
      if (!isOpen) await reopen(phone);
      await syncAll(phone);
      await staffDevice(cloud, again);
      phone.state.lock();
      // The owner's other device checks staff PINs too, so it must drop the old one and take the
      // new one, whether it stayed open or was reopened.
      expect([await enterAsStaff(phone, RAVI), await enterAsStaff(phone, again)]).toEqual([false, true]);

      await pc.state.removeStaffLogin(RAVI.staffId);
      await syncAll(pc);
      await reopen(phone);
      await syncAll(phone);
      expect([await membersOf(bizId), phone.state.staffHasLogin(RAVI.staffId)]).toEqual([[], false]);
    },
  );

  it("takes a new PIN on the member's own phone too, where the old one then opens nothing", async () => {
    const pc = await firstDevice(cloud, RICE);
    const ravi = await staffDevice(cloud);
    const again = { ...RAVI, pin: "998877" };
    await pc.state.setStaffLogin(RAVI.staffId, RAVI.email, again.pin, ["sales"]);
    await syncAll(pc);
    ravi.state.lock();
    // It has not heard of the new one yet.
    expect(await enterAsStaff(ravi)).toBe(true);
    await syncAll(ravi);
    ravi.state.lock();
    // The old PIN opened the phone until it had synced, as it can only check what it holds itself.
    // One cycle replaces it, and from then on the new one alone works.
    expect([await enterAsStaff(ravi), await enterAsStaff(ravi, again)]).toEqual([false, true]);
  });

  it("follows the staff list: new rights at once, locked while inactive, and back with the same PIN", async () => {
    const { pc, phone, bizId } = await twoOwners();
    // Changes the staff list on the owner's phone and brings it to the PC, where the member is at
    // work. The list is rebuilt from its first member, so it suits only a business with one.
    const change = async (patch: object) => {
      phone.biz.setState(({ staff: [ravi] }) => ({ staff: [{ ...ravi, ...patch }] }));
      await syncAll(phone);
      await pc.sync();
    };
    pc.state.lock();
    await enterAsStaff(pc);
    await change({ perms: ["sales", "stock"] });
    expect(pc.state.session).toMatchObject({ perms: ["sales", "stock"] });
    await change({ status: "inactive" });
    // An inactive member is locked out within the cycle that brings the change, and his login is
    // gone from the server too. Making him active again restores it without a new PIN, as the new
    // device below shows.
    expect([pc.state.locked, await membersOf(bizId)]).toEqual([true, []]);
    expect(pc.state.loginEnded).toBe(true);
    await change({ status: "active" });
    expect(booksOf(await staffDevice(cloud)).stock).toBe(1000);
  });
});
