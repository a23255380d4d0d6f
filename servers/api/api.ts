/*
 * Builds the server's request handler from a database, settings and a mailer, and hands it out
 * together with the live part and a cleaning job. A request under /api passes CORS, then the
 * account check, then the check that its sign-in was let in, before it reaches most routes. Hono
 * runs these in the order in which they are joined, so a route's place in the chain decides which
 * checks guard it.
 */
import { Hono } from "hono";
import { cors } from "hono/cors";
import { createTokenCheck } from "./access/identity.ts";
import { requireLetIn } from "./access/signIns.ts";
import { activityRoutes } from "./activity/activity.ts";
import { chatRoutes } from "./chat/relay.ts";
import type { Database } from "./database/database.ts";
import { dropUnusedTexts } from "./database/longTexts.ts";
import { prepareTables } from "./database/tables.ts";
import { notFound, replyToFailure } from "./http/refusal.ts";
import { orderPageRoutes } from "./links/orderPage.ts";
import { shareRoutes } from "./links/share.ts";
import type { Mailer } from "./mail.ts";
import { createSealing } from "./sealing.ts";
import { recoveryRoutes } from "./security/recovery.ts";
import { twoFactorRoutes } from "./security/twoFactor.ts";
import type { Services, SignedIn } from "./services.ts";
import type { Settings } from "./settings.ts";
import { deviceRoutes } from "./sync/devices.ts";
import { entryRoutes, trimEntries } from "./sync/entries.ts";
import { keyRoutes } from "./sync/keys.ts";
import { createLive, ticketRoutes, type Live } from "./sync/live.ts";
import { snapshotRoutes } from "./sync/snapshots.ts";
import { accountRoutes } from "./vault/accountData.ts";
import { copyRoutes } from "./vault/copies.ts";

/** The whole server but for its port and its clockwork. */
interface Api {
  fetch(request: Request): Promise<Response>;
  live: Live;
  /** Every route, as the router knows it. */
  routes: { method: string; path: string }[];
  /** Removes what has had its time. */
  tidy(): Promise<void>;
}

/** Prepares the database and joins the routes. */
export async function createApi(parts: { database: Database; settings: Settings; mailer: Mailer }): Promise<Api> {
  const { database, settings, mailer } = parts;
  const sealing = createSealing(settings.storageKey);
  const services: Services = { database, sealing, mailer };
  const accountOf = createTokenCheck(settings, sealing);
  // Awaited first, so that no request can be answered before the tables are prepared.
  await prepareTables(database, sealing);

  // The two-factor routes stand before the `requireLetIn` step, as a sign-in that is not let in
  // yet must be able to reach them; the recovery routes share their prefix but stand behind it.
  // Paths under /o match neither check and need no account. CORS comes first because browsers send
  // preflight requests without an authorization header.
  const app = new Hono<SignedIn>()
    // Any origin may call: the app runs from many, and no cookie ever counts.
    .use("/api/*", cors({ allowHeaders: ["authorization", "content-type"], maxAge: 7200 }))
    .use("/api/*", async (c, next) => {
      // A refusal thrown here ends the request before any route runs; later handlers rely on
      // `account` being set.
      c.set("account", await accountOf(c.req.header("authorization")));
      await next();
      // Set after `next`, when the route's response exists to carry it.
      c.res.headers.set("cache-control", "no-store");
    })
    .route("/api/security", twoFactorRoutes(services))
    .use("/api/*", async (c, next) => {
      await requireLetIn(database, c.var.account);
      await next();
    })
    .route("/api", accountRoutes(services))
    .route("/api/vault/biz", copyRoutes(services))
    .route("/api/audit", activityRoutes(services))
    .route("/api/chat", chatRoutes(services))
    .route("/api/security", recoveryRoutes(services))
    .route("/api/share", shareRoutes(services))
    .route("/o", orderPageRoutes(services))
    .route("/api/sync", keyRoutes(services))
    .route("/api/sync", deviceRoutes(services))
    .route("/api/sync", entryRoutes(services))
    .route("/api/sync", snapshotRoutes(services))
    .route("/api/sync", ticketRoutes(services));
  // Unknown paths and thrown errors go through one function, so clients get failures in one form.
  app.notFound(() => replyToFailure(notFound())).onError(replyToFailure);

  return {
    // Hono may return a plain response or a promise; `async` makes it a promise in either case.
    fetch: async (request) => app.fetch(request),
    live: await createLive(services),
    routes: app.routes.filter(({ method }) => method !== "ALL"),
    // The steps run one after another, and one that fails keeps the later ones from running.
    // `reclaim` is last, to give back the room of all rows deleted before it.
    async tidy() {
      await trimEntries(database);
      await dropUnusedTexts(database);
      // A table name cannot be a query parameter, so it is put into the text from this fixed list.
      // Each table needs a column `until` in milliseconds.
      for (const table of ["tickets", "codes", "tallies", "challenges", "link_entries"])
        await database.query(`delete from ${table} where until < $1`, [Date.now()]);
      await database.reclaim();
    },
  };
}
