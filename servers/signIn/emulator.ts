/*
 * Runs the Firebase sign-in emulator in this process, mails its password reset links and, where a
 * file is named, keeps the accounts in it. The saved accounts are loaded over the emulator's own
 * HTTP interface before the listener for changes is added. From then on each finished client
 * request queues a pass that mails new links and saves the accounts.
 */
import { once } from "node:events";
import { existsSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { createServer, type RequestListener } from "node:http";
import { createRequire } from "node:module";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import type { Mailer } from "../api/mail.ts";
import { installEmulator } from "./install.ts";

interface EmulatorOptions {
  project: string;
  /** 0 takes a free one. */
  port: number;
  mailer: Mailer;
  /** Where the accounts are kept from one start to the next. */
  file?: string;
}

/** Both paths are private to firebase-tools, which is why its version is pinned. */
function emulatorOf(project: string): Promise<RequestListener> {
  // Resolves modules from the folder of the installed emulator instead of this program's own.
  const load = createRequire(join(installEmulator(), "package.json"));
  const { createApp } = load("firebase-tools/lib/emulator/auth/server.js");
  const { SingleProjectMode } = load("firebase-tools/lib/emulator/auth/index.js");
  return createApp(project, SingleProjectMode.ERROR);
}

/** Runs Google's own emulator of the sign-in service within this process. */
export async function startEmulator({ project, port, mailer, file }: EmulatorOptions) {
  const server = createServer(await emulatorOf(project));
  await once(server.listen(port, "127.0.0.1"), "listening");
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  async function manage<Reply>(method: string, path: string, body?: object): Promise<Reply> {
    // The emulator takes `Bearer owner` as an administrator. The listener below also uses it to
    // tell these calls from those of clients.
    const headers = { authorization: "Bearer owner", "content-type": "application/json" };
    const response = await fetch(url + path, { method, headers, ...(body && { body: JSON.stringify(body) }) });
    if (!response.ok) throw new Error(`The sign-in emulator refused ${path}: ${await response.text()}`);
    return (await response.json()) as Reply;
  }

  const accounts = `/identitytoolkit.googleapis.com/v1/projects/${project}/accounts`;
  // As a new real project, which does not give away who has an account.
  await manage("PATCH", `/identitytoolkit.googleapis.com/v2/projects/${project}/config?updateMask=emailPrivacyConfig`, {
    emailPrivacyConfig: { enableImprovedEmailPrivacy: true },
  });
  if (file && existsSync(file)) {
    const users = JSON.parse(readFileSync(file, "utf8")) as { localId: string; validSince?: string }[];
    if (users.length > 0) await manage("POST", `${accounts}:batchCreate`, { users });
    // Else every browser would have to sign in again.
    for (const { localId, validSince = "1" } of users)
      await manage("POST", `${accounts}:update`, { localId, validSince });
  }

  // The emulator may list a link again on the next pass, so those already handled are remembered;
  // otherwise one request could bring many mails.
  const mailed = new Set<string>();
  async function passOnChanges() {
    type Link = { email: string; oobLink: string };
    const { oobCodes } = await manage<{ oobCodes: Link[] }>("GET", `/emulator/v1/projects/${project}/oobCodes`);
    for (const { email, oobLink } of oobCodes.filter((link) => !mailed.has(link.oobLink))) {
      mailed.add(oobLink);
      await mailer.send({ to: email, subject: "Reset your password", text: `Open ${oobLink}` });
    }
    if (!file) return;
    const { users = [] } = await manage<{ users?: object[] }>("GET", `${accounts}:batchGet?maxResults=-1`);
    // Written beside the old file and then renamed over it, so that a break during the writing
    // leaves the former accounts whole.
    writeFileSync(`${file}.new`, JSON.stringify(users), { mode: 0o600 });
    renameSync(`${file}.new`, file);
  }

  // One chain for all passes: they run one after another and never write the same `.new` file at
  // once.
  let passing = Promise.resolve();
  // Prepended to run before the emulator's own handler, so that the `finish` listener is there
  // before the reply can end.
  server.prependListener("request", ({ headers, method }, reply) => {
    // `passOnChanges` makes such calls itself, and without this each pass would set off the next
    // without end.
    if (headers.authorization === "Bearer owner" || method === "OPTIONS") return;
    // The `catch` keeps the chain going: after a rejection, the passes that follow would be
    // skipped.
    reply.on("finish", () => (passing = passing.then(passOnChanges).catch(console.error)));
  });

  return {
    url,
    async stop() {
      // The pass still has to ask the emulator, so the server may close only after it.
      await passing;
      const closed = once(server.close(), "close");
      server.closeAllConnections();
      await closed;
    },
  };
}
