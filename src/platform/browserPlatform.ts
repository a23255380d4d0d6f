import { desktopShell, phoneShell } from "@/platform/appShells";
import { browserCamera } from "@/platform/browserCamera";
import { browserDatabases } from "@/platform/browserDatabases";
import { browserClipboard, browserFiles, browserShare } from "@/platform/browserFiles";
import { browserImages } from "@/platform/browserImages";
import { browserNetwork } from "@/platform/browserNetwork";
import { browserPage } from "@/platform/browserPage";
import { browserPrint } from "@/platform/browserPrint";
import { browserStorage } from "@/platform/browserStorage";
import { createNotifications } from "@/platform/notifications";
import type { Platform, SignIn } from "@/platform/platform";

const noSignIn: SignIn = { configured: false, idToken: async () => null };

/**
 * The device that the program runs on, made once at the start, before the address in the browser changes. Making it
 * touches nothing, so that code which only mentions it also runs where there is no page.
 */
export function createBrowserPlatform(signIn = noSignIn): Platform {
  const phone = phoneShell();
  const root = globalThis.document ? new URL(document.documentElement.dataset.root ?? "/", location.href).href : "/";

  return {
    storage: browserStorage(() => localStorage),
    session: browserStorage(() => sessionStorage),
    databases: browserDatabases,
    network: browserNetwork,
    page: browserPage(phone),
    signIn,
    print: browserPrint,
    files: browserFiles,
    share: browserShare,
    clipboard: browserClipboard,
    camera: browserCamera,
    notifications: createNotifications(phone, root),
    images: browserImages,
    phone,
    desktop: desktopShell(),
  };
}
