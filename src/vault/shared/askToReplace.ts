import type { Platform } from "@/platform/platform";
import { isLive } from "./syncMarks";

const EVERYWHERE = " This also replaces the data on your other devices.";

/** Asks before all data of a business is replaced, and says so when live sync will carry that to other devices. */
export const askToReplace = ({ page, storage }: Platform, bizId: string, question: string): boolean =>
  page.confirm(question + (isLive(storage, bizId) ? EVERYWHERE : ""));
