/*
 * Keeps a sealed index of businesses for each edition of the app and one sealed profile for the
 * account, and erases the account's backups on request. Editions share the account's businesses,
 * so erasing for one spares what the others still list. For that, listedOf reads the remaining
 * indexes within the erasing transaction, and eraseBackups leaves out the ids it returns.
 */
import { lockAccount } from "../access/access.ts";
import type { Sql } from "../database/database.ts";
import { eraseTexts } from "../database/longTexts.ts";
import { readJson } from "../http/body.ts";
import { filled, list, record, text } from "../http/input.ts";
import { routes, type Services } from "../services.ts";
import { dropEntries } from "../sync/entries.ts";

/** The server needs only the id; name and dates go back as they came. */
type IndexEntry = { id: string };

function indexEntry(value: unknown): IndexEntry {
  const fields = record(value, "An entry");
  // Only the id is checked. It comes after the spread so that the checked value is the one kept.
  return { ...fields, id: filled(fields.id, "id") };
}

/** Each edition of the app keeps an index of its own on the same account. */
const editionOf = (app: string | undefined) => text(app ?? "", "app", 40);
/**
 * Goes into both seal and open, so the two must build it from the same uid and edition.
 */
const indexPlace = (uid: string, edition: string) => `index ${uid} ${edition}`;

/** An account's list of businesses, its profile, and the erasing of all its backups. */
export function accountRoutes({ database, sealing }: Services) {
  async function indexOf(sql: Sql, uid: string, edition: string): Promise<IndexEntry[]> {
    const rows = await sql.query<{ sealed: string }>("select sealed from indexes where account = $1 and edition = $2", [
      uid,
      edition,
    ]);
    // An account without an index has no row and so gets an empty list.
    return rows.flatMap(({ sealed }) => sealing.open<IndexEntry[]>(indexPlace(uid, edition), sealed));
  }

  /** The account's businesses that any edition lists. Read one index after another, since each may be long. */
  async function listedOf(sql: Sql, uid: string): Promise<string[]> {
    const held = await sql.query<{ id: string }>(
      "select biz_id as id from long_texts where account = $1 union select id from businesses where owner = $1",
      [uid],
    );
    const unlisted = new Set(held.map(({ id }) => id));
    const editions = await sql.query<{ edition: string }>("select edition from indexes where account = $1", [uid]);
    const listed = [];
    // Deleting from the set keeps an id that two editions list from being counted twice, and
    // passes over ids under which the account holds nothing.
    for (const { edition } of editions)
      for (const { id } of await indexOf(sql, uid, edition)) if (unlisted.delete(id)) listed.push(id);
    return listed;
  }

  return routes()
    .get("/vault/index", async (c) => {
      const entries = await indexOf(database, c.var.account.uid, editionOf(c.req.query("app")));
      return c.json({ ok: true, entries });
    })

    .put("/vault/index", async (c) => {
      const { uid } = c.var.account;
      const edition = editionOf(c.req.query("app"));
      const entries = list((await readJson(c.req.raw)).entries, "entries", 10_000).map(indexEntry);
      await database.query(
        "insert into indexes values ($1, $2, $3) on conflict (account, edition) do update set sealed = $3",
        [uid, edition, sealing.seal(indexPlace(uid, edition), entries)],
      );
      return c.json({ ok: true });
    })

    .put("/profile", async (c) => {
      const { uid } = c.var.account;
      const values = [uid, sealing.seal(`profile ${uid}`, await readJson(c.req.raw))];
      await database.query(
        "insert into profiles values ($1, $2) on conflict (account) do update set sealed = $2",
        values,
      );
      return c.json({ ok: true });
    })

    .delete("/vault/all", async (c) => {
      const { uid } = c.var.account;
      const edition = editionOf(c.req.query("app"));
      await database.transaction(async (sql) => {
        await lockAccount(sql, c.var.account);
        // Has to come before listedOf, or this edition's own list would spare its businesses. One
        // that no index lists is erased too. The profile goes whatever the edition.
        await sql.query("delete from indexes where account = $1 and edition = $2", [uid, edition]);
        await sql.query("delete from profiles where account = $1", [uid]);
        await eraseBackups(sql, uid, await listedOf(sql, uid));
      }, `account ${uid}`);
      return c.json({ ok: true });
    });
}

async function eraseBackups(sql: Sql, uid: string, spared: string[]): Promise<void> {
  // With nothing spared the list is empty, and `<> all` of an empty list is true for each row, so
  // all copies of the account go.
  await sql.query("delete from copies where account = $1 and biz_id <> all($2)", [uid, spared]);
  const businesses = await sql.query<{ id: string; owner_seq: number }>(
    "select id, owner_seq from businesses where owner = $1 and id <> all($2) for no key update",
    [uid, spared],
  );
  for (const { id, owner_seq } of businesses) {
    // Returns the number while deleting, to tell how far entries may go: owner_seq 5 and a
    // snapshot at 8 give 8. Without a snapshot owner_seq decides alone.
    const [snapshot] = await sql.query<{ seq: number }>("delete from snapshots where biz_id = $1 returning seq", [id]);
    // Later entries are no backup: perhaps no owner's device has them yet.
    await dropEntries(sql, id, Math.max(owner_seq, snapshot?.seq ?? 0));
    await sql.query("delete from activity where biz_id = $1", [id]);
  }
  // Comes last, when the copies and snapshots outside the spared businesses are already deleted.
  await eraseTexts(sql, uid, spared);
}
