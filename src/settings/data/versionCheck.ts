import type { Updater } from "../shared/updater";
import { cmpVer } from "../shared/versions";
import { reasonOf } from "../updates/updateTexts";

export interface NativeOffer {
  tag: string;
  url: string;
  sha: string;
}

/** A newer build; or words on why there is none; a "bad" check leaves an earlier offer standing. */
export type Checked = { offer: NativeOffer } | { tone: "plain" | "bad"; text: string };

const NO_VERSION =
  "This build cannot tell which version it is, so it will never offer an update. Reinstall the latest build from the website.";

/** Compares the installed app with the newest published one. Web releases are not looked at. */
export async function checkVersion(
  updater: Pick<Updater, "installedVer" | "fetchLatest" | "shaFor">,
): Promise<Checked> {
  const installed = updater.installedVer();
  if (!installed) return { tone: "bad", text: NO_VERSION };
  try {
    const latest = await updater.fetchLatest();
    const { tag, url } = latest;
    const order = cmpVer(installed, tag);
    if (order < 0) return { offer: { tag, url, sha: updater.shaFor(latest) } };
    if (order === 0) return { tone: "plain", text: `You are on the latest build (${installed}).` };
    return { tone: "plain", text: `You have ${installed}, which is newer than the published ${tag}.` };
  } catch (error) {
    return { tone: "bad", text: `Could not reach the release server: ${reasonOf(error)}` };
  }
}
