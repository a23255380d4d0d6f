// Measures the program and prints a table: npm run bench [part of an entry's file name]
//
// An entry is one file, bench/<name>.bench.ts. It exports `measure`, which receives the tools below and returns rows
// of { what, value, unit }. It may import anything from src ("@/store/…") and run it here in Node, or open the built
// program in a browser with `openPage`. Compare with a floor measured in the same run where a bare time says little.
import { readdir } from "node:fs/promises";
import { fileURLToPath } from "node:url";
import { chromium } from "playwright";
import { build, runnerImport } from "vite";
import { launchOptions } from "./browser.mjs";
import { serve } from "./serve.mjs";

/**
 * @typedef {{ what: string, value: number, unit: string }} Row
 * @typedef {object} Tools
 * @property {string} address where the built program is served
 * @property {() => Promise<import("playwright").Page>} openPage an empty page on a fresh device
 * @property {(times: number, run: () => number | Promise<number>) => Promise<number>} median the middle of several runs
 */

const root = fileURLToPath(new URL("..", import.meta.url));
const src = `${root}src`;

await build({ root, logLevel: "warn" });
const server = await serve();
const browser = await chromium.launch(launchOptions());

/** @type {Tools} */
const tools = {
  address: server.address,
  openPage: () => browser.newPage({ locale: "en-IN", timezoneId: "Asia/Kolkata" }),
  async median(times, run) {
    const values = [];
    for (let turn = 0; turn < times; turn++) values.push(await run());
    return values.sort((one, other) => one - other)[Math.floor(times / 2)];
  },
};

const entries = (await readdir(`${root}bench`)).filter((file) => /\.bench\.(ts|mjs)$/.test(file));
for (const file of entries.filter((name) => name.includes(process.argv[2] ?? "")).sort()) {
  console.log(`\n${file.replace(/\.bench\.\w+$/, "")}`);
  try {
    const { module } = await runnerImport(`${root}bench/${file}`, {
      configFile: false,
      logLevel: "error",
      resolve: { alias: { "@": src } },
    });
    for (const { what, value, unit } of await module.measure(tools)) {
      const figure = value.toLocaleString("en-IN", { maximumFractionDigits: value < 10 ? 2 : 0 });
      console.log(`  ${what.padEnd(60)} ${figure.padStart(10)} ${unit}`);
    }
  } catch (error) {
    console.error("  failed:", error);
    process.exitCode = 1;
  }
}

await browser.close();
server.close();
