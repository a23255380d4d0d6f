/*
 * Cuts the power at each write of a deed and checks that the device still opens afterwards with
 * its sales whole. `openShop` builds the same kind of shop for every attempt and notes in `shop`
 * what must be found later. `pullThePlug` runs the deed once to count its writes, then once more
 * for each of them on a new platform, and `checkShop` compares the restarted device with the
 * notes. The first set-up has no shop to start from, so its test has a loop of its own.
 */
import { expect, it } from "vitest";
import type { BizStore } from "@/store/createBiz";
import { aSale } from "@/test/builders";
import { settle, startDevice } from "@/test/startDevice";
import { type TestPlatform, createTestPlatform } from "@/test/testPlatform";

/** Fixes what the shops of this run contain. Printed, so that a failure can be repeated with VAULT_SEED=… */
const SEED = Number(process.env.VAULT_SEED ?? Date.now() % 100_000);

const OLD = "482913";
const NEW = "771204";
const STAFF = { email: "ravi@sri.in", pin: "224466" };
const ANSWER = "Savitri";

/**
 * A repeatable generator of whole numbers from 0 up to, but not including, `below`. `Math.imul`
 * keeps the low 32 bits exact, and `>>> 0` makes them positive. From seed 0 the state becomes
 * 12345, and `random(5)` gives 0.
 */
function randomFrom(seed: number) {
  let state = seed;
  return (below: number) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) >>> 0;
    return Math.floor((state / 2 ** 32) * below);
  };
}

type Shop = Record<string, string[]>;

const sell = (biz: BizStore, id: string) =>
  biz.setState((state) => ({ sales: [aSale({ id, amount: 100 + id.length, cost: 60 }), ...state.sales] }));

/**
 * Sorted, because the order of the sales is not part of the comparison.
 */
const salesOf = (biz: BizStore) =>
  biz
    .getState()
    .sales.map((sale) => sale.id)
    .toSorted();

/** Two businesses with sales, a staff member and a recovery question. The last sales are in the journal only. */
async function openShop(platform: TestPlatform, shop: Shop): Promise<BizStore> {
  // Starts from the same seed on each call, so the sales are alike in all attempts of a run.
  const random = randomFrom(SEED);
  const biz = await startDevice(platform);
  const act = biz.getState();
  await act.setupPin(OLD);
  for (const name of ["Sri Exports", "Sri Traders"]) {
    const id = await act.createBusiness({ name });
    biz.setState({ staff: [{ id: "st1", name: "Ravi", status: "active", salary: 18_000 }] });
    expect(await act.setStaffLogin("st1", STAFF.email, STAFF.pin, ["sales"])).toBe(true);
    const securityQuestion = { id: "mother", question: "Mother's name", answer: ANSWER, updatedAt: "" };
    act.setBusiness({ recoveryMethod: "question", securityQuestion });
    shop[id] = Array.from({ length: 2 + random(5) }, (_, at) => `${name} ${at}-${random(1000)}`);
    // Holds back the first two sales of each business. Of 5 planned ones, 3 are sold here.
    shop[id].slice(2).forEach((sale) => sell(biz, sale));
  }
  act.lock();
  expect(await act.unlock(OLD)).toBe(true);
  const open = biz.getState().activeBizId!;
  // The wrapped recovery key may arrive after the calls above have resolved, and resetting a
  // forgotten PIN depends on it.
  await expect.poll(() => platform.storage.get(`ravelkit.recwrap.${open}`)).not.toBeNull();

  const journal = await platform.databases.open("ravelkit-journal", 2, []);
  const countEntries = async () => (await journal.keys("ops")).length;
  // Lets earlier writes finish, so that the count rises by the two held-back sales alone.
  await settle(platform);
  const before = await countEntries();
  for (const sale of shop[open].slice(0, 2)) {
    sell(biz, sale);
    await biz.getState().whenStored();
  }
  await expect.poll(countEntries).toBe(before + 2);
  // The open business has sold all its sales. The other never sold its first two, so they are
  // dropped from what is expected.
  for (const [id, sales] of Object.entries(shop)) shop[id] = sales.slice(id === open ? 0 : 2).toSorted();
  return biz;
}

