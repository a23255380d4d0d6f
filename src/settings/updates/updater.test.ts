/*
 * Takes updates through their whole course, from finding an offer to installing it, on a simulated
 * phone, PC and browser that fetch from a real local host. Most tests publish a release, sometimes
 * spoil the manifest or a file afterwards, and then look at the updater's state and at what the
 * machine was asked to download or install. The last tests drive the runner alone with downloads
 * settled by hand, because their subject is the order and timing of overlapping runs.
 */
import { afterAll, afterEach, beforeEach, expect, it, vi } from "vitest";
import { testDesktopApp, testPhoneApp } from "@/test/appShells";
import { createTestPlatform } from "@/test/testPlatform";
import { startUpdateHost } from "../../../servers/updates/updateHost";
import type { Backend } from "./backends";
import { createUpdater } from "./createUpdater";
import { createRunner } from "./runner";

// Whichever version this build carries, the releases of these tests are newer.
vi.mock(import("../shared/versions"), async (original) => ({ ...(await original()), builtVersion: () => "1.0.4" }));

/**
 * The tests share this host and its files, so a test that needs a release publishes its own before
 * changing anything.
 */
const host = await startUpdateHost();
afterAll(host.stop);
// Besides keeping the output quiet, the spy lets a test count the warnings about web releases
// whose signature failed.
beforeEach(() => void vi.spyOn(console, "warn").mockReturnValue());
afterEach(() => void vi.restoreAllMocks());

type Manifest = ReturnType<typeof host.publish>;
/**
 * Replaces the manifest without signing anew: the signatures in it still belong to the values that
 * were published.
 */
const forge = (manifest: object) => host.files.set("version.json", JSON.stringify(manifest));

/**
 * Each call builds a fresh updater. Handing the same phone to two calls therefore plays a restart:
 * the updater's memory is gone, but the phone's cache remains.
 */
function device(
  kind: "phone" | "pc" | "browser",
  { publicKey = host.publicKey, phone = testPhoneApp(), beforeInstall = async () => {} } = {},
) {
  const pc = testDesktopApp();
  const shell = { phone: { phone }, pc: { desktop: pc.invoke }, browser: {} }[kind];
  const platform = createTestPlatform({ server: (request) => fetch(request), ...shell });
  const build = { host: host.url, manifest: `${host.url}/version.json`, publicKey, isDesktop: kind === "pc" };
  const updater = createUpdater(platform, build, beforeInstall);
  const take = async () => updater.takeUpdate((await updater.findUpdate())!);
  return { updater, take, machine: kind === "pc" ? pc.machine : phone.machine };
}

it.each([
  ["pc", "exeSha256", "Installing closes the app and opens it again.", true],
  ["phone", "apkSha256", "Installing opens your phone's own installer.", false],
] as const)("a %s downloads its installer, and runs it on the second tap", async (kind, sha, ready, silentInstall) => {
  const manifest = host.publish({ native: "1.1.0" });
  const { updater, take, machine } = device(kind);
  expect(await updater.findUpdate()).not.toHaveProperty("isUnsigned");
  const seen: string[] = [];
  // This listener throws at once and again on each change. The runner swallows that, so the
  // listener after it still hears everything.
  updater.subscribe(() => expect.unreachable("A screen that fails stops nothing."));
  updater.subscribe(({ phase, pct, message }) => seen.push(`${phase} ${pct} ${message}`));
  await take();
  // How many progress reports get through depends on the 120 ms pause, so others may lie between
  // these. The first report of a run passes in any case, since the time of the last one starts at
  // minus infinity.
  expect(seen).toEqual(
    expect.arrayContaining([
      "downloading null Downloading 1.1.0…",
      "downloading 33 Downloading 1.1.0 — 0.1 MB of 0.3 MB",
      "verifying null Checking the download…",
      `ready 100 Downloaded and checked. ${ready}`,
    ]),
  );
  expect(machine.installed).toEqual([]);
  await updater.applyUpdate();
  expect(machine.installed).toEqual([manifest[sha]]);
  expect(updater.current()).toMatchObject({ phase: "installing", silentInstall });
});

it("a phone prefers a web release and applies it on one tap; a PC and a browser never see it", async () => {
  // The web release is older than the package, 1.0.5 against 1.1.0, and still wins on the phone:
  // pickUpdate looks at it first and compares it with the installed 1.0.4 alone.
  const manifest = host.publish({ native: "1.1.0", web: "1.0.5", minNative: 12 });
  const { updater, take, machine } = device("phone");
  await take();
  expect(machine.installed).toEqual([manifest.web!.sha256]);
  expect(updater.current()).toMatchObject({ version: "1.0.5", message: "Applying the update…" });
  expect(await device("pc").updater.findUpdate()).toMatchObject({ tag: "1.1.0", url: manifest.exe, web: false });
  expect(await device("browser").updater.findUpdate()).toBeNull();
});

