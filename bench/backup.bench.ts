/*
 * Measures how the books leave and enter a device: by a folder backup, by an exported file and by
 * live sync to a second device. `onOneDevice` runs first, because the file it exports is also what
 * `onTwoDevices` imports. After each import `holdsShop` compares the device with the generated
 * shop, so a quick import that loses records fails instead of giving a good time. Both files lie
 * in one temporary folder, which is removed at the end even after an error.
 */
import { mkdtemp, rm, stat } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { makeBuild } from "../scripts/builds.mjs";
import { backUpNow, exportFile, importFile, offerFolder, openDataSection, takeFromFolder } from "../e2e/pages/backup";
import { type Cloud, restore, startCloud } from "../e2e/pages/cloud";
import { storeOf } from "../e2e/pages/shop";
import { type BusinessDocument, PERSISTED_KEYS } from "@/store/records/document";
import { openBusyShop, stopwatch } from "./stopwatch";

/**
 * BILLS and TEAM in the environment change the size. Only an unset variable takes the default: an
 * empty one becomes 0.
 */
const SIZE = { bills: Number(process.env.BILLS ?? 50_000), team: Number(process.env.TEAM ?? 200) };
/** All but what each device notes for itself of openings and imports. */
const LISTS = PERSISTED_KEYS.filter((key) => key !== "auditLogs" && key !== "deletedRecords");
/**
 * Four minutes in milliseconds, both for steps on the importing page and for the wait in
 * `holdsShop`.
 */
const PATIENCE = 240_000;

/**
 * The busy shop with three years of a team of 200. Aims: the section opens within 200 ms; a folder backup holds the page
 * up for 50 ms at most; export and import end within 20 s.
 */
export async function measure(tools: Tools): Promise<Row[]> {
  const folder = await mkdtemp(join(tmpdir(), "backups-"));
  const exported = join(folder, "export.json");
  try {
    const rows = await onOneDevice(tools, exported, join(folder, "record.json"));
    if (!makeBuild("cloud")) throw new Error("The cloud build failed.");
    const cloud = await startCloud((await tools.openPage()).context().browser()!);
    // The cloud is stopped whether the timing succeeds or throws, and the rows of the first part
    // come first.
    return [...rows, ...(await onTwoDevices(tools, cloud, exported).finally(() => cloud.stop()))];
  } finally {
    await rm(folder, { recursive: true });
  }
}

async function onOneDevice(tools: Tools, exported: string, record: string): Promise<Row[]> {
  const { page, store, time, rows, add } = await openBusyShop(tools, SIZE);
  // Pending changes are saved before anything is timed, so that this work does not fall into the
  // rows below.
  await store.evaluate((biz) => biz.getState().flushSave());
  await offerFolder(page);
  await time.page("opening the section", "/settings/data", page.getByRole("heading", { name: "Data freedom" }));
  await page.getByRole("button", { name: "Choose folder" }).click();
  // Set inside the timed work and needed after it, to fetch the same backup out of the folder.
  let path = "";
  await time.work("a folder backup", async () => (path = await backUpNow(page)));
  await page.getByRole("switch", { name: "Auto folder backup" }).click();
  await takeFromFolder(page, path, record);
  // Bytes become decimal megabytes: 2,500,000 bytes give 2.5.
  add("size of that backup", (await stat(record)).size / 1e6, "MB");
  await time.work("export", () => exportFile(page, exported));
  add("size of that file", (await stat(exported)).size / 1e6, "MB");

  for (const [what, file] of [
    ["import of the file into a new business", exported],
    ["import of the folder backup into a new business", record],
  ]) {
    // Each file goes into a business of its own, so the second import does not meet the records of
    // the first.
    await store.evaluate((biz) => biz.getState().createBusiness({ name: "New", owner: "Asha", type: "Wholesale" }));
    await page.getByRole("link", { name: "Settings" }).first().click();
    await openDataSection(page);
    await time.work(what, () => importFile(page, file));
    // The check comes after the timed import and adds nothing to its row.
    await holdsShop(page, tools.busyShop(SIZE));
  }
  await page.context().close();
  return rows;
}

async function onTwoDevices(tools: Tools, cloud: Cloud, exported: string): Promise<Row[]> {
  const { page } = await cloud.openShop();
  const phone = await cloud.newDevice();
  await cloud.logIn(phone);
  await restore(phone);
  await phone.getByRole("navigation").first().waitFor();
  // Only the importing page gets the longer default; the phone's long wait passes its own limit in
  // `holdsShop`.
  page.setDefaultTimeout(PATIENCE);
  await openDataSection(page);
  const [here, there] = [await stopwatch(page, tools), await stopwatch(phone, tools)];
  // The two timings are nested. If the import takes 12 s and the phone holds everything 5 s later,
  // the inner row says 12 s and the outer one 17 s, counted from the same start.
  await there.time.work("the same, on the second device", async () => {
    await here.time.work("import into a live-synced business", () => importFile(page, exported));
    await holdsShop(phone, tools.busyShop(SIZE));
  });
  return [...here.rows, ...there.rows];
}

/** Waits until the device has as many records in each list as the shop, then compares sales, stock and numbering. */
async function holdsShop(page: Page, shop: BusinessDocument) {
  const store = await storeOf(page);
  // Pairs of key and length, such as ["sales", 50000]. Keys whose value is no list are left out,
  // as they have no length to wait for.
  const lengths = LISTS.flatMap((key) => (Array.isArray(shop[key]) ? [[key, shop[key].length] as const] : []));
  // The page is asked every 500 ms, so a time that includes this wait can be up to half a second
  // too long.
  await page.waitForFunction(
    ([biz, all]) => all.every(([key, length]) => (biz.getState()[key] as unknown[]).length === length),
    [store, lengths] as const,
    { timeout: PATIENCE, polling: 500 },
  );
  // The values are joined into text inside the page, so two short comparisons replace a walk
  // through the lists. The order of the records counts too.
  const sums = await store.evaluate((biz) => {
    const { sales, products, invoiceSeq } = biz.getState();
    return {
      sales: sales.map(({ id, amount, cost }) => [id, amount, cost]).join(),
      stock: products.map(({ stock }) => stock).join(),
      invoiceSeq,
    };
  });
  const { sales, products, invoiceSeq } = shop;
  const isSame =
    sums.sales === sales.map(({ id, amount, cost }) => [id, amount, cost]).join() &&
    sums.stock === products.map(({ stock }) => stock).join() &&
    sums.invoiceSeq === invoiceSeq;
  if (!isSame) throw new Error("The shop did not arrive as it was.");
}
