import type { JSHandle, Page } from "playwright";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { makeBuild } from "../scripts/builds.mjs";
import { type Cloud, startCloud } from "../e2e/pages/cloud";
import { OWNER_PIN, fillShop, storeOf } from "../e2e/pages/shop";
import type { useBiz } from "@/store/useBiz";
import { stopwatch } from "./stopwatch";

type Store = JSHandle<typeof useBiz>;

const BILLS = 50_000;
const WAITING = 1000;

/** Two devices of the owner's and the real server, all on this machine. */
export async function measure(tools: Tools): Promise<Row[]> {
  if (!makeBuild("cloud")) throw new Error("The cloud build failed.");
  const cloud = await startCloud((await tools.openPage()).context().browser()!);
  return measureWith(cloud, tools).finally(() => cloud.stop());
}

async function measureWith(cloud: Cloud, tools: Tools): Promise<Row[]> {
  const { page: counter, store: pc } = await cloud.openShop();
  const { database } = cloud.servers.api;
  await sendAll(pc);
  await pc.evaluate((biz) => biz.getState().stopCloudSync());
  await fillShop(counter, pc, tools.busyShop({ bills: BILLS }));
  // They came into the page as one text of 250 MB, as they never do in the app: giving that back takes over 100 ms.
  await counter.requestGC();
  // The books came by no entry, so only a new snapshot has them.
  await database.query("delete from snapshots");
  const first = await stopwatch(counter, tools);
  await first.pause();
  await first.time.work("a snapshot goes up (aim: no task above 50)", async () => {
    await sendAll(pc);
    while ((await database.query("select from snapshots")).length === 0) await counter.waitForTimeout(200);
  });
  await first.time.work("the cloud copy goes up (aim: no task above 50)", () =>
    pc.evaluate(async (biz) => {
      const { backupVaultCloud, user } = biz.getState();
      const sent = await backupVaultCloud(user!.uid);
      if (!sent.ok) throw new Error(sent.error);
    }),
  );
  await pc.evaluate((biz) => biz.setState({ cloudOff: false }));

  const phone = await cloud.newDevice();
  await cloud.logIn(phone);
  const field = phone.getByLabel("Old owner PIN");
  await field.fill(OWNER_PIN);
  const other = await storeOf(phone);
  const start = performance.now();
  await field.press("Enter");
  await phone.waitForFunction((biz) => biz.getState().liveSync.state === "synced", other, { timeout: 120_000 });
  const { time, rows, add, pause } = await stopwatch(phone, tools);
  add("a new device is restored and synced (aim: under 30)", (performance.now() - start) / 1000, "s");

  await other.evaluate((biz) => biz.getState().flushSave());
  let bills = await other.evaluate((biz) => biz.getState().invoices.length);
  for (const which of ["the first", "the next"]) {
    await pause();
    await time.work(`${which} bill reaches the other device (aim: 50, and 1,500)`, async () => {
      await bill(pc, 1);
      await untilBills(phone, other, ++bills);
    });
    for (const store of [pc, other]) await store.evaluate((biz) => biz.getState().flushSave());
  }

  await other.evaluate((biz) => biz.setState({ cloudOff: true }));
  await bill(pc, WAITING);
  await sendAll(pc);
  await pc.evaluate((biz) => biz.getState().flushSave());
  await time.work("1,000 waiting bills are merged (aim: 50, and 5,000)", async () => {
    await sendAll(other);
    await untilBills(phone, other, bills + WAITING);
  });
  return [...first.rows, ...rows];
}

const sendAll = (store: Store) =>
  store.evaluate(async (biz) => {
    const synced = await biz.liveSync.syncNow();
    if (!synced.ok) throw new Error(`The device did not sync: ${synced.code}`);
  });

const bill = (store: Store, times: number) =>
  store.evaluate(async (biz, count) => {
    const { invoices, addInvoice, whenStored } = biz.getState();
    for (let made = 0; made < count; made++) {
      addInvoice({ ...invoices[made], saleId: undefined }, { mode: "credit" });
      await whenStored();
    }
  }, times);

const untilBills = (page: Page, store: Store, bills: number) =>
  page.waitForFunction(([biz, count]) => biz.getState().invoices.length >= count, [store, bills] as const, {
    timeout: 120_000,
  });
