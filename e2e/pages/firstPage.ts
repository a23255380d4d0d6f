import { readdirSync, readFileSync } from "node:fs";
import { basename } from "node:path";
import { gzipSync } from "node:zlib";
import type { Page } from "@playwright/test";

const allScripts = (dist = "dist") => readdirSync(`${dist}/program`).filter((name) => name.endsWith(".js"));

/** What must come before the lock screen: the scripts that the page names, and the worker that reads the device. */
function firstScripts(dist: string): string[] {
  const html = readFileSync(`${dist}/index.html`, "utf8");
  return allScripts(dist).filter((name) => html.includes(name) || name.startsWith("keeperWorker"));
}

/** Holds every other script back until `release`: what can be used before needs no more than `bytes`, gzipped. */
export async function holdLaterScripts(page: Page, dist = "dist") {
  const first = firstScripts(dist);
  let release!: () => void;
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route("**/*.js", async (route) => {
    if (!first.includes(basename(route.request().url()))) await released;
    await route.fallback();
  });
  const bytes = first.reduce((sum, name) => sum + gzipSync(readFileSync(`${dist}/program/${name}`)).length, 0);
  return { bytes, release };
}

/** Call it before the page opens. The result waits until every script has come that the page may ever ask for. */
export async function watchFetching(page: Page): Promise<() => Promise<unknown>> {
  await page.addInitScript(() => performance.setResourceTimingBufferSize(5000));
  return () =>
    page.waitForFunction(
      (scripts) => {
        const fetched = performance.getEntriesByType("resource").map(({ name }) => name);
        return scripts.every((script) => fetched.some((file) => file.endsWith(script)));
      },
      allScripts().filter((name) => !name.includes("Worker")),
      { polling: 250 },
    );
}
