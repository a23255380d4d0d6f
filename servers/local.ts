/*
 * Runs the cloud build and five servers around it in one process. `startLocalCloud` starts the
 * program first and then the entries of `SERVERS` one after another, entering the address of each
 * into `hosts`. Every server answers with a `url` and a `stop`, so one loop can start them all and
 * one function can end them.
 */
import { randomBytes } from "node:crypto";
import { mkdirSync } from "node:fs";
import { join } from "node:path";
import { LOCAL_PROJECT } from "../scripts/builds.mjs";
import { serve } from "../scripts/serve.mjs";
import { openPglite } from "./api/database/pglite.ts";
import type { Mailer } from "./api/mail.ts";
import { readSettings } from "./api/settings.ts";
import { startApi } from "./api/startApi.ts";
import { startBucket } from "./bucket/bucket.ts";
import { startEmulator } from "./signIn/emulator.ts";
import { startUpdateHost } from "./updates/updateHost.ts";
import { startWebsite } from "./website/startWebsite.ts";

interface Place {
  /** 0 takes a free one. */
  port: number;
  mailer: Mailer;
  /** Where things are kept; without one, in memory. */
  folder?: string;
}

/** The servers around the program, each under the name of the host that the builds pretend: "api" for api.invalid. */
const SERVERS = {
  "sign-in": ({ folder, ...place }: Place) =>
    startEmulator({ ...place, project: LOCAL_PROJECT, file: folder && join(folder, "accounts.json") }),
  api: startLocalApi,
  website: ({ port, folder }: Place) =>
    startWebsite({ port, project: LOCAL_PROJECT, file: folder && join(folder, "website.json") }),
  bucket: startBucket,
  updates: startUpdateHost,
} satisfies Record<string, (place: Place) => Promise<{ url: string; stop(): Promise<void> }>>;

async function startLocalApi({ port, mailer, folder }: Place) {
  const given = { API_DEVELOPMENT: "1", PORT: String(port), FIREBASE_PROJECT_ID: LOCAL_PROJECT };
  // `given` comes after the environment, so that its settings win over variables of the same name.
  if (folder) return startApi(readSettings({ ...process.env, ...given, DATA_FOLDER: folder }), { mailer });
  // In memory the environment is left out altogether, and a new storage key will do, as no later
  // run has to read this data.
  const settings = readSettings({ ...given, STORAGE_KEY: randomBytes(32).toString("base64") });
  return startApi(settings, { mailer, database: await openPglite() });
}

type Running = { [Name in keyof typeof SERVERS]: Awaited<ReturnType<(typeof SERVERS)[Name]>> };

/** Serves the cloud build on `port`, its servers on the ports after it. All run within this process, and end with it. */
export async function startLocalCloud({ port, ...place }: Place) {
  if (place.folder) mkdirSync(place.folder, { recursive: true });
  // Still empty when `serve` gets it; the loop below fills this same object as the servers start.
  const hosts: Record<string, string> = {};
  const servers: Record<string, { stop(): Promise<void> }> = {};
  const program = await serve({ port, build: "cloud", hosts });

  // Also runs when a start fails, when `servers` holds just those that were up by then.
  async function stop() {
    program.close();
    await Promise.all(Object.values(servers).map((server) => server.stop()));
  }

  try {
    for (const [index, [name, start]] of Object.entries(SERVERS).entries()) {
      // A port of 0 stays 0, so each server takes a free one. With 5000 for the program, sign-in
      // gets 5001 and updates, the last, 5005.
      const server = await start({ ...place, port: port && port + 1 + index });
      // Entered at once, so that `stop` reaches this server if the next one fails to start.
      servers[name] = server;
      hosts[`${name}.invalid`] = new URL(server.url).host;
      if ("publicKey" in server) hosts[`${name}-key.invalid`] = String(server.publicKey);
    }
  } catch (error) {
    await stop();
    throw error;
  }
  return { address: program.address, servers: servers as Running, stop };
}
