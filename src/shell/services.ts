import { websiteErrand } from "@/settings/shared/websiteErrand";
import type { BizState } from "@/store/bizState";

/** What the shell asks of the maker's services and of the day's planner, each in one place. */
export interface ShellServices {
  /** Hands a website that was connected before there was a business to the first one. */
  claimWebsite(bizId: string): Promise<void>;
  /** The day's most important points for the owner, a line each. */
  dailyBrief(state: BizState): Promise<string[]>;
}

/** None of them is configured; they answer as if there were nothing to connect or to say. */
export const notConfigured: ShellServices = {
  claimWebsite: async () => undefined,
  dailyBrief: async () => [],
};

/** The services of this device. */
export const deviceServices: ShellServices = {
  ...notConfigured,
  claimWebsite: async (bizId) => websiteErrand((errands) => errands.claim(bizId)),
};
