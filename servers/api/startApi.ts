import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { setTimeout } from "node:timers/promises";
import { getRequestListener } from "@hono/node-server";
import { createApi } from "./api.ts";
import type { Database } from "./database/database.ts";
import { replyToFailure } from "./http/refusal.ts";
import { acceptSockets } from "./http/sockets.ts";
import { printingMailer, smtpMailer, type Mailer } from "./mail.ts";
import { HOUR, MINUTE } from "./services.ts";
import { StartError, type HostSettings } from "./settings.ts";

/** How long a stopping server waits for work whose client is gone already, such as a mail on its way. */
const LAST_WORK = 5000;

interface RunningApi {
  url: string;
  database: Database;
  stop(): Promise<void>;
}

/** Opens the database and serves on the port of the settings (0: any free one). */
export async function startApi(settings: HostSettings, given: { mailer?: Mailer; database?: Database } = {}) {
  const database = given.database ?? (await openDatabase(settings));
  const mailer = given.mailer ?? (settings.mail ? smtpMailer(settings.mail) : printingMailer);
  try {
    return await serve(settings, database, mailer);
  } catch (error) {
    await database.close();
    throw error;
  }
}

async function openDatabase({ databaseUrl, dataFolder }: HostSettings): Promise<Database> {
  if (databaseUrl) return (await import("./database/postgres.ts")).openPostgres(databaseUrl);
  return (await import("./database/pglite.ts")).openPglite(dataFolder);
}

async function serve(settings: HostSettings, database: Database, mailer: Mailer): Promise<RunningApi> {
  const api = await createApi({ database, settings, mailer });
  const listener = getRequestListener(api.fetch, { overrideGlobalObjects: false });
  // A large copy over a weak line takes as long as it takes; only silence ends a request.
  const server = createServer({ requestTimeout: 0, headersTimeout: MINUTE, keepAliveTimeout: MINUTE + 5000 });
  const underWay = new Set<Promise<unknown>>();
  server.setTimeout(5 * MINUTE).on("request", (request, reply) => {
    const answered = Promise.resolve(listener(request, reply)).finally(() => underWay.delete(answered));
    underWay.add(answered);
  });
  const closeSockets = acceptSockets(server, api.live);
  await once(server.listen(settings.port, settings.host), "listening").catch((error: Error) => {
    throw new StartError(`Port ${settings.port} cannot be used: ${error.message}`);
  });

  const tidy = () => api.tidy().catch((error: unknown) => void replyToFailure(error));
  let tidying = tidy();
  const clock = setInterval(() => (tidying = tidy()), HOUR);

  return {
    url: `http://${settings.host}:${(server.address() as AddressInfo).port}`,
    database,
    async stop() {
      clearInterval(clock);
      closeSockets();
      const closed = once(server.close(), "close");
      server.closeAllConnections();
      await Promise.all([closed, tidying]);
      // They still use the database.
      await Promise.race([Promise.allSettled(underWay), setTimeout(LAST_WORK, undefined, { ref: false })]);
      await database.close();
    },
  };
}
