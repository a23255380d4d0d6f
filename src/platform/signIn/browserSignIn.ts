import { SIGN_IN_CONFIGURED } from "@/base/config";
import type { Platform, SignIn } from "@/platform/platform";
import { createSignIn } from "./createSignIn";
import { noSignIn } from "./noSignIn";

const addressBar = {
  read: () => location.href,
  replace: (address: string) => history.replaceState(history.state, "", address),
};

/** The sign-in that this build was given. */
export const browserSignIn = (device: Pick<Platform, "session" | "phone" | "desktop">): SignIn =>
  SIGN_IN_CONFIGURED
    ? createSignIn(device, addressBar, async () => (await import("./firebase")).firebaseService())
    : noSignIn();
