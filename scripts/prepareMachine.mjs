import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { findBrowser } from "./browser.mjs";

const PACKAGES = ["chromium", "fontconfig", "fonts-noto-core", "fonts-liberation"];

/**
 * Makes sure that there is a browser with Devanagari and Bengali fonts. Installs them on Debian as root; elsewhere
 * returns one sentence on what to install.
 * @returns {string | null}
 */
export function prepareMachine() {
  if (!missing()) return null;
  if (existsSync("/etc/debian_version") && process.getuid?.() === 0) {
    console.log(`Installing ${PACKAGES.join(", ")} for the browser tests…`);
    const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
    const apt = (...words) => spawnSync("apt-get", ["-qq", ...words], { env, stdio: ["ignore", "ignore", "inherit"] });
    apt("update");
    apt("install", "-y", "--no-install-recommends", ...PACKAGES);
  }
  const still = missing();
  return still && `Please install ${still} (on Debian or Ubuntu: sudo apt-get install ${PACKAGES.join(" ")}).`;
}

function missing() {
  const things = [];
  if (!findBrowser()) things.push("Chromium (or name one with the setting CHROMIUM)");
  // Other systems bring fonts for both scripts.
  if (process.platform === "linux") {
    if (!hasFont("hi")) things.push("a Devanagari font");
    if (!hasFont("bn")) things.push("a Bengali font");
  }
  return things.join(" and ");
}

const hasFont = (language) => Boolean(spawnSync("fc-list", [`:lang=${language}`], { encoding: "utf8" }).stdout?.trim());
