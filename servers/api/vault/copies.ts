/*
 * Stores, serves and deletes one encrypted copy per account and business, with the large data kept
 * apart as a long text that the row names by `text_id`. An upload streams its data into a long
 * text first; then a transaction under the account's lock compares the base version, takes the
 * next one and points the row at the new text. Versions are numbers inside and ISO dates outside,
 * and a client sends the date back as `baseUpdatedAt` with its next upload.
 */
import { lockAccount } from "../access/access.ts";
import type { Account } from "../access/identity.ts";
import type { Sql } from "../database/database.ts";
import { dropUnusedTexts, replyWithLongText, withLongText } from "../database/longTexts.ts";
import { filled, record, text } from "../http/input.ts";
import { readLongBody } from "../http/longBody.ts";
import { notFound, Refusal } from "../http/refusal.ts";
import { routes, type Services } from "../services.ts";

interface Copy {
  iv: string;
  salt: string;
  /**
   * Milliseconds since 1970, though it may run ahead of the clock, because each save takes at
   * least the account's last version plus one.
   */
  version: number;
  /** The version that found no copy here. */
  first_version: number;
  text_id: string;
  owner_wrap: string | null;
}

/** The business's keys under the owner's secret, as JSON; null when the copy came without. */
function ownerWrap(value: unknown): string | null {
  if (value === undefined || value === null) return null;
  const wrap = record(value, "ownerWrap");
  // Rebuilt from the two checked fields, so that nothing else the client puts into the object is
  // stored.
  return JSON.stringify({ iv: filled(wrap.iv, "iv"), data: filled(wrap.data, "data", 4096) });
}

/**
 * Clients send this string back and it is compared as text, so another format would turn the bases
 * they hold into conflicts.
 */
const updatedAt = (version: number) => new Date(version).toISOString();

async function copyOf(sql: Sql, { uid }: Account, bizId: string): Promise<Copy | undefined> {
  const values = [uid, filled(bizId, "bizId")];
  return (await sql.query<Copy>("select * from copies where account = $1 and biz_id = $2", values))[0];
}

// Counted on the account, so that versions also grow past a deleted copy and a clock that was put back.
async function nextVersion(sql: Sql, { uid }: Account): Promise<number> {
  // With a last version of 1000 and a clock at 5000 this gives 5000; with the clock at 900 it
  // gives 1001.
  const [account] = await sql.query<{ last_version: number }>(
    "update accounts set last_version = greatest(last_version + 1, $2) where id = $1 returning last_version",
    [uid, Date.now()],
  );
  return account.last_version;
}

/** An account's encrypted copy of each of its businesses. */
export function copyRoutes({ database }: Services) {
  async function requireCopy(account: Account, bizId: string): Promise<Copy> {
    const copy = await copyOf(database, account, bizId);
    if (!copy) throw notFound("There is no copy of this business.");
    return copy;
  }

  return routes()
    .get("/:biz", async (c) => {
      const copy = await requireCopy(c.var.account, c.req.param("biz"));
      const { iv, salt, version, first_version, text_id, owner_wrap } = copy;
      // Without a wrap this is null, and spreading null adds nothing, so the reply then has no
      // `ownerWrap` field.
      const wrap = owner_wrap && { ownerWrap: JSON.parse(owner_wrap) as object };
      const versions = { updatedAt: updatedAt(version), since: updatedAt(first_version) };
      return replyWithLongText(database, text_id, { iv, salt, ...wrap, ...versions });
    })

    .get("/:biz/version", async (c) => {
      const { version } = await requireCopy(c.var.account, c.req.param("biz"));
      return c.json({ ok: true, updatedAt: updatedAt(version) });
    })

    .put("/:biz", async (c) => {
      const { account } = c.var;
      const bizId = filled(c.req.param("biz"), "bizId");
      // `data.append` takes the data while the body is still being read, so the slow part of an
      // upload runs before the account is locked.
      const { version, former } = await withLongText(database, { account: account.uid, bizId }, async (data) => {
        const body = await readLongBody(c.req.raw, "data", data.append);
        const [iv, salt] = [filled(body.iv, "iv"), text(body.salt ?? "", "salt")];
        const wrap = ownerWrap(body.ownerWrap);
        const base = text(body.baseUpdatedAt ?? "", "baseUpdatedAt");
        return database.transaction(async (sql) => {
          // Must come before the former copy is read: otherwise two uploads that name the same
          // base could both pass the check, and one would silently replace the other.
          await lockAccount(sql, account);
          const former = await copyOf(sql, account, bizId);
          // An upload without a base matches no version, so it passes only where no copy exists.
          // Where none exists, any base passes, also that of a deleted copy.
          if (former && base !== updatedAt(former.version))
            throw new Refusal(409, "CONFLICT", "Another device has saved this business meanwhile.");
          const version = await nextVersion(sql, account);
          await data.keep(sql);
          // The values follow the order of the table's columns. `$5` stands twice because a new
          // row starts with its version as `first_version`; the update leaves that column alone,
          // so `since` outlasts later uploads.
          await sql.query(
            `insert into copies values ($1, $2, $3, $4, $5, $6, $5, $7)
             on conflict (account, biz_id)
             do update set iv = $3, salt = $4, version = $5, text_id = $6, owner_wrap = $7`,
            [account.uid, bizId, iv, salt, version, data.id, wrap],
          );
          return { version, former };
        });
      });
      // Only after the commit, since until then the stored row still points to this text.
      if (former) await dropUnusedTexts(database, former.text_id);
      return c.json({ ok: true, updatedAt: updatedAt(version) });
    })

    .delete("/:biz", async (c) => {
      await database.transaction(async (sql) => {
        await lockAccount(sql, c.var.account);
        const copy = await copyOf(sql, c.var.account, c.req.param("biz"));
        // A missing copy is no error: the reply is the same, so a deletion can be repeated.
        if (!copy) return;
        await sql.query("delete from copies where text_id = $1", [copy.text_id]);
        await sql.query("delete from long_texts where id = $1", [copy.text_id]);
      });
      return c.json({ ok: true });
    });
}
