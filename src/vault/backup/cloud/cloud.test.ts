import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { dropById } from "@/base/lists";
import type { BizStore } from "@/store/createBiz";
import { setDeviceSeries } from "@/store/sales/numbering";
import { aParty, aProduct, aSale } from "@/test/builders";
import { createTestCloud } from "@/test/cloud/testCloud";
import { aJewellerySale } from "@/test/jewelleryBills";
import { settle, startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { restBizVersion } from "../../account/api";
import { restGetIndex } from "../../shared/accountIndex";
import { createRecordDatabase } from "../../record/recordDatabase";
import { readTrash } from "../../record/trash";
import { markLive } from "../../shared/syncMarks";
import { OTHER_PIN } from "./copies";
import { createSyncBases } from "./syncBase";

vi.mock("@/base/config", async (original) => ({ ...(await original()), MAKER_API_BASE: "https://maker.test" }));

const PIN = "482913";
const NEW = "771204";
const OWNER = { uid: "owner", email: "sri@shop.in", name: "Sri" };
const SECOND = { uid: "second", email: "sri@home.in", name: "Sri" };
const RAVI = { uid: "ravi", email: "ravi@shop.in", name: "Ravi" };
const OK = { ok: true };
const NO_NETWORK = { ok: false, error: "No internet or the server is slow. Try again." };
const UPLOAD = /^PUT \/api\/vault\/biz/;
const DAY = 86_400_000;

const cloud = await createTestCloud();
beforeEach(() => cloud.reset());
afterEach(() => void vi.useRealTimers());
afterAll(() => cloud.close());

/** A signed-in device that live sync does not reach, in a hidden window, so that only the story starts its pushes. */
async function device(platform = createTestPlatform({ account: OWNER })) {
  platform.test.setVisible(false);
  const line = cloud.connect(platform);
  const withoutLive = (request: string) => (request.includes("/api/sync/") ? ("offline" as const) : undefined);
  line.fault = withoutLive;
  const biz = await startDevice(platform);
  const act = biz.getState();
  act.setUser(OWNER);
  const sent = (match = UPLOAD) => line.requests.filter((request) => match.test(request)).length;
  /** An errand waits for all before it; this one finds nothing. */
  const atRest = () => act.pullCloudBusiness(OWNER.uid, "none");
  return {
    platform,
    line,
    biz,
    act,
    sent,
    atRest,
    backUp: () => act.backupVaultCloud(OWNER.uid),
    /** Lets something happen while the next such request is on its way. */
    during(match: RegExp, happen: () => unknown) {
      line.fault = async (request) => {
        if (!match.test(request)) return withoutLive(request);
        line.fault = withoutLive;
        await happen();
        return undefined;
      };
    },
    async pushByItself() {
      platform.test.setVisible(true);
      platform.test.setVisible(false);
      await atRest();
    },
  };
}
type Device = Awaited<ReturnType<typeof device>>;

const sell = ({ biz }: { biz: BizStore }, id: string, bags: number) =>
  biz.setState(({ sales, products: [rice, ...others] }) => ({
    sales: [aSale({ id }), ...sales],
    products: [{ ...rice, stock: (rice.stock ?? 0) - bags }, ...others],
  }));

function books({ biz }: Device) {
  const { sales, products } = biz.getState();
  return [
    sales
      .map(({ id }) => id)
      .toSorted()
      .join(" "),
    products[0].stock,
  ];
}

const recordsOn = async ({ platform }: Device) => [
  ...(await createRecordDatabase(platform.databases).readAll("")).values(),
];
const haveStaffCopy = async (one: Device) => (await recordsOn(one)).map(({ staff }) => staff !== null);

async function shop() {
  const pc = await device();
  await pc.act.setupPin(PIN);
  const id = await pc.act.createBusiness({ name: "Sri Traders" });
  pc.biz.setState({ products: [aProduct({ id: "rice", stock: 100 }), aProduct({ id: "oil" })] });
  expect(await pc.backUp()).toEqual(OK);
  return { pc, id };
}

/** A shop in which opening finds nothing to mend, and so asks for no save. */
async function mendedShop() {
  const { pc } = await shop();
  pc.act.importSaleBuyers();
  expect(await pc.backUp()).toEqual(OK);
  return pc;
}

async function restored(pin = PIN, count = 1) {
  const phone = await device();
  expect(await phone.act.restoreAllFromCloud(OWNER.uid, pin)).toEqual({ ok: true, count });
  return phone;
}

async function restarted({ platform }: Device, pin = PIN) {
  const again = await device(platform.test.restart());
  expect(await again.act.unlock(pin)).toBe(true);
  return again;
}

/** Lets live sync reach a device, and run. */
async function goLive({ line, biz }: Device) {
  line.fault = () => undefined;
  expect(await biz.liveSync.syncNow()).toEqual(OK);
  await biz.liveSync.idle();
}

const indexOf = async ({ platform }: Device) =>
  (await restGetIndex(platform)).map(({ name, deletedAt }) => (deletedAt ? `(${name})` : name)).toSorted();

describe("two devices without live sync", () => {
  it("end with the same books, tell what came, and send nothing that the server has", async () => {
    const { pc } = await shop();
    const phone = await restored();
    sell(pc, "a", 10);
    sell(pc, "b", 5);
    await pc.backUp();
    sell(phone, "c", 3);
    const [, oil] = phone.biz.getState().products;
    phone.during(/^GET \/api\/vault\/biz\/[^/]+$/, () => sell(phone, "d", 2));
    expect(await phone.backUp()).toEqual(OK);
    expect(phone.biz.getState().syncNote).toEqual({ text: "From your other device: 2 sales.", dupes: [] });
    expect(phone.biz.getState().products[1]).toBe(oil);
    await pc.backUp();
    expect([books(pc), books(phone)]).toEqual([
      ["a b c d", 80],
      ["a b c d", 80],
    ]);

    await phone.backUp();
    await pc.backUp();
    const before = [pc.sent(/^PUT \/api\/vault/), phone.sent(/^PUT \/api\/vault/)];
    await pc.act.flushSave();
    await pc.pushByItself();
    expect(await phone.backUp()).toEqual(OK);
    expect([pc.sent(/^PUT \/api\/vault/), phone.sent(/^PUT \/api\/vault/)]).toEqual(before);
  });

  it("keep a list that only a newer release knows, also where a copy lacks it", async () => {
    const { pc } = await shop();
    const visits = [{ id: "v1" }, { id: "v2" }];
    pc.biz.setState({ newerLists: { visits } });
    await pc.backUp();
    const phone = await restored();
    pc.biz.setState({ newerLists: { visits: visits.slice(1) } });
    await pc.backUp();
    sell(phone, "a", 1);
    await phone.backUp();
    expect(phone.biz.getState().newerLists).toEqual({ visits: visits.slice(1) });

    phone.biz.setState({ newerLists: {} });
    sell(phone, "b", 1);
    await phone.backUp();
    await pc.backUp();
    expect(books(pc)).toEqual(["a b", 98]);
    sell(pc, "c", 1);
    await pc.backUp();
    await phone.backUp();
    for (const { biz } of [pc, phone]) expect(biz.getState().newerLists).toEqual({ visits: visits.slice(1) });
    phone.biz.setState({ newerLists: {} });
    expect(await phone.act.restoreVaultCloud(OWNER.uid)).toEqual(OK);
    expect(phone.biz.getState().newerLists).toEqual({ visits: visits.slice(1) });
  });

  it("put right what neither could know alone", async () => {
    const { pc } = await shop();
    const contacts = ["Removed", "Merged", "Kept", "Moved", "Paid"].map((name, at) =>
      aParty({ id: name, name, phone: `980000000${at}` }),
    );
    const suppliers = [{ id: "mill", name: "Mill" }];
    pc.biz.setState({ contacts, suppliers, jewellerySales: [aJewellerySale({ id: "ring" })] });
    await pc.backUp();
    const phone = await restored();
    const sellTo = ({ act }: Device, at: number, amount: number, date = "2026-07-17") =>
      act.addSale(aSale({ mode: "credit", amount, date, customer: contacts[at].name, custPhone: contacts[at].phone }));

    pc.act.crmDelete("contacts", "Removed");
    pc.act.deleteSupplier("mill");
    // As live sync notes that somebody merged two parties.
    const merged = { id: "Merged", mergedInto: "Kept", name: "Merged", phone: contacts[1].phone };
    pc.biz.setState((state) => ({ contacts: dropById(state.contacts, "Merged"), deletedRecords: [merged] }));
    pc.act.crmUpdate("contacts", "Moved", { phone: "9811111111" });
    for (const at of [0, 1, 3]) sellTo(phone, at, 100);
    phone.act.addSupplierPayment({ supplierId: "mill", date: "2026-07-17", amount: 100, mode: "cash" });
    // One collection, for which the phone knows of an older bill.
    for (const [at, one] of [pc, phone].entries()) {
      sellTo(one, 4, 500, `2026-07-0${2 - at}`);
      one.act.receivePartyPayment("Paid", {
        id: "pay_1",
        group: "rcpt_1",
        date: "2026-07-17",
        amount: 300,
        mode: "upi",
      });
      one.act.recordJewelleryPayment("ring", { amount: 31_075.1, date: "2026-07-17", mode: "Cash" });
    }
    for (const one of [pc, phone, pc]) expect(await one.backUp()).toEqual(OK);

    for (const { biz } of [pc, phone]) {
      const { contacts: parties, suppliers: mills, jewellerySales } = biz.getState();
      expect(Object.fromEntries(parties.map((party) => [party.name, biz.books.due(party)]))).toEqual({
        "Meera Joshi": 0,
        Removed: 100,
        Kept: 100,
        Moved: 100,
        Paid: 700,
      });
      expect([mills.length, jewellerySales[0].status]).toEqual([1, "paid"]);
    }
  });

  it("count each sale once, whichever upload fails or loses its reply", async () => {
    const { pc } = await shop();
    const phone = await restored();
    sell(pc, "a", 10);
    pc.line.failNext(UPLOAD, "lost");
    expect(await pc.backUp()).toEqual(NO_NETWORK);
    sell(pc, "b", 1);
    pc.line.failNext(UPLOAD, "lost");
    await pc.backUp();

    sell(phone, "c", 3);
    phone.line.failNext(UPLOAD);
    expect(await phone.backUp()).toEqual(NO_NETWORK);
    expect(phone.biz.getState().lastSync).toBeNull();
    expect(await phone.backUp()).toEqual(OK);
    expect(await pc.backUp()).toEqual(OK);
    expect([books(pc), books(phone)]).toEqual([
      ["a b c", 86],
      ["a b c", 86],
    ]);
  });

  it("count each sale once after a power cut at any moment of a merge", { timeout: 120_000 }, async () => {
    const { pc } = await shop();
    let phone = await restored();
    for (let writes = 1, wasCut = true; wasCut; writes++) {
      sell(pc, `s${writes}`, 1);
      await pc.backUp();
      await settle(phone.platform);
      const before = phone.platform.test.writes;
      phone.platform.test.stopAfterWrites(writes);
      await phone.backUp();
      wasCut = phone.platform.test.writes - before >= writes;
      phone = await restarted(phone);
      expect(await phone.backUp()).toEqual(OK);
      expect(books(phone)).toEqual([books(pc)[0], 100 - writes]);
    }
  });

  it("give up after three conflicts", async () => {
    const { pc } = await shop();
    sell(pc, "a", 1);
    for (let times = 0; times < 3; times++) pc.line.failNext(UPLOAD, 409);
    expect(await pc.backUp()).toEqual({ ok: false, error: "Another device kept saving. Try again in a minute." });
    expect(await pc.backUp()).toEqual(OK);
  });

  it("replace the copy of a server that was put back", async () => {
    const { pc, id } = await shop();
    const bases = createSyncBases(pc.platform.databases);
    const old = await restored();
    sell(pc, "a", 10);
    await pc.backUp();
    const newest = (await bases.read(id))!;
    await pc.act.deleteCloudData();
    await old.backUp();
    await bases.write(id, { ...newest, at: "2999-01-01T00:00:00.000Z" });
    expect(await pc.backUp()).toEqual(OK);
    expect([books(pc), books(await restored())]).toEqual([
      ["a", 90],
      ["a", 90],
    ]);
  });

  it("send the business that a push began with, and merge into no other", async () => {
    const { pc } = await shop();
    const phone = await restored();
    sell(pc, "a", 10);
    pc.during(/version$/, () => pc.act.createBusiness({ name: "Sri Oils" }));
    await pc.backUp();
    phone.during(/version$/, () => phone.act.createBusiness({ name: "Sri Salt" }));
    expect(await phone.backUp()).toEqual({ ok: false, error: "Sync failed" });
    expect(phone.biz.getState().sales).toEqual([]);
    // The two new ones go up by themselves.
    for (const one of [pc, phone]) await one.atRest();
    const third = await restored(PIN, 3);
    const { businesses, switchBusiness } = third.biz.getState();
    await switchBusiness(businesses.find(({ name }) => name === "Sri Traders")!.id);
    expect(books(third)).toEqual(["a", 90]);
  });

  it("send the last sale on locking, and can go back to the cloud's copy", async () => {
    const { pc } = await shop();
    const phone = await restored();
    sell(pc, "a", 10);
    pc.act.lock();
    await pc.atRest();
    sell(phone, "mistake", 50);
    phone.line.failNext(/^GET \/api\/vault\/biz/);
    expect(await phone.act.restoreVaultCloud(OWNER.uid)).toEqual(NO_NETWORK);
    expect(await phone.act.restoreVaultCloud(OWNER.uid)).toEqual(OK);
    expect(books(await restarted(phone))).toEqual(["a", 90]);
  });
});

describe("a new PIN", () => {
  it("opens the cloud copy after the old one was forgotten", async () => {
    const { pc, id } = await shop();
    const securityQuestion = { id: "pet", question: "First pet?", answer: "Moti" };
    await pc.act.setRecoveryConfig(PIN, { method: "question", securityQuestion });
    sell(pc, "a", 10);
    pc.act.lock();
    await pc.atRest();
    expect(await pc.act.resetOwnerPinWithRecoveryAnswer(id, "moti", NEW)).toEqual(OK);
    await pc.atRest();
    expect(books(await restored(NEW))).toEqual(["a", 90]);
  });

  it("is no obstacle to the business of a device that has another one", async () => {
    const { pc, id } = await shop();
    sell(pc, "a", 10);
    await pc.backUp();
    const phone = await device();
    await phone.act.setupPin(NEW, { name: "Sri Oils" });
    const download = (secret?: string) => phone.act.pullCloudBusiness(OWNER.uid, id, secret);
    expect(await download()).toMatchObject({ ok: false, needsSecret: true });
    expect(await download("000000")).toMatchObject({ ok: false, needsSecret: true });
    expect(await download(PIN)).toEqual(OK);
    sell(phone, "b", 5);
    expect(await phone.backUp()).toEqual(OK);
    expect(books(await restarted(phone, NEW))).toEqual(["a b", 85]);
    // From here on one PIN restores them all.
    expect(books(await restored(NEW, 2))).toEqual(["a b", 85]);
  });

  it("reaches the copies of all businesses, which a device with the old one leaves alone", async () => {
    const { pc, id } = await shop();
    const phone = await restored();
    await pc.act.createBusiness({ name: "Sri Oils" });
    await pc.backUp();
    await pc.act.switchBusiness(id);
    sell(pc, "a", 10);
    pc.platform.test.setOnline(false);
    await pc.act.changeOwnerPin(NEW);
    pc.platform.test.setOnline(true);
    await (await restarted(pc, NEW)).pushByItself();
    const third = await device((await restored(NEW, 2)).platform.test.restart());
    expect(third.biz.getState().businesses.map(({ name }) => name)).toEqual(["Sri Traders", "Sri Oils"]);

    sell(phone, "b", 3);
    expect(await phone.backUp()).toEqual({ ok: false, error: OTHER_PIN });
    expect(phone.sent()).toBe(0);
    await phone.act.changeOwnerPin(NEW);
    expect(await phone.backUp()).toEqual(OK);
    expect(books(phone)).toEqual(["a b", 87]);
  });
});

describe("a new device", () => {
  it("is told what is wrong, and gets the businesses that its PIN opens", async () => {
    const phone = await device();
    const restore = (pin: string) => phone.act.restoreAllFromCloud(OWNER.uid, pin);
    expect(await restore("12")).toEqual({ ok: false, error: "Enter your PIN (4–12 digits) or password." });
    expect(await restore(PIN)).toEqual({ ok: false, empty: true });
    await shop();
    const other = await device();
    await other.act.setupPin(NEW, { name: "Brother's shop" });
    await other.pushByItself();
    expect(other.sent()).toBe(1);

    expect((await restore("000000")).error).toMatch(/^Wrong PIN/);
    expect(phone.biz.getState().hasVault).toBe(false);
    expect(await restore(PIN)).toEqual({ ok: true, count: 1 });
    expect(phone.biz.getState().pickBiz, "the picker offers the other one").toBe(true);
    sell(phone, "a", 1);
    await phone.act.whenStored();
    expect(books(await restarted(phone))).toEqual(["a", 99]);
  });

  it("opens without waiting for a staff copy, and makes one also when live sync is out of reach", async () => {
    await mendedShop();
    const phone = await restored();
    expect(await haveStaffCopy(phone)).toEqual([false]);
    await expect.poll(() => haveStaffCopy(phone), { timeout: 20_000 }).toEqual([true]);
  });

  it("makes the staff copy at once while sync is stopped, and after a minute when no cycle ends", async () => {
    await mendedShop();
    const stopped = await device();
    await stopped.act.stopCloudSync();
    expect(await stopped.act.restoreAllFromCloud(OWNER.uid, PIN)).toEqual({ ok: true, count: 1 });
    expect(await haveStaffCopy(stopped)).toEqual([true]);

    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"], shouldAdvanceTime: true });
    const phone = await restored();
    phone.biz.setState({ cloudOff: true });
    await vi.advanceTimersByTimeAsync(30_000);
    expect(await haveStaffCopy(phone)).toEqual([false]);
    await vi.advanceTimersByTimeAsync(31_000);
    await expect.poll(() => haveStaffCopy(phone), { timeout: 20_000 }).toEqual([true]);
  });

  it("recovers a PIN forgotten right after the restore", async () => {
    const { pc, id } = await shop();
    pc.act.importSaleBuyers();
    const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti" };
    await pc.act.setRecoveryConfig(PIN, { method: "question", securityQuestion });
    expect(await pc.backUp()).toEqual(OK);

    const phone = await restored();
    phone.act.lock();
    expect(await phone.act.resetOwnerPinWithRecoveryAnswer(id, "moti", NEW)).toEqual(OK);
    expect(books(phone)).toEqual(["", 100]);
    await goLive(await restarted(phone, NEW));
  });

  it("keeps a staff PIN, a bill and a new PIN of its own from before its first cycle, for every business", async () => {
    const { pc, id } = await shop();
    pc.biz.setState({ staff: [{ id: "st1", name: "Ravi", status: "active" }] });
    await pc.act.setStaffLogin("st1", RAVI.email, "224466", ["sales"]);
    await goLive(pc);
    const oils = await pc.act.createBusiness({ name: "Sri Oils" });
    pc.biz.setState({ products: [aProduct({ stock: 20 })] });
    await goLive(pc);
    for (const open of [oils, id]) {
      await pc.act.switchBusiness(open);
      pc.act.setBusiness({ owner: "Sri" });
      await pc.backUp();
    }

    const phone = await restored(PIN, 2);
    await phone.act.switchBusiness(id);
    await phone.act.setStaffLogin("st1", RAVI.email, "998877", ["sales"]);
    expect(await phone.act.changeOwnerPin(NEW)).toBe(true);
    // The other one moves on meanwhile, under the old PIN.
    await pc.act.switchBusiness(oils);
    sell(pc, "a", 1);
    await goLive(pc);
    const again = await restarted(phone, NEW);
    await again.act.switchBusiness(oils);
    sell(again, "b", 2);
    expect(await again.act.whenStored()).toBe(true);
    const last = await restarted(again, NEW);
    for (const open of [oils, id]) {
      await last.act.switchBusiness(open);
      await goLive(last);
    }
    await last.pushByItself();

    const third = await restored(NEW, 2);
    await third.act.switchBusiness(oils);
    await goLive(third);
    expect(books(third)).toEqual(["a b", 17]);
    await third.act.switchBusiness(id);
    await goLive(third);
    third.act.lock();
    expect(await third.act.staffAuth(RAVI.email, "224466")).toEqual([]);
    expect(await third.act.staffAuth(RAVI.email, "998877")).toMatchObject([{ bizId: id }]);
  });

  it("stores the copy as it came, and seals it anew once the books have changed", async () => {
    const pc = await mendedShop();
    const phone = await restored();
    const copyOn = async (one: Device) => (await recordsOn(one))[0].owner!.text();
    expect(await copyOn(phone)).toBe(await copyOn(pc));
    sell(phone, "a", 1);
    await phone.act.flushSave();
    expect(await copyOn(phone)).not.toBe(await copyOn(pc));
    expect(books(await restarted(phone))).toEqual(["a", 99]);
  });

  it("never lists its empty business, which gives way to a downloaded one", async () => {
    const phone = await device();
    await phone.act.setupPin(PIN);
    await phone.pushByItself();
    expect(phone.sent(/^PUT \/api\/vault/)).toBe(0);
    const { id } = await shop();
    await phone.act.fetchCloudIndex(OWNER.uid);
    expect(phone.biz.getState().cloudBiz).toMatchObject([{ id, name: "Sri Traders" }]);
    expect(await phone.act.pullCloudBusiness(OWNER.uid, "none")).toEqual({ ok: false, error: "Empty backup" });
    expect(await phone.act.pullCloudBusiness(OWNER.uid, id)).toEqual(OK);
    const again = await restarted(phone);
    expect([again.biz.getState().businesses.map(({ name }) => name), books(again)]).toEqual([
      ["Sri Traders"],
      ["", 100],
    ]);
  });
});

describe("the index", () => {
  it("keeps the businesses of other devices, and is not sent when it could not be read", async () => {
    const { pc } = await shop();
    const phone = await restored();
    await pc.act.createBusiness({ name: "Sri Oils" });
    await pc.backUp();
    sell(phone, "a", 1);
    phone.line.failNext(/^GET \/api\/vault\/index/);
    await phone.backUp();
    expect(phone.sent(/^PUT \/api\/vault\/index/)).toBe(0);
    await phone.act.createBusiness({ name: "Sri Salt" });
    await phone.backUp();
    expect(await indexOf(pc)).toEqual(["Sri Oils", "Sri Salt", "Sri Traders"]);
  });

  it.each(["backUp", "pushByItself"] as const)(
    "lists a business that was left at once with its copy: %s",
    async (push) => {
      const { pc, id } = await shop();
      const phone = await restored();
      const oils = await pc.act.createBusiness({ name: "Sri Oils" });
      pc.biz.setState({ products: [aProduct({ stock: 7 })] });
      await pc.act.switchBusiness(id);
      await pc[push]();
      expect(await phone.act.pullCloudBusiness(OWNER.uid, oils)).toEqual(OK);
      expect(books(phone)).toEqual(["", 7]);
    },
  );

  it("keeps what it lists when the server answers nonsense, and asks again", async () => {
    const { pc } = await shop();
    const phone = await restored();
    await pc.act.createBusiness({ name: "Sri Oils" });
    await pc.backUp();
    const listed = () => phone.biz.getState().cloudBiz.map(({ name }) => name);
    await phone.act.fetchCloudIndex(OWNER.uid);
    expect(listed()).toEqual(["Sri Oils", "Sri Traders"]);
    const { server } = phone.platform.test;
    phone.platform.test.server = () => Response.json({ error: "busy" });
    await phone.act.fetchCloudIndex(OWNER.uid);
    expect(listed()).toEqual(["Sri Oils", "Sri Traders"]);
    expect(await phone.backUp()).toEqual(NO_NETWORK);
    phone.platform.test.server = server;
    expect(await indexOf(pc)).toEqual(["Sri Oils", "Sri Traders"]);
  });

  it("loses a deleted business after a week, unless another device has gone on with it", async () => {
    vi.useFakeTimers({ toFake: ["Date"], shouldAdvanceTime: true });
    const { pc, id } = await shop();
    const phone = await restored();
    const oils = await pc.act.createBusiness({ name: "Sri Oils" });
    await pc.backUp();
    const salt = await pc.act.createBusiness({ name: "Sri Salt" });
    for (const gone of [id, oils]) pc.act.deleteBusiness(gone);
    await vi.waitFor(async () => expect(await indexOf(pc)).toEqual(["(Sri Oils)", "(Sri Traders)", "Sri Salt"]));
    // The copies kept for merging go at the same time as the entries of the index, not before them.
    const kept = await pc.platform.databases.open("ravelkit-sync", 1, []);
    await vi.waitFor(async () => expect(await kept.keys("base")).toEqual([salt]));

    vi.setSystemTime(Date.now() + 8 * DAY);
    await phone.backUp();
    pc.act.setCloudOff(true);
    await pc.act.purgeTrashedBusinesses();
    expect(readTrash(pc.platform.storage)).toHaveLength(2);
    pc.act.setCloudOff(false);
    await pc.act.purgeTrashedBusinesses();
    expect([readTrash(pc.platform.storage), await indexOf(pc)]).toEqual([[], ["Sri Salt", "Sri Traders"]]);
    expect(await restBizVersion(pc.platform, oils)).toBeUndefined();
    expect(await restBizVersion(pc.platform, id)).toBeTypeOf("string");
  });
});

describe("a business in live sync", () => {
  it("is backed up by a cycle on a device with a letter, and restored without deleting newer bills", async () => {
    const { pc } = await shop();
    await goLive(pc);
    const phone = await restored();
    await goLive(phone);
    await phone.pushByItself();
    expect(phone.biz.getState().lastSync).not.toBeNull();
    sell(phone, "a", 10);
    expect([await phone.backUp(), phone.sent()]).toEqual([OK, 0]);
    expect(await pc.act.restoreVaultCloud(OWNER.uid)).toEqual(OK);
    for (const one of [pc, phone]) await goLive(one);
    expect([books(pc), books(phone)]).toEqual([
      ["a", 90],
      ["a", 90],
    ]);
  });

  it("counts a bill once that its first copy held before another device began live sync with it", async () => {
    const { pc, id } = await shop();
    const phone = await restored();
    const oils = await pc.act.createBusiness({ name: "Sri Oils" });
    pc.act.addProduct(aProduct({ stock: 20 }));
    await pc.act.whenStored();
    sell(pc, "a", 3);
    await pc.act.switchBusiness(id);
    await pc.backUp();
    await phone.act.pullCloudBusiness(OWNER.uid, oils);
    await pc.act.switchBusiness(oils);
    for (const one of [phone, pc, phone]) await goLive(one);
    for (const each of [pc, phone]) expect(books(each)).toEqual(["a", 17]);
  });

  it("is held back by a series letter only while the server has a copy under the same PIN", async () => {
    const pc = await device();
    const id = await pc.act.setupPin(PIN, { name: "Sri Traders" });
    markLive(pc.biz.platform.storage, id);
    setDeviceSeries(pc.biz.platform.storage, id, "B");
    await pc.pushByItself();
    pc.act.setBusiness({ owner: "Sri" });
    await pc.pushByItself();
    expect([pc.sent(), (await pc.backUp()).ok]).toEqual([1, false]);
    await pc.act.changeOwnerPin(NEW);
    await pc.pushByItself();
    expect([pc.sent(), (await restored(NEW)).biz.getState().business.owner]).toEqual([2, "Sri"]);
  });

  it.each([
    { letter: "", hasTried: false },
    { letter: "B", hasTried: true },
  ])("goes by merged copies in a second account, and live again in the first: %o", async ({ letter, hasTried }) => {
    const { pc, id } = await shop();
    if (letter) setDeviceSeries(pc.biz.platform.storage, id, letter);
    await goLive(pc);
    const laptop = await restored();
    await goLive(laptop);
    const signIn = async (one: Device, account: typeof OWNER) => {
      await one.act.signOutAccount();
      one.platform.test.signInAs(account);
      one.act.setUser(account);
      expect(await one.act.unlock(PIN)).toBe(true);
    };

    await signIn(laptop, SECOND);
    if (hasTried) laptop.line.failNext(UPLOAD);
    if (hasTried) expect(await laptop.act.backupVaultCloud(SECOND.uid)).toEqual(NO_NETWORK);
    await signIn(pc, SECOND);
    expect(pc.biz.getState().lastSync).toBeNull();
    expect(await pc.act.backupVaultCloud(SECOND.uid)).toEqual(OK);
    const phone = await device(createTestPlatform({ account: SECOND }));
    phone.act.setUser(SECOND);
    expect(await phone.act.restoreAllFromCloud(SECOND.uid, PIN)).toEqual({ ok: true, count: 1 });
    sell(phone, "a", 10);
    await phone.pushByItself();
    sell(pc, "b", 20);
    for (const one of [pc, phone]) await one.pushByItself();
    for (const one of [pc, phone]) expect(books(one)).toEqual(["a b", 70]);

    const error = "This business belongs to another account.";
    expect([await laptop.act.backupVaultCloud(SECOND.uid), books(laptop)]).toEqual([{ ok: false, error }, ["", 100]]);
    laptop.act.deleteBusiness(id);
    expect(await laptop.act.pullCloudBusiness(SECOND.uid, id)).toEqual(OK);
    sell(laptop, "c", 5);
    for (const one of [laptop, pc]) await one.pushByItself();
    expect(books(pc)).toEqual(["a b c", 65]);

    await signIn(pc, OWNER);
    pc.line.fault = () => undefined;
    expect(await pc.backUp()).toEqual(OK);
    await goLive(pc);
    const tablet = await restored();
    await goLive(tablet);
    expect(books(tablet)).toEqual(["a b c", 65]);
  });

  it("blames an old app for bills that never came, but not for a copy under another PIN", async () => {
    const { pc, id } = await shop();
    const old = await restored();
    markLive(pc.biz.platform.storage, id);
    sell(old, "a", 1);
    await old.backUp();
    await pc.pushByItself();
    expect(pc.biz.getState().syncNote?.text).toMatch(/^A device on the old app version/);
    pc.act.dismissSyncNote();
    await old.act.changeOwnerPin(NEW);
    await old.atRest();
    sell(pc, "b", 1);
    await pc.pushByItself();
    expect(await pc.backUp()).toEqual({ ok: false, error: OTHER_PIN });
    expect([pc.biz.getState().syncNote, pc.sent(), books(pc)]).toEqual([null, 1, ["b", 99]]);
  });

  it("waits five minutes for each MB of a large copy, unless the owner asks", async () => {
    vi.useFakeTimers({ toFake: ["Date"] });
    const { pc, id } = await shop();
    markLive(pc.biz.platform.storage, id);
    pc.biz.setState({ sales: [aSale({ note: "x".repeat(2_250_000) })] });
    await pc.pushByItself();
    const uploads = [];
    for (const minutes of [14, 2]) {
      sell(pc, `s${minutes}`, 1);
      vi.setSystemTime(Date.now() + minutes * 60_000);
      await pc.pushByItself();
      uploads.push(pc.sent());
    }
    sell(pc, "last", 1);
    await pc.backUp();
    expect([...uploads, pc.sent()]).toEqual([2, 3, 4]);
  });
});

describe("the owner's say", () => {
  it("keeps his business from a staff member's account until he asks", async () => {
    const { pc, id } = await shop();
    await pc.act.signOutAccount();
    expect(pc.biz.getState()).toMatchObject({ locked: true, user: null, session: null, cloudBiz: [] });
    pc.platform.test.signInAs(RAVI);
    pc.act.setUser(RAVI);
    await pc.act.unlock(PIN);
    await pc.pushByItself();
    expect([await indexOf(pc), await restBizVersion(pc.platform, id)]).toEqual([[], undefined]);
    expect(await pc.act.backupVaultCloud(RAVI.uid)).toEqual(OK);
    sell(pc, "a", 1);
    await pc.pushByItself();
    expect([await indexOf(pc), pc.sent()]).toEqual([["Sri Traders"], 3]);
  });

  it("opens what he erased in one window and restored in another also in the first", async () => {
    const { pc } = await shop();
    pc.act.factoryReset();
    const other = await device(pc.platform.test.secondWindow());
    expect(await other.act.restoreAllFromCloud(OWNER.uid, PIN)).toMatchObject(OK);
    sell(other, "a", 1);
    const restored = books(other);
    expect([await pc.act.unlock(PIN), books(pc)]).toEqual([true, restored]);
  });

  it("stops sync for one run, or until he turns it on again", async () => {
    const first = (await shop()).pc;
    first.act.setCloudOff(true);
    const second = await restarted(first);
    expect(second.biz.getState().cloudOff).toBe(false);
    await second.act.stopCloudSync();
    const third = await restarted(second);
    sell(third, "a", 1);
    await third.pushByItself();
    expect(third.line.requests).toEqual(["GET /api/vault/biz/none"]);
    third.act.setCloudOff(false);
    expect((await device(third.platform.test.reload())).biz.getState().cloudOff).toBe(false);
  });

  it("erases the cloud's data after the upload under way, and no device loses a bill to it", async () => {
    const { pc, id } = await shop();
    const phone = await restored();
    pc.line.failNext(/^DELETE/, 500);
    expect(await pc.act.deleteCloudData()).toEqual({ ok: false, error: "Server error 500." });
    expect(pc.biz.getState().cloudOff).toBe(false);

    sell(pc, "a", 1);
    let erased: Promise<unknown> | undefined;
    pc.during(UPLOAD, () => void (erased = pc.act.deleteCloudData()));
    await pc.pushByItself();
    expect(await erased).toEqual(OK);
    expect([await indexOf(pc), await restBizVersion(pc.platform, id)]).toEqual([[], undefined]);
    expect(pc.biz.getState().cloudOff).toBe(true);

    sell(phone, "b", 1);
    await phone.backUp();
    pc.act.setCloudOff(false);
    await pc.backUp();
    expect(books(pc)[0]).toBe("a b");
  });

  it("takes no bill for deleted because a device that was behind filled the erased place", async () => {
    const { pc } = await shop();
    const [stale, laptop] = [await restored(), await restored()];
    sell(laptop, "a", 10);
    await laptop.backUp();
    expect(await pc.act.deleteCloudData()).toEqual(OK);
    await stale.backUp();
    await laptop.backUp();
    await stale.backUp();
    for (const each of [laptop, stale]) expect(books(each)).toEqual(["a", 90]);
  });
});
