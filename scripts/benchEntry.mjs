// Measures one entry of the bench, in a process that only this entry fills: node scripts/benchEntry.mjs FILE ADDRESS SHOPS
import { fileURLToPath } from "node:url";
import { chromium } from "playwright";
import { runnerImport } from "vite";
import { launchOptions } from "./browser.mjs";

/**
 * @typedef {{ what: string, value: number, unit: string }} Row
 * @typedef {ReturnType<typeof import("../bench/shops").createShops>} Shops
 * @typedef {object} Tools
 * @property {string} address where the built program is served
 * @property {() => Promise<import("playwright").Page>} openPage an empty page on a fresh device
 * @property {Shops["books"]} busyShop the books of the busy shop
 * @property {Shops["openLocked"]} openLockedShop the lock screen of a device that holds them, the PIN typed
 * @property {(times: number, run: () => number | Promise<number>) => Promise<number>} median the middle of several runs
 */

const root = fileURLToPath(new URL("..", import.meta.url));
const INDIA = { locale: "en-IN", timezoneId: "Asia/Kolkata" };
const [file, address, shopsFolder] = process.argv.slice(2);
// The shops are built here, and their "today" has to be that of the browser.
process.env.TZ = INDIA.timezoneId;

async function load(name) {
  const config = { configFile: false, logLevel: "error", resolve: { alias: { "@": `${root}src` } } };
  return (await runnerImport(`${root}bench/${name}`, config)).module;
}

const browser = await chromium.launch(launchOptions());
const counterPc = { ...launchOptions(), ...INDIA, baseURL: address, viewport: { width: 1366, height: 768 } };
/** @type {Shops} */
const shops = (await load("shops.ts")).createShops(shopsFolder, (folder) =>
  chromium.launchPersistentContext(folder, counterPc),
);

/** @type {Tools} */
const tools = {
  address,
  openPage: () => browser.newPage({ ...INDIA, baseURL: address }),
  busyShop: shops.books,
  openLockedShop: shops.openLocked,
  async median(times, run) {
    const values = [];
    for (let turn = 0; turn < times; turn++) values.push(await run());
    return values.sort((one, other) => one - other)[Math.floor(times / 2)];
  },
};

try {
  const entry = await load(file);
  for (const { what, value, unit } of await entry.measure(tools)) {
    const figure = value.toLocaleString("en-IN", { maximumFractionDigits: value < 10 ? 2 : 0 });
    console.log(`  ${what.padEnd(80)} ${figure.padStart(10)} ${unit}`);
  }
} catch (error) {
  console.error("  failed:", error);
  process.exitCode = 1;
}
await shops.closeOpened();
await browser.close();
