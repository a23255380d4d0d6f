// Measures the program and prints a table: npm run bench [part of an entry's file name]
// How to write an entry: bench/README.md
import { readdir } from "node:fs/promises";
import { availableParallelism, loadavg } from "node:os";
import { fileURLToPath } from "node:url";
import { chromium } from "playwright";
import { build, runnerImport } from "vite";
import { launchOptions } from "./browser.mjs";
import { serve } from "./serve.mjs";

/**
 * @typedef {{ what: string, value: number, unit: string }} Row
 * @typedef {Awaited<ReturnType<typeof import("../bench/shops").createShops>>} Shops
 * @typedef {object} Tools
 * @property {string} address where the built program is served
 * @property {() => Promise<import("playwright").Page>} openPage an empty page on a fresh device
 * @property {Shops["books"]} busyShop the books of the busy shop, built once in a run
 * @property {Shops["openLocked"]} openLockedShop the lock screen of a device that holds them, the PIN typed
 * @property {(times: number, run: () => number | Promise<number>) => Promise<number>} median the middle of several runs
 */

const root = fileURLToPath(new URL("..", import.meta.url));
const INDIA = { locale: "en-IN", timezoneId: "Asia/Kolkata" };
// The shops are built here, and their "today" has to be that of the browser.
process.env.TZ = INDIA.timezoneId;

async function load(file) {
  const config = { configFile: false, logLevel: "error", resolve: { alias: { "@": `${root}src` } } };
  return (await runnerImport(`${root}bench/${file}`, config)).module;
}

await build({ root, logLevel: "warn" });
const server = await serve();
const browser = await chromium.launch(launchOptions());
const counterPc = { ...launchOptions(), ...INDIA, baseURL: server.address, viewport: { width: 1366, height: 768 } };
/** @type {Shops} */
const shops = await (
  await load("shops.ts")
).createShops((folder) => chromium.launchPersistentContext(folder, counterPc));

/** @type {Tools} */
const tools = {
  address: server.address,
  openPage: () => browser.newPage({ ...INDIA, baseURL: server.address }),
  busyShop: shops.books,
  openLockedShop: shops.openLocked,
  async median(times, run) {
    const values = [];
    for (let turn = 0; turn < times; turn++) values.push(await run());
    return values.sort((one, other) => one - other)[Math.floor(times / 2)];
  },
};

const entries = (await readdir(`${root}bench`)).filter((file) => /\.bench\.(ts|mjs)$/.test(file));
for (const file of entries.filter((name) => name.includes(process.argv[2] ?? "")).sort()) {
  console.log(`\n${file.replace(/\.bench\.\w+$/, "")}`);
  const start = performance.now();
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
  const seconds = Math.round((performance.now() - start) / 1000);
  console.log(
    `  (measured in ${seconds} s, at a load of ${loadavg()[0].toFixed(0)} on ${availableParallelism()} cores)`,
  );
}

await browser.close();
server.close();
