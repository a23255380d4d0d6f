import { type BizStore, createBiz } from "@/store/createBiz";
import type { TestPlatform } from "./testPlatform";

/** Starts the program on a test device, up to its first or lock screen. Its PINs are quick to check. */
export async function startDevice(platform: TestPlatform): Promise<BizStore> {
  const biz = createBiz(platform, { rounds: { rounds: 10, olderRounds: 5 } });
  await biz.getState().checkVault();
  return biz;
}

/** Waits until everything that was under way is written, or never will be. */
export async function settle(platform: TestPlatform): Promise<void> {
  let writes = -1;
  while (writes !== platform.test.writes) {
    writes = platform.test.writes;
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}
