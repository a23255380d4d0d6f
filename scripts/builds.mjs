import { spawnSync } from "node:child_process";
import { fileURLToPath } from "node:url";

const inProject = (path) => fileURLToPath(new URL(`../${path}`, import.meta.url));

/** The sign-in project of the emulator. */
export const LOCAL_PROJECT = "demo-local";

/**
 * The builds that the tests use, each with its folder and its settings (src/base/config.ts). A host that ends in
 * ".invalid" is none: whoever serves the build puts a local server in its place (servers/local.ts), so that one build
 * works on whichever ports are free.
 */
export const BUILDS = {
  standard: { folder: "dist", settings: {} },
  general: { folder: "dist-general", settings: { HATU: "0" } },
  cloud: {
    folder: "dist-cloud",
    settings: {
      WEBSITE: "http://website.invalid",
      RAVELKIT_API: "http://api.invalid",
      OBJECT_STORAGE: "http://bucket.invalid",
      UPDATE_HOST: "http://updates.invalid",
      // Replaced like a host, by the key that the update host made at its start.
      OTA_PUBLIC_KEY: "updates-key.invalid",
      FIREBASE_EMULATOR: "http://sign-in.invalid",
      FIREBASE_API_KEY: "local",
      FIREBASE_APP_ID: "local",
      FIREBASE_AUTH_DOMAIN: "localhost",
      FIREBASE_PROJECT_ID: LOCAL_PROJECT,
    },
  },
};

/** @typedef {keyof typeof BUILDS} Build */

/** @param {Build} name */
export const folderOf = (name) => inProject(BUILDS[name].folder);

/**
 * Makes a build, in a process of its own since settings are read once. False when that failed.
 * @param {Build} name
 */
export function makeBuild(name) {
  const env = { ...process.env };
  for (const [setting, value] of Object.entries(BUILDS[name].settings)) env[`NEXT_PUBLIC_${setting}`] = value;
  const words = [inProject("node_modules/vite/bin/vite.js"), "build", "--logLevel", "warn", "--outDir", folderOf(name)];
  return spawnSync(process.execPath, words, { cwd: inProject(""), env, stdio: "inherit" }).status === 0;
}
