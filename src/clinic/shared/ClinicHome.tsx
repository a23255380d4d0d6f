import { loadedLater } from "@/kit/loadedLater";

/** The command centre as a clinic's home. No other business loads it. */
export const ClinicHome = loadedLater(async () => (await import("../centre/ClinicDashboard")).ClinicDashboard);
