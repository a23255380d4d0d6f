import { Hono } from "hono";
import type { Account } from "./access/identity.ts";
import type { Database } from "./database/database.ts";
import type { Mailer } from "./mail.ts";
import type { Sealing } from "./sealing.ts";

/** What every group of routes is made with. */
export interface Services {
  database: Database;
  sealing: Sealing;
  mailer: Mailer;
}

/** Under /api/, `c.var.account` is whoever sent the request. */
export interface SignedIn {
  Variables: { account: Account };
}

/** An empty group of routes for signed-in accounts. */
export const routes = () => new Hono<SignedIn>();

export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;
export const MB = 1024 * 1024;
