/*
 * Stores the log entries of a business sealed and gives them back to its owner in pages, newest
 * first. A posted entry has its fields checked and its writer settled, then goes into a row with
 * its id, time and digest tags beside the sealed text. Reading turns the filters of the query into
 * the same tags, so that the database can select rows whose contents it cannot read, and opens
 * only the rows of the page.
 */
import { requireMember, requireOwner, type Business } from "../access/access.ts";
import { pageOf } from "../database/pageOf.ts";
import { readJson } from "../http/body.ts";
import { digits, filled, text, whole, type Fields } from "../http/input.ts";
import { badInput } from "../http/refusal.ts";
import { DAY, routes, type Services } from "../services.ts";

const PAGE = { usual: 100, most: 500 };
/**
 * The last millisecond that a JavaScript Date can express; past it, `toISOString` throws.
 */
const LATEST = 8.64e15;

/** The texts of an entry as the app reads them. It sends them in snake case. */
const TEXTS = [
  "actorType",
  "actorId",
  "actorName",
  "action",
  "module",
  "entityType",
  "entityId",
  "summary",
  "outcome",
  "failureReason",
  "correlationId",
  "reason",
  "source",
];
/**
 * Tags are made when an entry is stored, so a name added here finds only entries written from then
 * on.
 */
const FILTERS = ["module", "actorId", "action", "entityType", "outcome", "source"];

function textsOf(body: Fields): Record<string, string | undefined> {
  const read = (name: string) => {
    const sentAs = name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
    // A null counts as not sent, just like a missing field.
    const value = body[sentAs] ?? undefined;
    if (value !== undefined && typeof value !== "string") throw badInput(`${sentAs} must be a text.`);
    return value;
  };
  return Object.fromEntries(TEXTS.map((name) => [name, read(name)]));
}

function diffOf(json: unknown): unknown {
  try {
    // A missing diff is read as "null" and ends as undefined, the same as a diff that is null
    // itself.
    return JSON.parse((json ?? "null") as string) ?? undefined;
  } catch {
    throw badInput("diff_json must be JSON.");
  }
}

/** An ISO time in milliseconds. A day without a time stands for its start in UTC, plus `intoDay`. */
function moment(iso: string | undefined, name: string, intoDay = 0): number | undefined {
  if (!iso) return undefined;
  if (Number.isNaN(Date.parse(iso))) throw badInput(`${name} must be a date.`);
  // Ten characters mean a day alone: as an end date, "2026-04-01" moves on to that day's last
  // millisecond.
  return Date.parse(iso) + (iso.length === "2026-04-01".length ? intoDay : 0);
}

/** A member's account writes in its own name alone, whatever it says. The name that belongs to it only devices know. */
const writer = ({ staffIds }: Business, said?: string) =>
  staffIds && { actorType: "staff", actorId: staffIds.find((id) => id === said) ?? staffIds[0] };

/** The server's copy of a business's activity log: everybody writes, the owner reads. */
export function activityRoutes({ database, sealing }: Services) {
  const place = (bizId: string, id: string) => `activity ${bizId} ${id}`;
  // Entries are sealed, so they are found by digests of the values that can be asked for.
  const tagsOf = (bizId: string, values: Record<string, string | undefined>) =>
    FILTERS.flatMap((name) => (values[name] ? sealing.digest("tag", bizId, name, values[name]).slice(0, 16) : []));

  return routes()
    .post("/:biz", async (c) => {
      const business = await requireMember(database, c.var.account, c.req.param("biz"));
      const { id: businessId } = business;
      const body = await readJson(c.req.raw);
      const id = filled(body.id, "id");
      const at = whole(body.created_at, "created_at") * 1000;
      if (at > LATEST) throw badInput("created_at must be a time in seconds.");
      const sent = textsOf(body);
      // The writer comes last to override what was sent: a member with the ids stf1 and stf2 who
      // claims to be "owner" is recorded as stf1. For an owner nothing is spread, and his texts
      // stay as sent.
      const texts = { ...sent, ...writer(business, sent.actorId) };
      const entry = { id, businessId, ...texts, diff: diffOf(body.diff_json), timestamp: new Date(at).toISOString() };
      // The tags come from the corrected texts, so a filter by `actorId` finds the real writer.
      const row = [businessId, id, at, tagsOf(businessId, texts), sealing.seal(place(businessId, id), entry)];
      await database.query("insert into activity values ($1, $2, $3, $4, $5) on conflict do nothing", row);
      return c.json({ ok: true });
    })

    .get("/:biz", async (c) => {
      const { id: bizId } = await requireOwner(database, c.var.account, c.req.param("biz"));
      const query = c.req.query();
      const limit = query.limit ? Math.min(digits(query.limit, "limit"), PAGE.most) : PAGE.usual;
      const from = moment(query.startDate, "startDate") ?? 0;
      const to = moment(query.endDate, "endDate", DAY - 1) ?? LATEST;
      // The id breaks ties between equal times; the cursor compares the same pair, so no entry is
      // skipped or repeated between pages.
      const order = "at desc, id desc";
      // Without filters the tag list is empty, which every row contains. One row beyond the limit
      // is asked for, to learn whether more follow.
      const rows = await database.query<{ id: string; sealed: string; listed: number }>(
        pageOf(
          "id, sealed, listed",
          `select * from activity where biz_id = $1 and tags @> $2 and at between $3 and $4
             and ($5 = '' or (at, id) < (select at, id from activity where biz_id = $1 and id = $5))
           order by ${order} limit $6`,
          "sealed",
          order,
        ),
        [bizId, tagsOf(bizId, query), from, to, text(query.cursor ?? "", "cursor"), limit + 1],
      );
      const page = rows.slice(0, limit);
      const logs = page.map(({ id, sealed }) => sealing.open<object>(place(bizId, id), sealed));
      // With a limit of 100 and 101 rows listed, the cursor is the id of the 100th. A page cut
      // short by its size gets one too, since `listed` counts the rows before that cut.
      return c.json({
        ok: true,
        logs,
        total: logs.length,
        cursor: rows[0]?.listed > page.length ? page.at(-1)?.id : undefined,
      });
    });
}
