import { type Business, requireMember } from "../access/access.ts";
import { pageOf } from "../database/pageOf.ts";
import { readJson } from "../http/body.ts";
import { filled, list } from "../http/input.ts";
import { badInput, forbidden, notFound, Refusal } from "../http/refusal.ts";
import { DAY, MB, routes, type Services } from "../services.ts";
import { type Catalogue, entryPlace, linkIdOf, linkPlace, readCatalogue, TOKEN } from "./links.ts";

/** So long a form that is sent again is known, after the shop has dealt with it. */
const REMEMBERED = 30 * DAY;
/** A catalogue of 50,000 items takes half of it. */
const LARGEST_CATALOGUE = 16 * MB;

/** The shop's side of the order links: publishing, withdrawing, and the inbox. */
export function shareRoutes({ database, sealing }: Services) {
  function idOf(token: unknown): string {
    if (typeof token !== "string" || !TOKEN.test(token)) throw badInput("token must be 32 letters and digits.");
    return linkIdOf(sealing, token);
  }

  /** The catalogue with the UPI ID that the owner's account has given last. Customers pay there, so no member's counts. */
  async function withOwnersUpi(catalogue: Catalogue, { id, owned }: Business): Promise<Catalogue> {
    const place = `upi ${id}`;
    const [row] = await database.query<{ upi: string | null }>("select upi from businesses where id = $1", [id]);
    const known = row.upi ? sealing.open<unknown>(place, row.upi) : null;
    const { upi = null } = catalogue.biz;
    if (!owned) return { ...catalogue, biz: { ...catalogue.biz, upi: known ?? undefined } };
    if (upi !== known)
      await database.query("update businesses set upi = $2 where id = $1", [id, sealing.seal(place, upi)]);
    return catalogue;
  }

  return routes()
    .put("/", async (c) => {
      const body = await readJson(c.req.raw, LARGEST_CATALOGUE);
      const business = await requireMember(database, c.var.account, body.bizId);
      const id = idOf(body.token);
      const catalogue = await withOwnersUpi(readCatalogue(body.snapshot), business);
      const stored = await database.query(
        `insert into links values ($1, $2, $3) on conflict (id) do update set sealed = $3
         where links.biz_id = $2 and links.sealed is not null returning id`,
        [id, business.id, sealing.seal(linkPlace(id), catalogue)],
      );
      if (stored.length > 0) return c.json({ ok: true });
      // The owner's other business serves it: the app keeps it, so that he can turn it off.
      const served = await database.query(
        `select links.id from links join businesses on businesses.id = biz_id where links.id = $1 and sealed is not null
         and owner = (select owner from businesses where id = $2)`,
        [id, business.id],
      );
      if (served.length > 0) throw forbidden();
      // Or it is another account's, and came with a backup: the app drops it either way.
      throw new Refusal(409, "WITHDRAWN", "This link was turned off.");
    })

    .delete("/", async (c) => {
      const id = idOf((await readJson(c.req.raw)).token);
      await database.transaction(async (sql) => {
        const [link] = await sql.query<{ biz_id: string }>("select biz_id from links where id = $1", [id]);
        if (!link) throw notFound();
        await requireMember(sql, c.var.account, link.biz_id);
        // The row stays, so that the token is never taken again.
        await sql.query("update links set sealed = null where id = $1", [id]);
        await sql.query("delete from link_entries where link_id = $1", [id]);
      });
      return c.json({ ok: true });
    })

    .get("/inbox", async (c) => {
      const business = await requireMember(database, c.var.account, c.req.query("bizId"));
      const rows = await database.query<{ id: string; sealed: string }>(
        pageOf("id, sealed", "select * from link_entries where biz_id = $1 and sealed is not null", "sealed", "n"),
        [business.id],
      );
      return c.json({ ok: true, entries: rows.map(({ id, sealed }) => sealing.open<object>(entryPlace(id), sealed)) });
    })

    .post("/ack", async (c) => {
      const ids = list((await readJson(c.req.raw)).ids, "ids", 10_000).map((id) => filled(id, "An id"));
      const businesses = await database.query<{ biz_id: string }>(
        "select distinct biz_id from link_entries where id = any($1)",
        [ids],
      );
      const bizIds = businesses.map(({ biz_id }) => biz_id);
      for (const bizId of bizIds) await requireMember(database, c.var.account, bizId);
      await database.query(
        "update link_entries set sealed = null, until = $3 where id = any($1) and biz_id = any($2)",
        [ids, bizIds, Date.now() + REMEMBERED],
      );
      return c.json({ ok: true });
    });
}
