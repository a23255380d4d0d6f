/*
 * Relays encrypted chat messages through one table row per message, which lists the recipients
 * still waiting. Sending creates the row, the inbox reads the rows that wait for a person, and
 * each acknowledgement takes that person off the list. A null payload is the only mark of full
 * delivery, and the row stays behind so that the status can be asked for and a repeated send finds
 * its id taken.
 */
import { requireMember } from "../access/access.ts";
import type { Account } from "../access/identity.ts";
import { pageOf } from "../database/pageOf.ts";
import { readJson } from "../http/body.ts";
import { filled, list, text, whole } from "../http/input.ts";
import { forbidden } from "../http/refusal.ts";
import { MB, routes, type Services } from "../services.ts";

const MOST = { recipients: 5000, acknowledged: 100_000, asked: 200 };

/**
 * The list itself may be empty, but none of its ids may be.
 */
const ids = (value: unknown, name: string, most: number) => list(value, name, most).map((id) => filled(id, name));

/** Holds each encrypted message of a team until all its recipients have it; then only the fact of its delivery stays. */
export function chatRoutes({ database }: Services) {
  // Returns the id of the business once the account may act as `person`. An owner has no
  // `staffIds` and may name anyone; a member with only stf1 is refused as stf2.
  async function enterAs(account: Account, named: unknown, person: string): Promise<string> {
    const { id, staffIds } = await requireMember(database, account, named);
    if (staffIds && !staffIds.includes(person)) throw forbidden();
    return id;
  }

  return routes()
    .post("/send", async (c) => {
      const body = await readJson(c.req.raw);
      const sender = filled(body.senderId, "senderId");
      const bizId = await enterAs(c.var.account, body.bizId, sender);
      // With nobody to wait for, no payload is stored below, and the message counts as delivered
      // from the start.
      const waiting = ids(body.recipientIds, "recipientIds", MOST.recipients);
      const payload = filled(body.encryptedPayload, "encryptedPayload", MB);
      // A client may safely repeat a send whose reply was lost: the first row wins, even if its
      // payload has been wiped since.
      await database.query(
        `insert into chat_messages (biz_id, id, sender, waiting, payload, at) values ($1, $2, $3, $4, $5, $6)
         on conflict do nothing`,
        [
          bizId,
          filled(body.messageId, "messageId"),
          sender,
          waiting,
          waiting.length > 0 ? payload : null,
          whole(body.createdAt, "createdAt"),
        ],
      );
      return c.json({ ok: true });
    })

    .get("/inbox", async (c) => {
      const reader = filled(c.req.query("staffId"), "staffId");
      const bizId = await enterAs(c.var.account, c.req.query("bizId"), reader);
      // The inner query adds up sizes for each sender: five messages of 900,000 bytes from one
      // reach 4,500,000, while a short one from another has a tiny sum and comes first. The page
      // is cut in that order, then sorted by `n` again. The rest follows once these are
      // acknowledged.
      const messages = await database.query(
        // By sender, so that one whose messages nobody can open, and acknowledge, does not hold up all others.
        `select id as "messageId", sender as "senderId", payload as "encryptedPayload", at as "createdAt"
         from (${pageOf(
           "*",
           `select *, sum(octet_length(payload)) over (partition by sender order by n) as sent
            from chat_messages where biz_id = $1 and payload is not null and $2 = any (waiting)`,
           "payload",
           "sent, n",
         )}) as page order by n`,
        [bizId, reader],
      );
      return c.json({ ok: true, messages });
    })

    .post("/ack", async (c) => {
      // If stf1 and stf2 are waiting, the answer of stf1 leaves {stf2} and the payload; that of
      // stf2 leaves {} and null. The SQL repeats `array_remove` because an update's expressions
      // see the old row. Ids that do not wait for this reader are passed over, so repeating an
      // answer does no harm.
      const body = await readJson(c.req.raw, 4 * MB);
      const reader = filled(body.staffId, "staffId");
      const bizId = await enterAs(c.var.account, body.bizId, reader);
      // One statement, so that of two recipients who answer at once the later one wipes the payload.
      await database.query(
        `update chat_messages set waiting = array_remove(waiting, $2),
           payload = case when array_remove(waiting, $2) = '{}' then null else payload end
         where biz_id = $1 and $2 = any (waiting) and id = any ($3)`,
        [bizId, reader, ids(body.messageIds, "messageIds", MOST.acknowledged)],
      );
      return c.json({ ok: true });
    })

    .get("/delivery-status", async (c) => {
      const { id: bizId, staffIds } = await requireMember(database, c.var.account, c.req.query("bizId"));
      const asked = text(c.req.query("messageIds"), "messageIds", MB).split(",");
      // For an owner $3 is null and lifts the limit on senders; a member gets only messages sent
      // under one of his own ids.
      const known = await database.query<{ id: string; fullyDelivered: boolean }>(
        `select id, payload is null as "fullyDelivered" from chat_messages
         where biz_id = $1 and id = any ($2) and ($3::text[] is null or sender = any ($3))`,
        [bizId, ids(asked, "messageIds", MOST.asked), staffIds ?? null],
      );
      // Turns a row such as m1, true into { m1: { fullyDelivered: true } }; ids that were not
      // found are absent.
      return c.json({ ok: true, status: Object.fromEntries(known.map(({ id, ...status }) => [id, status])) });
    });
}
