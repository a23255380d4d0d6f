import { defineConfig } from "@playwright/test";
import { launchOptions } from "./scripts/browser.mjs";

/** The journeys use the built program (`npx vite build` after a change) as a shop in India does. */
export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // A busy machine takes its time; only what hangs comes to this end.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  reporter: [["list"], ...(process.env.PLAYWRIGHT_JSON_OUTPUT_FILE ? [["json"] as const] : [])],
  use: {
    locale: "en-IN",
    timezoneId: "Asia/Kolkata",
    trace: "retain-on-failure",
    launchOptions: launchOptions(),
  },
});
