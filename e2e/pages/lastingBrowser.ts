import { execFileSync } from "node:child_process";
import { chromium, type Page } from "@playwright/test";
import { launchOptions } from "../../scripts/browser.mjs";

export interface LastingBrowser {
  page: Page;
  /** Ends every process of this browser at once, with no chance to write anything. Resolves when they are gone. */
  kill(): Promise<void>;
}

/** Starts a browser of its own, which keeps its data in a folder as the one on a shop's counter does. */
export async function startLastingBrowser(profile: string, baseURL: string): Promise<LastingBrowser> {
  const context = await chromium.launchPersistentContext(profile, { ...launchOptions(), baseURL });
  const system = await context.browser()!.newBrowserCDPSession();
  const { processInfo } = await system.send("SystemInfo.getProcessInfo");
  const { id } = processInfo.find(({ type }) => type === "browser")!;
  const gone = new Promise((resolve) => context.once("close", resolve));
  let isRunning = true;
  void gone.then(() => (isRunning = false));

  return {
    page: context.pages()[0],
    async kill() {
      if (isRunning) killTree(id);
      isRunning = false;
      await gone;
    },
  };
}

function killTree(id: number) {
  if (process.platform === "win32") execFileSync("taskkill", ["/pid", String(id), "/T", "/F"]);
  // Playwright starts each browser as the leader of a process group of its own.
  else process.kill(-id, "SIGKILL");
}