it.each([
  ["pc", "setup-1.1.0.exe", "", "Checksum failed."],
  ["phone", "app-1.1.0.apk", "", "this download is not the file the release published"],
  ["phone", "web-1.1.0.zip", "1.1.0", "Checksum failed."],
] as const)("a %s does not install a changed %s", async (kind, file, web, reason) => {
  host.publish({ native: "1.1.0", web });
  // The manifest keeps the checksum of the original bytes, so the download arrives whole but does
  // not match.
  host.files.set(file, "Something else");
  const phone = testPhoneApp();
  const { updater, take, machine } = device(kind, { phone });
  const offer = (await updater.findUpdate())!;
  expect(updater.linkTo(offer)).toBe(offer.url);
  await take();
  expect(updater.current()).toMatchObject({
    phase: "error",
    message: "Download failed",
    error: `${reason} Nothing was changed — try again.`,
  });
  // The address was still offered before the download. Once the runner has noted the checksum as
  // refused, the link is withdrawn as well, so the user is not led to the same file by another
  // way.
  expect(updater.linkTo(offer)).toBe("");
  await updater.applyUpdate();
  expect(updater.current()).toMatchObject({ message: "Nothing to install", error: "Download the update first." });
  expect([machine.installed, phone.machine.cache.size]).toEqual([[], 0]);
});

// A file that is missing says nothing against the published one, so its checksum is not noted as
// refused and the link stays.
it("still links to a file that did not arrive", async () => {
  const manifest = host.publish({ native: "1.1.0" });
  host.files.delete("app-1.1.0.apk");
  const { updater, take } = device("phone");
  await take();
  expect([updater.current().phase, updater.linkTo((await updater.findUpdate())!)]).toEqual(["error", manifest.apk]);
});

// The hook before installing rejects, which must end in the phase "error" before the installer is
// reached.
it("installs nothing while the books cannot be stored", async () => {
  host.publish({ native: "1.1.0" });
  const { updater, take, machine } = device("pc", {
    beforeInstall: () => Promise.reject(new Error("The disk is full.")),
  });
  await take();
  await updater.applyUpdate();
  expect(updater.current()).toMatchObject({ phase: "error", error: expect.stringContaining("The disk is full.") });
  expect(machine.installed).toEqual([]);
});

// The signature covers version, address and checksum together. In "another file" the address and
// checksum fit each other, so a checksum test would pass and the signature alone gives the change
// away. In "another signature" the publisher did sign, but for the web release.
it.each<[string, (manifest: Manifest) => object, string?]>([
  ["another address", ({ apk }) => ({ exe: apk })],
  ["another file", ({ apk, apkSha256 }) => ({ exe: apk, exeSha256: apkSha256 })],
  ["another version", () => ({ latest: "9.0.0" })],
  ["another signature", ({ web }) => ({ exeSig: web!.sig })],
  ["no signature", () => ({ exeSig: undefined })],
  ["a build without a key", () => ({}), ""],
])("a Windows installer with %s is neither downloaded nor linked to", async (_, changed, publicKey) => {
  const manifest = host.publish({ native: "1.1.0", web: "1.1.0" });
  forge({ ...manifest, ...changed(manifest) });
  // A row without a key passes undefined, so the device falls back to the host's own key.
  const { updater, take, machine } = device("pc", { publicKey });
  expect(await updater.findUpdate()).toMatchObject({ isUnsigned: true });
  await take();
  expect(updater.current()).toMatchObject({ phase: "error", message: "Download failed" });
  await updater.applyUpdate();
  expect([machine.asked, machine.installed]).toEqual([[], []]);
});

// The number is the count of warnings. Version and build number are compared before the signature,
// so the last two rows drop out silently. Lowering the build number to 0 gets past that
// comparison, but the number is part of what was signed.
it.each<[string, object, number]>([
  ["another address", { url: "https://elsewhere.example/web.zip" }, 1],
  ["another checksum", { sha256: "0".repeat(64) }, 1],
  ["a lower build number", { minNative: 0 }, 1],
  ["a signature that is none", { sig: "%%" }, 1],
  ["a build number above the app's", { minNative: 13 }, 0],
  ["the installed version", { version: "1.0.4" }, 0],
])("a web release with %s gives way to the package", async (_, changed, warnings) => {
  const manifest = host.publish({ native: "1.1.0", web: "1.1.0" });
  forge({ ...manifest, web: { ...manifest.web, ...changed } });
  expect(await device("phone").updater.findUpdate()).toMatchObject({ url: manifest.apk, web: false });
  expect(console.warn).toHaveBeenCalledTimes(warnings);
});

it.each(["pc", "phone"] as const)("a %s refuses a release without a checksum", async (kind) => {
  forge({ ...host.publish({ native: "1.1.0" }), apkSha256: "", exeSha256: "" });
  const { updater, take, machine } = device(kind);
  await take();
  expect(updater.current()).toMatchObject({ phase: "error", message: "Cannot verify" });
  await updater.applyUpdate();
  expect(machine.installed).toEqual([]);
});

