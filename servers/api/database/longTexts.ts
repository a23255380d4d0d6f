import { Refusal } from "../http/refusal.ts";
import { randomId } from "../sealing.ts";
import { MINUTE } from "../services.ts";
import type { Sql } from "./database.ts";

// A copy or snapshot of 100 MB is kept as rows of 1 MB, so that no statement holds the server up. A long entry comes in
// that way, too.

/** A text that no copy or snapshot names stays this long after a piece of it was last written or read. */
const IN_USE = 10 * MINUTE;

const UNNAMED = `not exists (select from copies where text_id = long_texts.id)
  and not exists (select from snapshots where text_id = long_texts.id)`;

// Taken now, since the database in this process never lets other requests in by itself, and tests stop the clock.
const immediately = setImmediate;
const letOthersIn = () => new Promise((resolve) => immediately(resolve));

export interface LongText {
  id: string;
  append: (piece: string) => Promise<void>;
  /** Call in the transaction that gives the text its name, or takes it over. */
  keep(sql: Sql): Promise<void>;
}

/** Lets `receive` write a long text, which is removed again unless a copy or snapshot names it by then. */
export async function withLongText<T>(
  database: Sql,
  owner: { account: string; bizId: string },
  receive: (text: LongText) => Promise<T>,
): Promise<T> {
  const id = randomId();
  const erased = () => new Refusal(409, "ERASED", "The cloud data was deleted during this upload.");
  let pieces = 0;

  async function append(piece: string) {
    if (pieces > 0) await letOthersIn();
    const written = await database.query(
      `with held as (update long_texts set in_use_until = $4 where id = $1 returning id)
       insert into pieces select id, $2, $3 from held returning n`,
      [id, pieces++, piece, Date.now() + IN_USE],
    );
    if (written.length === 0) throw erased();
  }

  async function keep(sql: Sql) {
    const held = await sql.query("update long_texts set in_use_until = 0 where id = $1 returning id", [id]);
    if (held.length === 0) throw erased();
  }

  const values = [id, owner.account, owner.bizId, Date.now() + IN_USE];
  await database.query("insert into long_texts values ($1, $2, $3, $4)", values);
  try {
    return await receive({ id, append, keep });
  } finally {
    await database.query(`delete from long_texts where id = $1 and ${UNNAMED}`, [id]);
  }
}

/** A JSON reply with these fields and the long text as `data`, read piece by piece as the client takes it. */
export async function replyWithLongText(database: Sql, id: string, fields: object): Promise<Response> {
  const [size] = await database.query<{ pieces: number; bytes: number }>(
    "select count(*) as pieces, coalesce(sum(octet_length(piece)), 0) as bytes from pieces where text_id = $1",
    [id],
  );
  async function read(n: number) {
    const [row] = await database.query<{ piece: string }>(
      `with held as (update long_texts set in_use_until = $3 where id = $1 returning id)
       select piece from pieces, held where text_id = held.id and n = $2`,
      [id, n, Date.now() + IN_USE],
    );
    if (!row) throw new Refusal(503, "REPLACED", "This was replaced a moment ago. Try again.");
    return Buffer.from(row.piece, "latin1");
  }

  const head = Buffer.from(JSON.stringify({ ok: true, ...fields, data: "" }).slice(0, -2));
  const tail = Buffer.from('"}');
  const first = await read(0);
  let next = 1;
  const body = new ReadableStream<Uint8Array>({
    start: (stream) => [head, first].forEach((bytes) => stream.enqueue(bytes)),
    async pull(stream) {
      if (next < size.pieces) {
        await letOthersIn();
        return stream.enqueue(await read(next++));
      }
      stream.enqueue(tail);
      stream.close();
    },
  });
  const length = head.length + size.bytes + tail.length;
  return new Response(body, { headers: { "content-type": "application/json", "content-length": String(length) } });
}

/** Removes a text that was replaced, or all such texts, unless somebody is still downloading it. */
export async function dropUnusedTexts(sql: Sql, id?: string): Promise<void> {
  await sql.query(`delete from long_texts where ($2::text is null or id = $2) and in_use_until < $1 and ${UNNAMED}`, [
    Date.now(),
    id ?? null,
  ]);
}

/** Removes what is left of an account's erased copies and snapshots, also in the middle of an upload or download. */
export async function eraseTexts(sql: Sql, account: string, spared: string[]): Promise<void> {
  await sql.query(`delete from long_texts where account = $1 and biz_id <> all($2) and ${UNNAMED}`, [account, spared]);
}
