import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { findBrowser } from "./browser.mjs";

const PACKAGES = ["chromium", "fontconfig", "fonts-noto-core", "fonts-liberation", "poppler-utils"];

/**
 * Makes sure that there is a browser with Devanagari and Bengali fonts, and a reader for printed sheets. Installs them
 * on Debian as root; elsewhere returns one sentence on what to install.
 * @returns {string | null}
 */
export function prepareMachine() {
  if (!missing()) return null;
  if (existsSync("/etc/debian_version") && process.getuid?.() === 0) {
    console.log(`Installing ${PACKAGES.join(", ")} for the browser tests…`);
    const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
    // Another installation may be under way on a machine that has just started.
    const apt = (...words) =>
      spawnSync("apt-get", ["-qq", "-o", "DPkg::Lock::Timeout=120", ...words], { env, encoding: "utf8" });
    apt("update");
    const { stderr } = apt("install", "-y", "--no-install-recommends", ...PACKAGES);
    if (missing()) console.error(stderr);
  }
  const still = missing();
  const how = `on Debian: sudo apt-get install ${PACKAGES.join(" ")}; elsewhere: npx playwright install chromium`;
  return still && `Please install ${still} (${how}).`;
}

function missing() {
  const things = [];
  if (!findBrowser()) things.push("Chromium (or name one with the setting CHROMIUM)");
  if (spawnSync("pdftotext", ["-v"]).error) things.push("pdftotext (of poppler)");
  // Other systems bring fonts for both scripts.
  if (process.platform === "linux") {
    if (!hasFont("hi")) things.push("a Devanagari font");
    if (!hasFont("bn")) things.push("a Bengali font");
  }
  return things.join(" and ");
}

const hasFont = (language) => Boolean(spawnSync("fc-list", [`:lang=${language}`], { encoding: "utf8" }).stdout?.trim());
