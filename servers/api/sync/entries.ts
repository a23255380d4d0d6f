import { createHash } from "node:crypto";
import { requireKey, requireMember, type Business } from "../access/access.ts";
import type { Database, Sql } from "../database/database.ts";
import { type LongText, withLongText } from "../database/longTexts.ts";
import { pageOf } from "../database/pageOf.ts";
import { readJson } from "../http/body.ts";
import { digits, filled, list, record, text } from "../http/input.ts";
import { Refusal } from "../http/refusal.ts";
import { DAY, MB, routes, type Services } from "../services.ts";
import { changeBusiness } from "./changeBusiness.ts";
import { heardFrom } from "./devices.ts";
import { nudge } from "./live.ts";
import { countedFrom } from "./numbers.ts";

const PAGE = 200;
/** The app ends a push after 4 MB, whatever its last entry measures. An entry has six marks, and ciphertext none. */
const PUSH = { entries: 1000, bytes: 32 * MB, marks: 10_000 };
const KEPT = 30 * DAY;

/** More than this of one entry comes into the database in pieces, or everybody else would wait for it. */
const LONG = 4 * MB;
/** Up to a million signs, none of them cut in two. */
const PIECE = /.{1,1000000}/gsu;

/** One change of a business, encrypted on the device that made it. `opId` is the name that the device gave it. */
interface Entry {
  opId: string;
  deviceId: string;
  author: string;
  iv: string;
  data: string;
}

/** The print tells entries apart: it is made of name and contents. */
type PrintedEntry = Entry & { print: string };

/** A long entry whose data lies in the database already, in pieces. */
interface Brought {
  entry: PrintedEntry;
  text: LongText;
}

function entryOf(value: unknown): Entry {
  const fields = record(value, "An entry");
  return {
    opId: filled(fields.opId, "opId"),
    deviceId: filled(fields.deviceId, "deviceId"),
    author: text(fields.author ?? "", "author"),
    iv: filled(fields.iv, "iv"),
    data: filled(fields.data, "data", PUSH.bytes),
  };
}

interface Standing {
  isBehind: boolean;
  isNews: boolean;
  isLost: boolean;
  hasSnapshot: boolean;
}

/** How a device stands that has all up to a number. Read after its page, of which something may have gone meanwhile. */
const STANDING = `
  select greatest(gone_seq, found_seq) > $2 as "isBehind", owner_seq < $2 as "isNews",
    $2 > greatest(gone_seq, found_seq) and $2 >= lost_seq
      and not exists (select from entries where biz_id = id and seq = $2) as "isLost",
    exists (select from snapshots where biz_id = id) as "hasSnapshot"
  from businesses where id = $1`;

const resync = () => new Refusal(409, "RESYNC", "This device must start again from the snapshot.");

/** The one order of a business's changes: devices push to its end and pull from where they stand. */
export function entryRoutes({ database, sealing }: Services) {
  // Any member can guess the names that another device will use, so the name alone does not make an entry a repeated one.
  const printOf = ({ opId, iv, data }: Entry) =>
    sealing.digest("entry", opId, iv, createHash("sha256").update(data).digest("base64"));

  return routes()
    .post("/:biz/push", async (c) => {
      const { id } = await requireMember(database, c.var.account, c.req.param("biz"));
      const body = await readJson(c.req.raw, PUSH.bytes, PUSH.marks);
      const kid = filled(body.kid, "kid");
      const entries = list(body.entries, "entries", PUSH.entries)
        .map(entryOf)
        .map((entry) => ({ ...entry, print: printOf(entry) }));
      const store = (brought?: Brought) =>
        changeBusiness(database, c.var.account, id, async (sql, business) => {
          requireKey(business, kid);
          await brought?.text.keep(sql);
          return append(sql, business, entries, brought);
        });
      const long = entries.find(({ data }) => data.length > LONG);
      const numbers = !long
        ? await store()
        : await withLongText(database, { account: c.var.account.uid, bizId: id }, async (text) => {
            for (const [piece] of long.data.matchAll(PIECE)) await text.append(piece);
            return store({ entry: long, text });
          });
      return c.json({
        ok: true,
        seqs: Object.fromEntries(entries.map(({ opId, print }) => [opId, numbers.get(print)])),
      });
    })

    .get("/:biz/pull", async (c) => {
      const { id, owned, lastSeq } = await requireMember(database, c.var.account, c.req.param("biz"));
      const after = digits(c.req.query("after"), "after");
      if (after > lastSeq) throw resync();
      const entries = await pageAfter(database, id, after);
      const [standing] = await database.query<Standing>(STANDING, [id, after]);
      if (standing.isBehind) throw resync();

      // Whoever only looks for the first number that is left does not hold what comes before.
      const isOwners = owned && !c.req.query("looks");
      const hasLost = isOwners && standing.isLost;
      if (hasLost || (isOwners && standing.isNews))
        await changeBusiness(database, c.var.account, id, (sql) =>
          sql.query(
            "update businesses set owner_seq = greatest(owner_seq, $2), lost_seq = greatest(lost_seq, $3) where id = $1",
            [id, after, hasLost ? after : 0],
          ),
        );
      const more = (entries.at(-1)?.seq ?? lastSeq) < lastSeq;
      return c.json({ ok: true, entries, more, hasSnapshot: standing.hasSnapshot && !hasLost });
    });
}

