/*
 * Checks how a published manifest becomes a release: fetchLatest runs against a test server that
 * answers in place of the network, and parseWeb is given single entries directly. What cannot be
 * read as a manifest with a version ends in the one error "no net", whereas a faulty checksum or
 * web entry is merely left out.
 */
import { expect, it } from "vitest";
import { createTestPlatform, type TestServer } from "@/test/testPlatform";
import { createReleases } from "./updateManifest";
import { parseWeb } from "./webRelease";

const BUILD = { host: "https://host.example", manifest: "https://else.example/v.json", publicKey: "", isDesktop: true };
const SHA = "ab".repeat(32);
const reading = (server: TestServer, build = BUILD) => createReleases(createTestPlatform({ server }), build);

it("reads the newest version, with the usual addresses where it names none", async () => {
  // The "apkSha256" has 63 digits and "web" is no object, so they become empty and null without
  // spoiling the rest.
  const manifest = { latest: "v2.0.0", apkSha256: SHA.slice(1), exeSha256: SHA.toUpperCase(), exeSig: "c2ln", web: 1 };
  // The notes echo the request, which lets the expected result prove the address and the cache
  // mode.
  const releases = reading((request) => Response.json({ ...manifest, notes: `${request.url} ${request.cache}` }));
  expect(await releases.fetchLatest(true)).toEqual({
    tag: "2.0.0",
    notes: "https://else.example/v.json no-store",
    url: "https://host.example/hatuvesk/hatuvesk-latest.apk",
    apkUrl: "https://host.example/hatuvesk/hatuvesk-latest.apk",
    exeUrl: "https://host.example/hatuvesk/HatuVesk-Setup-latest.exe",
    apkSha256: "",
    exeSha256: SHA,
    web: null,
  });
  // Signatures are filed under the lower-case checksum, so the case of the question does not
  // matter.
  expect(releases.exeSigFor(SHA.toUpperCase())).toBe("c2ln");
});

it.each<[string, TestServer]>([
  ["no version", () => Response.json({})],
  ["null", () => Response.json(null)],
  ["a page instead", () => new Response("<html>")],
  ["a refusal", () => Response.json({ latest: "2" }, { status: 503 })],
  ["no connection", () => Promise.reject(new TypeError("Failed to fetch"))],
])("a manifest with %s is 'no net'", async (_, server) => {
  await expect(reading(server).fetchLatest()).rejects.toThrow("no net");
});

it("asks nobody in a build without a manifest", async () => {
  const releases = reading(() => Response.json({ latest: "2" }), { ...BUILD, manifest: "" });
  await expect(releases.fetchLatest()).rejects.toThrow("no net");
});

const WEB = { version: "1.2.3", url: "https://host.example/web.zip", sha256: SHA, minNative: 12, sig: "c2ln" };

it.each([
  [{ version: "V1.2.3", sha256: SHA.toUpperCase(), minNative: "12", notes: "" }, WEB],
  [{ minNative: null }, { ...WEB, minNative: 0 }],
  [{ minNative: 12.5 }, null],
  [{ minNative: undefined }, null],
  [{ version: "1.2.3-rc1" }, null],
  [{ url: "http://host.example/web.zip" }, null],
  [{ url: "HTTPS://host.example/web.zip" }, null],
  [{ sha256: SHA.slice(1) }, null],
  [{ sig: "" }, null],
])("a web release with %j", (changed, read) => {
  expect(parseWeb({ ...WEB, ...changed })).toEqual(read);
});
