import { readFile } from "node:fs/promises";
import { createRequire } from "node:module";
import { Hono } from "hono";
import { compress } from "hono/compress";
import { escapeHtml } from "../../../src/base/html.ts";
import { readJson } from "../http/body.ts";
import { filled } from "../http/input.ts";
import { notFound, replyToFailure, tooMany } from "../http/refusal.ts";
import type { Services } from "../services.ts";
import { type Catalogue, entryPlace, findLink } from "./links.ts";
import { readForm } from "./sentForm.ts";

const MOST_WAITING = 200;
const GONE = "This link does not work any more. Ask the shop for a new one.";
const FAILED = "This page cannot be opened just now. Try again in a minute, or call the shop.";

const own = (path: string) => new URL(path, import.meta.url);
const font = (part: string) =>
  createRequire(import.meta.url).resolve(
    `@fontsource-variable/plus-jakarta-sans/files/plus-jakarta-sans-${part}-wght-normal.woff2`,
  );

/** All that the page loads. Colours and letters are the app's. */
const FILES = new Map<string, [place: URL | string, type: string]>([
  ["page.js", [own("page/page.js"), "text/javascript"]],
  ["page.css", [own("page/page.css"), "text/css"]],
  ["tokens.css", [own("../../../src/kit/tokens.css"), "text/css"]],
  ["latin.woff2", [font("latin"), "font/woff2"]],
  ["latin-ext.woff2", [font("latin-ext"), "font/woff2"]],
]);

/** The address is the secret: it is kept from caches, search engines and other sites. */
const PAGE_HEADERS = {
  "cache-control": "no-store",
  "content-security-policy": "default-src 'self'; base-uri 'none'; form-action 'none'; frame-ancestors 'none'",
  "referrer-policy": "no-referrer",
  "x-robots-tag": "noindex",
};

/** The public page of an order link, and what is sent from it. Whoever has the token may use both. */
export function orderPageRoutes({ database, sealing }: Services) {
  return new Hono()
    .use(compress())
    .get("/files/:name", async (c) => {
      const [place, type] = FILES.get(c.req.param("name")) ?? [];
      if (!place || !type) throw notFound();
      const lasts = type === "font/woff2" ? "max-age=2592000" : "no-cache";
      return c.body(await readFile(place), 200, { "content-type": type, "cache-control": lasts });
    })

    .get("/:token", async (c) => {
      const say = (text: string, status: 404 | 500 | 503) =>
        c.html(frame("Order link", `<main class="said"><h1>${text}</h1></main>`), status, PAGE_HEADERS);
      try {
        const link = await findLink(database, sealing, c.req.param("token"));
        return link ? c.html(await orderPage(link.catalogue), 200, PAGE_HEADERS) : say(GONE, 404);
      } catch (error) {
        return say(FAILED, replyToFailure(error).status === 503 ? 503 : 500);
      }
    })

    .post("/:token", async (c) => {
      const form = await readJson(c.req.raw);
      const turn = `link ${c.req.param("token")}`;
      await database.transaction(async (sql) => {
        const link = await findLink(sql, sealing, c.req.param("token"));
        if (!link) throw notFound(GONE);
        const { via, note, ...sent } = readForm(form, link.catalogue);
        // The same form again is the same entry, also with another note. What else was changed must not pass for it.
        const id = sealing.digest("link entry", link.id, filled(form.formId, "formId"), JSON.stringify(sent));
        const entry = { id, ...sent, note, via, at: new Date().toISOString() };
        await sql.query(
          `insert into link_entries (id, link_id, biz_id, sealed) values ($1, $2, $3, $4)
           on conflict (id) do update set sealed = $4 where link_entries.sealed is not null`,
          [id, link.id, link.bizId, sealing.seal(entryPlace(id), entry)],
        );
        const [{ waiting }] = await sql.query<{ waiting: number }>(
          "select count(*) as waiting from link_entries where link_id = $1 and sealed is not null",
          [link.id],
        );
        if (waiting > MOST_WAITING) throw tooMany("The shop has not yet seen what was sent before. Please call them.");
      }, turn);
      return c.json({ ok: true });
    });
}

/** The script fills the page in from the catalogue, as text and never as HTML. */
async function orderPage(catalogue: Catalogue): Promise<string> {
  const json = JSON.stringify(catalogue).replaceAll("<", "\\u003c");
  return frame(
    `Order from ${catalogue.biz.name}`,
    `${await readFile(own("page/page.html"), "utf8")}
<script type="application/json" id="catalogue">${json}</script>
<script type="module" src="files/page.js"></script>`,
  );
}

const frame = (title: string, body: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, interactive-widget=resizes-content">
<title>${escapeHtml(title)}</title>
<link rel="stylesheet" href="files/tokens.css">
<link rel="stylesheet" href="files/page.css">
${body}
</html>`;
