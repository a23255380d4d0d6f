import { IS_DESKTOP } from "@/base/config";
import type { BizState } from "@/store/bizState";

export type CloudBusiness = BizState["businesses"][number];

/** What the cloud has for a new device: businesses to restore, a login as staff, or nothing. */
export type Finding =
  { phase: "found"; entries: CloudBusiness[] } | { phase: "checking" | "staff" | "empty" | "neterr" };

interface Cloud {
  index(): Promise<CloudBusiness[]>;
  /** The number of businesses that gave this account a login. */
  staffInvites(): Promise<number>;
}

/** Looks what the account has in the cloud. The desktop app restores nothing from there. */
export async function lookInCloud(cloud: Cloud, isDesktop = IS_DESKTOP): Promise<Finding> {
  try {
    const entries = isDesktop ? [] : (await cloud.index()).filter(({ deletedAt }) => !deletedAt);
    if (entries.length > 0) return { phase: "found", entries };
    return { phase: (await cloud.staffInvites()) > 0 ? "staff" : "empty" };
  } catch {
    return { phase: "neterr" };
  }
}
