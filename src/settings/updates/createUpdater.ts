import type { Platform } from "@/platform/platform";
import { androidBackend, type Backend, webBackend, windowsBackend } from "./backends";
import { createRunner } from "./runner";
import { createReleases, THIS_BUILD, type UpdateOffer } from "./updateManifest";
import type { Translate } from "./updateTexts";
import { otaReady } from "./webRelease";

export type Updater = ReturnType<typeof createUpdater>;

/** Everything that a device does about updates. Nothing is installed, and so closes the app, when `beforeInstall` rejects. */
export function createUpdater(platform: Platform, build = THIS_BUILD, beforeInstall = async () => {}) {
  const { phone, desktop } = platform;
  const releases = createReleases(platform, build);
  const careful = (backend: Backend): Backend => ({
    ...backend,
    install: (staged) => beforeInstall().then(() => backend.install(staged)),
  });
  const runner = createRunner({
    native: [windowsBackend(desktop, build, releases), androidBackend(phone)].map(careful),
    web: careful(webBackend(phone)),
  });

  return {
    ...releases,
    ...runner,
    otaReady: () => otaReady(phone),

    /** Asks what is new for this device; a package that was downloaded before becomes ready. Rejects with "no net". */
    async findUpdate(t?: Translate): Promise<UpdateOffer | null> {
      const latest = await releases.fetchLatest();
      const installed = releases.installedVer();
      const offer = installed ? await releases.pickUpdate(installed, latest) : null;
      // Whoever backs out of the phone's installer leaves the phase at "installing".
      const isFetching = runner.busy() && runner.current().phase !== "installing";
      if (offer && !offer.web && !isFetching) await runner.checkStagedUpdate(offer.tag, offer.sha, t);
      const isUnsigned =
        offer && runner.updaterKind() === "windows" && !(await releases.isExeSigned(offer.tag, offer.url, offer.sha));
      return isUnsigned ? { ...offer, isUnsigned } : offer;
    },

    /** Where an offer can be had outside the app; empty for a file that the app itself refuses. */
    linkTo: ({ url, sha, isUnsigned }: UpdateOffer) => (isUnsigned || runner.hasRefused(sha) ? "" : url),

    /** Downloads an offer afresh. A web release is applied at once; an installer waits for a second tap. */
    async takeUpdate({ url, sha, tag, web }: UpdateOffer, t?: Translate): Promise<void> {
      if (runner.busy()) return;
      runner.reset();
      const { phase } = await runner.runUpdate(url, sha, tag, t, web);
      if (web && phase === "ready") await runner.applyUpdate(t);
    },
  };
}
