import type { Sql } from "../database/database.ts";
import { filled } from "../http/input.ts";
import { forbidden, Refusal } from "../http/refusal.ts";
import type { Account } from "./identity.ts";

/** A claimed business, as one account may see it. */
export interface Business {
  id: string;
  /** The account is its owner, not just a member. */
  owned: boolean;
  /** Names the business key; null until the owner has deposited one. */
  kid: string | null;
  lastSeq: number;
  /** Entries up to this number are trimmed or erased. */
  goneSeq: number;
}

/** Holds for the rows of `members` that are the account's, given as `memberValues` in $1 to $3. */
export const IS_MEMBER = `members.address = $2
  and ($3 or exists (select from passed_devices where account = $1 and address = $2))`;

export const memberValues = ({ uid, address, verified }: Account) => [uid, address, verified];

/** The business, for its owner or a member whose address is proven; anybody else gets 403. */
export async function requireMember(sql: Sql, account: Account, bizId: unknown): Promise<Business> {
  const [business] = await sql.query<Business>(
    `select id, owner = $1 as owned, kid, last_seq as "lastSeq", gone_seq as "goneSeq" from businesses
     where id = $4 and (owner = $1 or exists (select from members where biz_id = $4 and ${IS_MEMBER}))`,
    [...memberValues(account), filled(bizId, "bizId")],
  );
  if (!business) throw forbidden();
  return business;
}

/** The business, for its owner alone. */
export async function requireOwner(sql: Sql, account: Account, bizId: unknown): Promise<Business> {
  const business = await requireMember(sql, account, bizId);
  if (!business.owned) throw forbidden();
  return business;
}

/** Makes other changes of the business wait for this transaction, and reads it as it is now. */
export async function lockBusiness(sql: Sql, account: Account, bizId: string): Promise<Business> {
  await sql.query("select from businesses where id = $1 for no key update", [bizId]);
  return requireMember(sql, account, bizId);
}

/** Makes other changes of the account wait for this transaction. */
export async function lockAccount(sql: Sql, { uid }: Account): Promise<void> {
  await sql.query("insert into accounts (id) values ($1) on conflict (id) do update set id = $1", [uid]);
}

/** Refuses what was encrypted under another key than the business's. */
export function requireKey(business: Business, kid: string): void {
  if (kid !== business.kid) throw new Refusal(409, "KEY_MISMATCH", "This business uses another key.");
}
