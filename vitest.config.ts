import { playwright } from "@vitest/browser-playwright";
import { existsSync } from "node:fs";
import { defineConfig, mergeConfig } from "vitest/config";
import app from "./vite.config.ts";

const chromium = process.env.CHROMIUM ?? ["/usr/bin/chromium", "/usr/bin/google-chrome"].find((path) => existsSync(path));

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
          test: {
            name: "browser",
            include: ["src/**/*.btest.{ts,tsx}"],
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({ launchOptions: { executablePath: chromium, args: ["--no-sandbox"] } }),
              instances: [{ browser: "chromium" }],
            },
          },
        },
      ],
    },
  }),
);
