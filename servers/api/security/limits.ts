import { lockAccount } from "../access/access.ts";
import type { Account } from "../access/identity.ts";
import type { Database, Sql } from "../database/database.ts";
import { tooMany } from "../http/refusal.ts";
import { randomId } from "../sealing.ts";
import { DAY, HOUR } from "../services.ts";

const LIMITS = {
  mail: { most: 10, within: HOUR, refusal: "Too many codes were sent. Try again in an hour." },
  wrong: { most: 20, within: DAY, refusal: "Too many wrong tries. Try again tomorrow." },
};

type Kind = keyof typeof LIMITS;

/** Refuses with 429 once the account has reached the limit. Others who ask wait until this transaction ends. */
export async function requireBelowLimit(sql: Sql, account: Account, kind: Kind): Promise<void> {
  await lockAccount(sql, account);
  const [{ count }] = await sql.query<{ count: number }>(
    "select count(*) from tallies where account = $1 and kind = $2 and until > $3",
    [account.uid, kind, Date.now()],
  );
  if (count >= LIMITS[kind].most) throw tooMany(LIMITS[kind].refusal);
}

/** Counts one against the limit. */
export async function tally(sql: Sql, { uid }: Account, kind: Kind, id = randomId()): Promise<void> {
  await sql.query("insert into tallies values ($1, $2, $3, $4)", [id, uid, kind, Date.now() + LIMITS[kind].within]);
}

/** Lets `judge` say whether a code or answer is right, one guess of an account at a time, and counts the wrong ones. */
export function guess(database: Database, account: Account, judge: (sql: Sql) => Promise<boolean>): Promise<boolean> {
  return database.transaction(async (sql) => {
    await requireBelowLimit(sql, account, "wrong");
    const right = await judge(sql);
    if (!right) await tally(sql, account, "wrong");
    return right;
  });
}
