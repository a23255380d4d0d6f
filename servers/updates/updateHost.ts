import { createHash, generateKeyPairSync, randomBytes, sign } from "node:crypto";
import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { builtVersion } from "../../src/settings/shared/versions.ts";

/** Stands in for the host of the releases: made-up files, signed with a key pair that lasts as long as it runs. */
export async function startUpdateHost({ port = 0 } = {}) {
  const keys = generateKeyPairSync("ec", { namedCurve: "P-256" });
  const signature = (...lines: (string | number)[]) =>
    sign("sha256", Buffer.from(lines.join("\n")), { key: keys.privateKey, dsaEncoding: "ieee-p1363" }).toString(
      "base64",
    );

  /** What is served, by the name of the file, in whichever folder it is asked for. A test may write into it. */
  const files = new Map<string, Buffer | string>();
  const server = createServer((request, response) => {
    const file = files.get(request.url?.split("/").at(-1) ?? "");
    response.statusCode = file ? 200 : 404;
    response.setHeader("access-control-allow-origin", "*").end(file);
  });
  await once(server.listen(port, "127.0.0.1"), "listening");
  const url = `http://localhost:${(server.address() as AddressInfo).port}`;

  function newFile(name: string, host = url) {
    const content = randomBytes(300_000);
    files.set(name, content);
    return { url: `${host}/hatuvesk/${name}`, sha256: createHash("sha256").update(content).digest("hex") };
  }

  function webRelease(version: string, minNative: number) {
    // It must be https, which this host does not speak: the stand-in for the phone's plugin leads it here.
    const bundle = newFile(`web-${version}.zip`, url.replace("http:", "https:"));
    return { version, ...bundle, minNative, sig: signature(version, bundle.url, bundle.sha256, minNative) };
  }

  /** Publishes both installers, and a web release where one is named. Gives the manifest. */
  function publish({ native = builtVersion(), web = "", minNative = 1, notes = "" } = {}) {
    const [apk, exe] = [newFile(`app-${native}.apk`), newFile(`setup-${native}.exe`)];
    const manifest = {
      latest: native,
      notes,
      apk: apk.url,
      apkSha256: apk.sha256,
      exe: exe.url,
      exeSha256: exe.sha256,
      exeSig: signature(native, exe.url, exe.sha256),
      web: web ? webRelease(web, minNative) : undefined,
    };
    files.set("version.json", JSON.stringify(manifest));
    return manifest;
  }

  publish();
  return {
    url,
    /** For the build setting OTA_PUBLIC_KEY. */
    publicKey: keys.publicKey.export({ type: "spki", format: "der" }).toString("base64"),
    files,
    publish,
    async stop() {
      server.closeAllConnections();
      await once(server.close(), "close");
    },
  };
}