it("finds the package in the cache after a restart, and keeps it while the phone refuses to install", async () => {
  const manifest = host.publish({ native: "1.1.0" });
  const phone = testPhoneApp();
  await device("phone", { phone }).take();
  const { updater } = device("phone", { phone });
  // Finding the update is enough here: the package from the first device is still in the cache
  // under the published checksum, so the state goes straight to "ready".
  await updater.findUpdate();
  expect(updater.current()).toMatchObject({ phase: "ready", pct: 100, version: "1.1.0" });

  phone.machine.mayInstall = false;
  expect(await updater.canInstallDirectly()).toBe(false);
  await updater.applyUpdate();
  expect(updater.current().error).toMatch(/^Permission required: Turn on 'Install unknown apps' for Hatu Vesk/);
  phone.machine.mayInstall = true;
  // A failed installation leaves the staged file in place, so the second try needs no new
  // download; the single entry in "asked" below shows it.
  await updater.applyUpdate();
  expect(updater.current()).toMatchObject({ phase: "installing", error: "" });
  expect(phone.machine).toMatchObject({ asked: [manifest.apk], installed: [manifest.apkSha256] });
});

it("makes the package ready again for whoever backed out of the phone's installer", async () => {
  host.publish({ native: "1.1.0" });
  const { updater, take } = device("phone");
  await take();
  await updater.applyUpdate();
  // The phase is still "installing", which counts as busy. No other run has started since the
  // question, though, so checkStagedUpdate may set the kept package to "ready" again.
  await updater.findUpdate();
  expect(updater.current().phase).toBe("ready");
});

it("has nothing to replace in a browser", async () => {
  const { updater } = device("browser");
  expect(await updater.runUpdate(host.url, "ab", "2")).toMatchObject({ phase: "error", message: "Not available here" });
  expect([updater.updaterKind(), await updater.canInstallDirectly()]).toEqual(["none", false]);
});

/** A runner whose downloads report, end and fail when the test says so. */
function byHand() {
  // Entries stand in the order in which the backend was asked, so an index names a download that
  // really began, not a call of runUpdate.
  const downloads: { report(got: number, all: number): void; end(item: string): void; fail(why: Error): void }[] = [];
  const installed: string[] = [];
  const backend: Backend = {
    name: "Android",
    silent: false,
    available: () => true,
    download: ({ report }) => new Promise((end, fail) => downloads.push({ report, end, fail })),
    install: async (item) => void installed.push(item),
  };
  return { runner: createRunner({ native: [backend], web: backend }), downloads, installed };
}
/**
 * Waits until the pending promise callbacks have run, so that a download chained behind another
 * has had its chance to begin.
 */
const aMoment = () => new Promise(setImmediate);

it("reports at most every 120 ms, never 100 before the end, and nothing after it", async () => {
  const { runner, downloads } = byHand();
  const run = runner.runUpdate("a", "ab", "2");
  // A second call during a run gets the running state and starts nothing. Awaiting it also gives
  // the first download time to begin, so downloads[0] exists below.
  expect(await runner.runUpdate("b", "cd", "3")).toMatchObject({ phase: "downloading", version: "2" });
  const reportAt = (time: number, received: number, total: number) => {
    vi.spyOn(performance, "now").mockReturnValue(time);
    downloads[0].report(received, total);
    return runner.current().pct;
  };
  // 29 / 100 * 100 is a hair below 29.
  expect([reportAt(0, 29, 100), reportAt(119, 50, 100), reportAt(120, 100, 100)]).toEqual([28, 28, 99]);
  // A total of 0 means unknown, so there is no percentage; 1,572,864 / 1,048,576 gives the 1.5 MB.
  expect([reportAt(240, 1_572_864, 0), runner.current().message]).toEqual([null, "Downloading 2 — 1.5 MB"]);
  downloads[0].end("file");
  await run;
  expect(reportAt(999, 5, 100)).toBe(100);
});

it.each(["ends", "fails"])("a download that was put off holds back the next one until it %s, unheard", async (how) => {
  const { runner, downloads, installed } = byHand();
  void runner.runUpdate("a", "ab", "2");
  // The first download has to begin before the reset, since one that has begun cannot be stopped.
  // The second is retired before its turn comes, so the backend is not asked for it.
  await aMoment();
  runner.reset();
  void runner.runUpdate("put off before it began", "ab", "2");
  runner.reset();
  const last = runner.runUpdate("b", "cd", "3");
  await aMoment();
  expect(downloads).toHaveLength(1);

  // The retired run still reports and settles, but its turn is over: the report changes nothing,
  // and neither its file nor its error reaches the state of version 3.
  downloads[0].report(1, 2);
  if (how === "ends") downloads[0].end("old");
  else downloads[0].fail(new Error("Cut off."));
  await aMoment();
  expect(runner.current()).toMatchObject({ phase: "downloading", version: "3", pct: null });
  downloads[1].end("new");
  await last;
  await runner.applyUpdate();
  // Two downloads for three calls: the middle one was skipped, and "old" was not staged.
  expect([downloads.length, installed]).toEqual([2, ["new"]]);
});
