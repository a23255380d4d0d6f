import type { Platform } from "@/platform/platform";
import { createMailer } from "@/platform/email";
import type { BizState } from "@/store/bizState";
import { workshopForType } from "@/store/profile/businessType";
import type { Business } from "@/store/records/business";
import { deviceServices, type ShellServices } from "../services";

interface Samples {
  loadSample?: boolean;
  loadSchoolSample?: boolean;
}

async function loadDemo({ page }: Platform, load: () => Promise<{ ok: boolean; error?: string }>) {
  const loaded = await load();
  if (!loaded.ok) page.alert(`Demo data failed: ${loaded.error || "unknown error"}`);
}

/**
 * Creates and opens the business that the wizard has described, and welcomes its owner by e-mail. It rejects when no
 * business comes about, so that the wizard keeps its entries.
 */
export async function createFromProfile(
  platform: Platform,
  get: () => BizState,
  profile: Business,
  { loadSample = false, loadSchoolSample = false }: Samples = {},
  services: Pick<ShellServices, "claimWebsite"> = deviceServices,
): Promise<void> {
  const workshop = profile.workshop || workshopForType(profile.type);
  const name = loadSchoolSample ? `${profile.name} (Demo)` : profile.name;
  const isClinic = workshop === "clinic" || profile.clinic !== undefined;
  const bizId = await get().createBusiness(
    { ...profile, name, workshop },
    loadSample && !loadSchoolSample && !isClinic,
  );
  if (!bizId) throw new Error("The vault was locked meanwhile.");
  if (loadSchoolSample) void loadDemo(platform, get().loadDemoSchool);
  else if (loadSample && isClinic) void loadDemo(platform, get().loadDemoClinic);
  void services.claimWebsite(bizId).catch(() => undefined);
  const email = profile.email || get().user?.email;
  const mailer = createMailer(platform, () => get().business);
  if (email && !get().cloudOff) mailer.sendWelcomeEmail(email, name, profile.owner);
}
