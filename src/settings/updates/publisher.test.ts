/*
 * Runs the shell commands of the publishing guide on made-up files, then lets a phone and a PC
 * update from the result. The manifest and public key that the commands write go to two updaters,
 * and the update host holds the same files. If the guide, the signed payloads and the reading code
 * stop agreeing, this fails.
 */
import { execFileSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, it, onTestFinished, vi } from "vitest";
import { testDesktopApp, testPhoneApp } from "@/test/appShells";
import { createTestPlatform } from "@/test/testPlatform";
import { startUpdateHost } from "../../../servers/updates/updateHost";
import { createUpdater } from "./createUpdater";

// Whichever version this build carries, that of the documents is newer.
vi.mock(import("../shared/versions"), async (original) => ({ ...(await original()), builtVersion: () => "1.0.4" }));

it("installs what a publisher signed with OpenSSL, by the commands in the documents", async () => {
  const folder = mkdtempSync(join(tmpdir(), "release-"));
  const host = await startUpdateHost();
  onTestFinished(() => host.stop().then(() => rmSync(folder, { recursive: true })));
  // The commands work on the folder's files, so the host must hold the same bytes for the
  // checksums to match.
  for (const name of ["app.apk", "setup.exe", "web.zip"]) {
    writeFileSync(join(folder, name), `The bytes of ${name}`);
    host.files.set(name, `The bytes of ${name}`);
  }
  // The blocks become one script, so what an earlier block sets is still there for a later one.
  // The address turns to https because parseWeb refuses any other.
  const commands = [...readFileSync("docs/publishing-updates.md", "utf8").matchAll(/```sh\n(.*?)```/gs)]
    .map(([, block]) => block.replace("https://updates.example", host.url.replace("http:", "https:")))
    .join("");
  execFileSync("sh", ["-ec", commands], { cwd: folder });
  const [published, publicKey] = ["version.json", "publisher.pub"].map((name) =>
    readFileSync(join(folder, name), "utf8"),
  );
  const manifest = JSON.parse(published) as { exeSha256: string; web: { sha256: string } };
  expect(publicKey).toHaveLength(124);

  const [phone, pc] = [testPhoneApp(), testDesktopApp()];
  const server = () => new Response(published);
  const build = { host: "", manifest: "/version.json", publicKey };
  const onPhone = createUpdater(createTestPlatform({ server, phone }), { ...build, isDesktop: false });
  const onPc = createUpdater(createTestPlatform({ server, desktop: pc.invoke }), { ...build, isDesktop: true });
  // Taking the web release also applies it, while the PC's installer waits for applyUpdate.
  await onPhone.takeUpdate((await onPhone.findUpdate())!);
  await onPc.takeUpdate((await onPc.findUpdate())!);
  await onPc.applyUpdate();

  expect(phone.machine.installed).toEqual([manifest.web.sha256]);
  expect(pc.machine.installed).toEqual([manifest.exeSha256]);
});
