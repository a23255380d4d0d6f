import { defineConfig } from "@playwright/test";
import { launchOptions } from "./scripts/browser.mjs";

/** The journeys use the built program (`node scripts/build.mjs` after a change) as a shop in India does. */
export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // A busy machine takes its time; a single step that hangs ends sooner (e2e/pages/stepLimit.ts).
  timeout: 300_000,
  expect: { timeout: 30_000, toPass: { timeout: 45_000 } },
  reporter: [["list"], ...(process.env.PLAYWRIGHT_JSON_OUTPUT_FILE ? [["json"] as const] : [])],
  use: {
    actionTimeout: 45_000,
    navigationTimeout: 45_000,
    locale: "en-IN",
    timezoneId: "Asia/Kolkata",
    // Pictures of every step take the machine more time than they are worth.
    trace: { mode: "retain-on-failure", screenshots: false },
    launchOptions: launchOptions(),
    // It would ask the server itself, where a journey cannot step in.
    serviceWorkers: "block",
  },
});
