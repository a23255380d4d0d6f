import { lazy, Suspense } from "react";
import { IS_DESKTOP } from "@/base/config";
import { platform } from "@/store/useBiz";

const OfferBanner = lazy(async () => ({ default: (await import("./OfferBanner")).OfferBanner }));

/** A plain browser has nothing to update, and never runs the code for it. */
const isInstalled = () => IS_DESKTOP || platform.phone.isNativeAppNow();

/** At the start, whatever gate is closed: the phone app takes back a bundle that does not report in. */
export async function lookForUpdate() {
  if (isInstalled()) await (await import("./appNotice")).updateNotice.start();
}

/** The place of the banner that offers an update. */
export function UpdateBanner() {
  return <Suspense>{isInstalled() && <OfferBanner />}</Suspense>;
}
