import { expect, it } from "vitest";
import type { Latest } from "../shared/updater";
import { checkVersion } from "./versionCheck";

const url = "https://updates.example/app.apk";

it.each([
  ["1.0.4", "1.0.10", { offer: { tag: "1.0.10", url, sha: "ab12" } }],
  ["1.0.4", "1.0.4", { tone: "plain", text: "You are on the latest build (1.0.4)." }],
  ["1.0.4", "1.0.3", { tone: "plain", text: "You have 1.0.4, which is newer than the published 1.0.3." }],
  ["1.0.4", null, { tone: "bad", text: "Could not reach the release server: no net" }],
  ["", "1.0.10", { tone: "bad", text: expect.stringContaining("cannot tell which version it is") }],
])("compares the installed '%s' with the published %s", async (installed, tag, checked) => {
  const fetchLatest = async () => (tag ? ({ tag, url } as Latest) : Promise.reject(new Error("no net")));
  expect(await checkVersion({ installedVer: () => installed, fetchLatest, shaFor: () => "ab12" })).toEqual(checked);
});
