/*
 * Issues connection keys for an account's sites and serves the calls those keys open. Account
 * requests are resolved through accountOf and limited to sites with the caller's uid, while key
 * requests go through admit, which finds the site from the key's hash. Both work on the one array
 * of sites handed in and change its entries in place. An account must create a key before ping or
 * the catalogue upload will accept it; sync takes either kind of caller.
 */
import { createHash, randomBytes, randomUUID } from "node:crypto";
import { Hono } from "hono";
import { readJson } from "../api/http/body.ts";
import { filled, list, record, text, type Fields } from "../api/http/input.ts";
import { forbidden, notFound, Refusal } from "../api/http/refusal.ts";
import { MB } from "../api/services.ts";
import type { Services } from "./services.ts";

const KEY_PREFIX = "rvk_";

interface Key {
  id: string;
  label: string;
  masked: string;
  /** All that is kept of the full key. */
  hash: string;
  createdAt: string;
  lastUsedAt?: string;
  /**
   * Set once and never cleared. The entry stays in the list, so a revoked key is still shown but
   * no longer admitted.
   */
  revokedAt?: string;
}

/** The website of one business of one account. */
export interface Site {
  uid: string;
  bizId: string;
  keys: Key[];
  profile?: Fields;
  catalog?: Fields;
  /** What visitors left. The stand-in has no pages for them: a test fills these. */
  orders: Fields[];
  feedback: Fields[];
  contacts: Fields[];
}

const now = () => new Date().toISOString();
const hashOf = (key: string) => createHash("sha256").update(key).digest("hex");
/**
 * Without the header this gives an empty string, which admit then refuses like any unknown key.
 */
const bearerOf = (request: Request) => request.headers.get("authorization")?.replace(/^Bearer /, "") ?? "";
const allKeys = (sites: Site[]) => sites.flatMap((site) => site.keys.map((key) => ({ site, key })));

/** Keys, profile and catalogue. An account manages its keys; a key reaches its own business and nothing else. */
export function connectRoutes({ accountOf }: Services, sites: Site[]) {
  async function sitesOf(request: Request) {
    const { uid } = await accountOf(request);
    return sites.filter((site) => site.uid === uid);
  }

  // Finds the site or adds an empty one, so the first profile or key of a business creates it. Uid
  // and bizId count together: two accounts that use the same bizId get separate sites.
  function siteOf(uid: string, bizId: string): Site {
    const known = sites.find((site) => site.uid === uid && site.bizId === bizId);
    const site = known ?? { uid, bizId, keys: [], orders: [], feedback: [], contacts: [] };
    if (!known) sites.push(site);
    return site;
  }

  function admit(request: Request) {
    const hash = hashOf(bearerOf(request));
    const found = allKeys(sites).find(({ key }) => key.hash === hash && !key.revokedAt);
    if (!found) throw new Refusal(401, "BAD_KEY", "Connection key is unknown or revoked.");
    found.key.lastUsedAt = now();
    return found;
  }

  return new Hono()
    .post("/register", async (c) => {
      const { uid } = await accountOf(c.req.raw);
      const body = await readJson(c.req.raw);
      const profile = ["name", "email", "phone", "website"].map((name) => [name, text(body[name], name, 500)] as const);
      siteOf(uid, filled(body.bizId, "bizId")).profile = Object.fromEntries(profile);
      return c.json({ ok: true });
    })
    .get("/keys", async (c) => {
      const site = (await sitesOf(c.req.raw)).find(({ bizId }) => bizId === c.req.query("bizId"));
      // JSON leaves out undefined values, so the hash stays out of the reply. A business without a
      // site yet gets an empty list.
      return c.json({ ok: true, keys: site?.keys.map((key) => ({ ...key, hash: undefined })) ?? [] });
    })
    .post("/keys", async (c) => {
      const { uid } = await accountOf(c.req.raw);
      const body = await readJson(c.req.raw);
      const label = text(body.label, "label", 500);
      const key = KEY_PREFIX + randomBytes(20).toString("hex");
      // A key has 44 characters, 4 of prefix and 40 of hex; this shows the first 12 and the last
      // 4.
      const masked = `${key.slice(0, KEY_PREFIX.length + 8)}••••${key.slice(-4)}`;
      const { keys } = siteOf(uid, filled(body.bizId, "bizId"));
      // Newest first. The full key leaves only in the reply below and cannot be rebuilt from what
      // is kept.
      keys.unshift({ id: randomUUID(), label, masked, hash: hashOf(key), createdAt: now() });
      return c.json({ ok: true, key });
    })
    .delete("/keys", async (c) => {
      // The search covers the caller's own sites only, so the id of another account's key is
      // answered as not found.
      const found = allKeys(await sitesOf(c.req.raw)).find(({ key }) => key.id === c.req.query("id"));
      if (!found) throw notFound("There is no such key.");
      // Deleting a key again keeps the time of its first revocation.
      found.key.revokedAt ??= now();
      return c.json({ ok: true });
    })
    .get("/ping", (c) => {
      const { site, key } = admit(c.req.raw);
      return c.json({ ok: true, bizId: site.bizId, label: key.label });
    })
    .put("/catalog", async (c) => {
      const { site } = admit(c.req.raw);
      const body = await readJson(c.req.raw, 32 * MB);
      if (body.bizId !== site.bizId) throw forbidden();
      const catalog = record(body.catalog, "catalog");
      // Called for its check alone; the result is dropped. It has to run before the assignment, so
      // that a refused catalogue leaves the previous one in place.
      list(catalog.products, "catalog.products", 100_000);
      site.catalog = catalog;
      return c.json({ ok: true });
    })
    .post("/sync", async (c) => {
      // The request names no business: an account hears of all its sites.
      const reached = bearerOf(c.req.raw).startsWith(KEY_PREFIX) ? [admit(c.req.raw).site] : await sitesOf(c.req.raw);
      const all = (name: "orders" | "feedback" | "contacts") => reached.flatMap((site) => site[name]);
      const [feedback, contacts] = [all("feedback"), all("contacts")];
      const counts = { newOrders: all("orders").length, feedback: feedback.length, contacts: contacts.length };
      return c.json({ ok: true, counts, feedback, contacts });
    });
}