/** Opens every business of the device and compares it with the shop; answers which secrets opened them. */
async function checkShop(platform: TestPlatform, shop: Shop, secrets: string[]): Promise<string[]> {
  const opened: string[] = [];
  const biz = await startDevice(platform);
  const ids = biz.getState().businesses.map(({ id }) => id);
  expect(ids.toSorted()).toEqual(Object.keys(shop).toSorted());
  for (const id of ids) {
    biz.getState().selectLockBusiness(id);
    // Tries the secrets one after another and stops at the first that opens, so their order
    // decides which one is reported.
    const secret = await secrets.reduce<Promise<string | null>>(
      async (found, tried) => (await found) ?? ((await biz.getState().unlock(tried)) ? tried : null),
      Promise.resolve(null),
    );
    expect(secret, `a PIN that opens ${id}`).not.toBeNull();
    opened.push(secret!);
    expect(salesOf(biz)).toEqual(shop[id]);
    // The cost has to survive as well, also after a staff member has saved.
    expect(biz.getState().sales.every((sale) => sale.cost === 60)).toBe(true);
    biz.getState().lock();
  }
  return opened;
}

/** Does a deed undisturbed, then pulls the plug after its first write, after its second, and so on to the last. */
async function pullThePlug(deed: (biz: BizStore) => Promise<unknown>, secrets: string[]) {
  // Place 0 holds the undisturbed run, place n the run cut after n writes.
  const opened: string[][] = [];
  const attempt = async (stopAfter: number) => {
    const platform = createTestPlatform();
    const shop: Shop = {};
    const biz = await openShop(platform, shop);
    const before = platform.test.writes;
    platform.test.stopAfterWrites(stopAfter);
    // The deed must resolve even when it is cut short, since a rejection fails the test.
    await deed(biz);
    await settle(platform);
    const written = platform.test.writes - before;
    opened[stopAfter === Infinity ? 0 : stopAfter] = await checkShop(platform.test.restart(), shop, secrets);
    return written;
  };
  // This run has to end first, as its count sets the number of attempts. With 4 writes, 4 more
  // follow, which can run side by side because each has its own platform and shop.
  const writes = await attempt(Infinity);
  await Promise.all(Array.from({ length: writes }, (_, at) => attempt(at + 1)));
  return { writes, opened };
}

it(`loses no bill to a power cut while saving (seed ${SEED})`, async () => {
  const { writes } = await pullThePlug(async (biz) => biz.getState().flushSave(), [OLD]);
  // Guards against a deed that hardly writes, which would leave nothing to cut.
  expect(writes).toBeGreaterThan(2);
});

it(`loses no bill to a power cut while a staff member saves (seed ${SEED})`, async () => {
  const { writes } = await pullThePlug(
    async (biz) => {
      const act = biz.getState();
      const id = act.activeBizId!;
      act.lock();
      await act.staffAuth(STAFF.email, STAFF.pin);
      await act.enterAsStaff(id, "st1");
      await act.flushSave();
    },
    [OLD],
  );
  expect(writes).toBeGreaterThan(4);
});

it(`opens every business with the old or the new PIN after a power cut while changing it (seed ${SEED})`, async () => {
  const { opened } = await pullThePlug(async (biz) => biz.getState().changeOwnerPin(NEW), [NEW, OLD]);
  expect(opened.length).toBeGreaterThan(2);
  // Both businesses must open with the same PIN wherever the cut falls: a change that reached only
  // one of them fails here.
  for (const secrets of opened) expect(new Set(secrets).size).toBe(1);
  expect(opened[0]).toEqual([NEW, NEW]);
});

it(`opens every business after a power cut while a forgotten PIN is replaced (seed ${SEED})`, async () => {
  const { writes } = await pullThePlug(
    async (biz) => {
      const act = biz.getState();
      act.lock();
      // Typed in small letters and with a blank at the end, the answer must still match "Savitri".
      expect(await act.resetOwnerPinWithRecoveryAnswer(act.activeBizId!, "savitri ", NEW)).toEqual({ ok: true });
    },
    [NEW, OLD],
  );
  expect(writes).toBeGreaterThan(4);
});

it("shows the first-run screen or an openable business after a power cut in the first set-up", async () => {
  const seen = { first: 0, opened: 0 };
  for (let n = 0; ; n++) {
    const platform = createTestPlatform();
    const biz = await startDevice(platform);
    platform.test.stopAfterWrites(n);
    await biz.getState().setupPin(OLD, { name: "Sri Traders" });
    await settle(platform);
    // The number of writes is not known beforehand, so n grows until the set-up ends with fewer.
    // If it takes 6, the round with n = 7 is the last.
    const isThrough = n > 0 && platform.test.writes < n;
    const later = await startDevice(platform.test.restart());
    if (later.getState().hasVault) {
      expect(await later.getState().unlock(OLD)).toBe(true);
      expect(later.getState().business.name).toBe("Sri Traders");
      seen.opened++;
    } else seen.first++;
    if (isThrough) break;
  }
  // Both outcomes must have occurred, or the cuts did not fall on both sides of the moment when
  // the vault begins to exist.
  expect(seen.first).toBeGreaterThan(0);
  expect(seen.opened).toBeGreaterThan(0);
});
