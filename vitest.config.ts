import { playwright } from "@vitest/browser-playwright";
import { defineConfig, mergeConfig } from "vitest/config";
import { launchOptions } from "./scripts/browser.mjs";
import { dependencies } from "./package.json";
import app from "./vite.config.ts";

// A package that Vite first meets during a run makes it load the page again, with a second copy of React.
const packages = [
  ...Object.keys(dependencies).filter((name) => !name.startsWith("@fontsource")),
  "barcode-detector/ponyfill",
  "zxing-wasm/writer",
  "react-dom/client",
  "react/jsx-dev-runtime",
  "react/jsx-runtime",
];

/** Unit tests run in Node; tests of the screen and of the browser itself run in a real browser. */
export default mergeConfig(
  app,
  defineConfig({
    test: {
      projects: [
        {
          extends: true,
          test: {
            name: "node",
            environment: "node",
            include: ["src/**/*.test.ts"],
            setupFiles: ["fake-indexeddb/auto"],
            env: { TZ: "Asia/Kolkata" },
          },
        },
        {
          extends: true,
          optimizeDeps: { include: packages },
          test: {
            name: "browser",
            include: ["src/**/*.btest.{ts,tsx}"],
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({ launchOptions: launchOptions() }),
              instances: [{ browser: "chromium" }],
            },
          },
        },
      ],
    },
  }),
);
