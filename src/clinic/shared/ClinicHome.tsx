import { lazy, Suspense } from "react";

const Centre = lazy(async () => ({ default: (await import("../centre/ClinicDashboard")).ClinicDashboard }));

/** The command centre as a clinic's home. No other business loads it. */
export function ClinicHome() {
  return (
    <Suspense>
      <Centre />
    </Suspense>
  );
}
