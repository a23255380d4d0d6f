/*
 * Drives a whole store on a test platform whose vault database is made slow by the fake clock, and
 * counts how often the large record is written while sales go on. The wrapper around `open` is in
 * place before the device starts, so the databases that the store opens go through it. Tests then
 * set `disk`, move time with `sell` and read `writes`.
 */
import { afterEach, expect, it, vi } from "vitest";
import { aSale } from "@/test/builders";
import { ciphered, settle, startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";

const PIN = "482913";
const HOUR = 3_600_000;

afterEach(() => void vi.useRealTimers());

/** The open books of a large shop: writing all of them `takes` 1.25 s. `writes` counts that, `refuse` is for single bills. */
async function openLargeShop() {
  const platform = createTestPlatform();
  const { open } = platform.databases;
  const disk = { writes: 0, takes: 1250, refuse: false };
  platform.databases.open = async (name, ...shape) => {
    const database = await open(name, ...shape);
    return {
      ...database,
      async write(changes) {
        if (name === "ravelkit-journal" && disk.refuse) throw new Error("refused");
        if (name === "ravelkit-vault") {
          disk.writes++;
          // Moves the clock while the write is under way, so that the save measures itself as
          // `takes` long; waiting timers do not fire by this.
          vi.setSystemTime(Date.now() + disk.takes);
        }
        return database.write(changes);
      },
    };
  };
  const biz = await startDevice(platform);
  await biz.getState().setupPin(PIN);
  await biz.getState().createBusiness({ name: "Sri Traders" });
  // `setImmediate` stays real, since `sell` needs it to let actual encryption finish between the
  // steps of fake time.
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] });
  // Like a PC on which nobody has chosen a folder for backups.
  platform.files.canPickFolder = true;
  // This save starts the rest that the tests measure from; the counter goes back to zero after it.
  await biz.getState().flushSave();
  disk.writes = 0;

  /** Sells something, and lets so many seconds go by. */
  async function sell(seconds: number) {
    biz.setState((state) => ({ sales: [aSale({ id: `s${state.sales.length}` }), ...state.sales] }));
    biz.getState().setBusiness({});
    const end = Date.now() + 1000 * seconds;
    while (Date.now() < end) {
      await vi.advanceTimersByTimeAsync(200);
      for (let turn = 0; turn < 5; turn++) await Promise.all([ciphered(), new Promise(setImmediate)]);
    }
  }
  return { platform, biz, disk, sell };
}

it("writes a large business for 15 seconds of each hour, and loses no bill of the time between", async () => {
  const { platform, disk, sell } = await openLargeShop();
  // A save of 1.25 s earns a rest of 240 times that, 300 s. Four bills take 240 s and stay within
  // it; the next four pass 300 s and bring one write, whose own rest outlasts the test's 480 s.
  for (let bill = 0; bill < 4; bill++) await sell(60);
  expect(disk.writes).toBe(0);
  for (let bill = 0; bill < 4; bill++) await sell(60);
  expect(disk.writes).toBe(1);
  vi.useRealTimers();
  await settle(platform);

  const later = await startDevice(platform.test.restart());
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect(later.getState().sales).toHaveLength(8);
});

it("writes it at once when the journal takes no entries", async () => {
  const { disk, sell } = await openLargeShop();
  disk.refuse = true;
  await sell(1);
  expect(disk.writes).toBe(1);
});

// Eight hours times 240 would mean months of rest, but it is capped at one hour, which has then
// passed. In the second case the rest is 20 minutes, and the clock set back makes it look longer
// than 24 hours; more than an hour counts as due.
it.each([
  ["an hour after a save in which the laptop slept all night", 8 * HOUR, HOUR],
  ["when the clock was set back by a day", 5000, -24 * HOUR],
])("writes it again %s", async (_, takes, later) => {
  const { biz, disk, sell } = await openLargeShop();
  disk.takes = takes;
  await biz.getState().flushSave();
  vi.setSystemTime(Date.now() + later);
  disk.writes = 0;
  await sell(1);
  expect(disk.writes).toBe(1);
});
