import { whenIdle } from "@/platform/whenIdle";
import { websiteErrand } from "@/settings/shared/websiteErrand";
import type { BizState } from "@/store/bizState";

/** What the shell asks of the maker's services and of the day's planner, each in one place. */
export interface ShellServices {
  /** Hands a website that was connected before there was a business to the first one. */
  claimWebsite(bizId: string): Promise<void>;
  /** The day's most important points for the owner, a line each. */
  dailyBrief(state: BizState): Promise<string[]>;
}

/** The services of this device. */
export const deviceServices: ShellServices = {
  claimWebsite: async (bizId) => websiteErrand((errands) => errands.claim(bizId)),
  async dailyBrief(state) {
    const { briefLines } = await import("@/home/shared/briefLines");
    // The first look comes right at unlocking, when the home page is to be drawn.
    await whenIdle();
    return briefLines(state);
  },
};