/** Stores the entries that are new, and answers the numbers of all by their prints. */
async function append(
  sql: Sql,
  { id, lastSeq }: Business,
  entries: PrintedEntry[],
  brought?: Brought,
): Promise<Map<string, number>> {
  const known = await sql.query<{ print: string; seq: number }>(
    "select print, seq from entry_prints where biz_id = $1 and print = any($2)",
    [id, entries.map((entry) => entry.print)],
  );
  const numbers = new Map(known.map((row) => [row.print, row.seq]));
  const from = countedFrom(lastSeq);
  const fresh: PrintedEntry[] = [];
  for (const entry of entries) {
    if (numbers.has(entry.print)) continue;
    fresh.push(entry);
    numbers.set(entry.print, from + fresh.length);
  }
  if (fresh.length === 0) return numbers;

  const seq = from + fresh.length;
  const values: unknown[] = [id, seq, Date.now(), fresh.map((entry) => entry.print)];
  const valueOf = (value: string) => `$${values.push(value)}`;
  const rows = fresh.map((entry, n) => {
    const texts = [entry.opId, entry.deviceId, entry.author, entry.iv].map(valueOf);
    const data =
      entry === brought?.entry
        ? `(select string_agg(piece, '' order by n) from pieces where text_id = ${valueOf(brought.text.id)})`
        : valueOf(entry.data);
    return `($1, $2::bigint - ${fresh.length - 1 - n}, ${texts.join()}, ${data}, $3)`;
  });
  await sql.query(
    `with stored as (insert into entries values ${rows.join()}),
     printed as (
       insert into entry_prints select $1, print, $2::bigint - ${fresh.length} + n
       from unnest($4::text[]) with ordinality as fresh (print, n))
     update businesses set last_seq = $2 where id = $1`,
    values,
  );
  const devices = [...new Set(fresh.map((entry) => entry.deviceId))];
  await heardFrom(sql, id, devices);
  await nudge(sql, id, { seq, device: devices.length === 1 ? devices[0] : "" });
  return numbers;
}

function pageAfter(sql: Sql, bizId: string, after: number) {
  return sql.query<Entry & { seq: number }>(
    pageOf(
      'seq, op_id as "opId", device_id as "deviceId", author, iv, data',
      `select * from entries where biz_id = $1 and seq > $2 order by seq limit ${PAGE}`,
      "data",
      "seq",
    ),
    [bizId, after],
  );
}

/** Deletes a business's entries up to this number. Their numbers stay taken. */
export async function dropEntries(sql: Sql, bizId: string, seq: number): Promise<void> {
  await sql.query("update businesses set gone_seq = greatest(gone_seq, $2) where id = $1", [bizId, seq]);
  await sql.query("delete from entries where biz_id = $1 and seq <= $2", [bizId, seq]);
}

/** Deletes the entries that a snapshot holds and that are older than 30 days. */
export async function trimEntries(database: Database): Promise<void> {
  const due = await database.query<{ biz_id: string; seq: number }>(
    `select biz_id, max(entries.seq) as seq from entries join snapshots using (biz_id)
     where entries.seq <= snapshots.seq and at < $1 group by biz_id`,
    [Date.now() - KEPT],
  );
  for (const { biz_id, seq } of due) await database.transaction((sql) => dropEntries(sql, biz_id, seq));
}
