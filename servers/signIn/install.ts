import { spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import { copyFileSync, existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync } from "node:fs";
import { homedir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";

const FILES = ["package.json", "package-lock.json"];
const here = (file: string) => fileURLToPath(new URL(file, import.meta.url));

/**
 * Installs the emulator unless it is there, and answers with its folder. It takes 240 MB, so it lies in the user's
 * cache under the name of its lock file, where all checkouts find it.
 */
export function installEmulator(): string {
  const cache = join(process.env.XDG_CACHE_HOME || join(homedir(), ".cache"), "hatu-vesk");
  const version = createHash("sha256")
    .update(readFileSync(here("package-lock.json")))
    .digest("hex");
  const folder = join(cache, `sign-in-${version.slice(0, 12)}`);
  if (existsSync(folder)) return folder;

  console.log(`Installing the sign-in emulator into ${folder}…`);
  mkdirSync(cache, { recursive: true });
  // Under another name until it is whole: the installation may be broken off, or run twice at once.
  const making = mkdtempSync(join(cache, "installing-"));
  try {
    for (const file of FILES) copyFileSync(here(file), join(making, file));
    const { status, stderr } = spawnSync("npm ci --ignore-scripts --no-audit --no-fund", {
      cwd: making,
      shell: true,
      encoding: "utf8",
    });
    if (status !== 0) throw new Error(`The sign-in emulator could not be installed.\n${stderr}`);
    renameSync(making, folder);
  } catch (error) {
    if (!existsSync(folder)) throw error;
  } finally {
    rmSync(making, { recursive: true, force: true });
  }
  return folder;
}
