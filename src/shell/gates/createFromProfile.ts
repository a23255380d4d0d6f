import type { Platform } from "@/platform/platform";
import { createMailer } from "@/platform/email";
import type { BizState } from "@/store/bizState";
import { workshopForType } from "@/store/profile/businessType";
import type { Business } from "@/store/records/business";
import { deviceServices } from "../services";

/** Creates and opens the business that the wizard has described, and welcomes its owner by e-mail. */
export async function createFromProfile(
  platform: Platform,
  get: () => BizState,
  profile: Business,
  services = deviceServices,
): Promise<void> {
  const bizId = await get().createBusiness({ ...profile, workshop: profile.workshop || workshopForType(profile.type) });
  if (!bizId) return;
  void services.claimWebsite(bizId).catch(() => undefined);
  const email = profile.email || get().user?.email;
  const mailer = createMailer(platform, () => get().business);
  if (email && !get().cloudOff) mailer.sendWelcomeEmail(email, profile.name, profile.owner);
}
