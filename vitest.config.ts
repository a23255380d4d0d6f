import { playwright } from "@vitest/browser-playwright";
import { defineConfig, mergeConfig } from "vitest/config";
import type { BrowserCommand } from "vitest/node";
import { printedSheets } from "./e2e/pages/pdf.ts";
import { launchOptions } from "./scripts/browser.mjs";
import program from "./package.json" with { type: "json" };
import app from "./vite.config.ts";

const SERVER_PACKAGES = /^(@electric-sql\/|@hono\/|(hono|jose|nodemailer|pg|tsx|ws)$)/;
/** These are imported by their parts alone. */
const ONLY_PARTS = /^(@fontsource|firebase$)/;

// A package that Vite first meets during a run makes it load the page again, with a second copy of React.
const packages = [
  ...Object.keys(program.dependencies).filter((name) => !ONLY_PARTS.test(name) && !SERVER_PACKAGES.test(name)),
  "barcode-detector/ponyfill",
  "firebase/app",
  "firebase/auth",
  "zxing-wasm/writer",
  "zustand/vanilla",
  "react-dom/client",
  "react/jsx-dev-runtime",
  "react/jsx-runtime",
];

/** A busy machine takes its time; only what hangs comes to this end. */
const patience = { testTimeout: 120_000, hookTimeout: 120_000, expect: { poll: { timeout: 30_000 } } };

/** Prints the window that a test has opened, closes it, and gives the text of each sheet. */
const sheetsOfWindow: BrowserCommand<[]> = async ({ context, page }) => {
  const paper = context.pages().find((other) => other !== page) ?? (await context.waitForEvent("page"));
  await paper.waitForLoadState();
  const sheets = await printedSheets(paper);
  await paper.close();
  return sheets;
};

/** Unit tests run in Node; tests of the screen and of the browser itself run in a real browser. */
export default mergeConfig(
  app,
  defineConfig({
    test: {
      // Vitest reads this here alone, and not in the project.
      browser: { connectTimeout: patience.testTimeout },
      projects: [
        {
          extends: true,
          test: {
            ...patience,
            name: "node",
            environment: "node",
            include: ["{src,servers}/**/*.test.ts"],
            setupFiles: ["fake-indexeddb/auto"],
            env: { TZ: "Asia/Kolkata" },
          },
        },
        {
          extends: true,
          optimizeDeps: { include: packages },
          test: {
            ...patience,
            name: "browser",
            include: ["src/**/*.btest.{ts,tsx}"],
            setupFiles: ["src/test/freshBrowser.ts"],
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              commands: { sheetsOfWindow },
              provider: playwright({ launchOptions: launchOptions() }),
              instances: [{ browser: "chromium" }],
            },
          },
        },
      ],
    },
  }),
);
