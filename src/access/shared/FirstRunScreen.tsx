import { lazy } from "react";
import { platform, useBiz } from "@/store/useBiz";
import { LockScreen } from "./LockScreen";

const CloudFirstRun = lazy(async () => ({ default: (await import("../first-run/CloudFirstRun")).CloudFirstRun }));

/** What a device without a business shows: its owner sets up a vault, unless his account has one in the cloud. */
export function FirstRunScreen() {
  const user = useBiz((state) => state.user);
  if (!platform.signIn.configured || !user) return <LockScreen mode="setup" />;
  return <CloudFirstRun key={user.uid} uid={user.uid} email={user.email} />;
}
