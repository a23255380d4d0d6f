import type { Sql } from "../database/database.ts";
import { filled } from "../http/input.ts";
import { forbidden, Refusal } from "../http/refusal.ts";
import type { Account } from "./identity.ts";

/** A claimed business, as one account may see it. */
export interface Business {
  id: string;
  /** The account is its owner, not just a member. */
  owned: boolean;
  /** The logins of a member's account; none for the owner's, on whose devices anybody of the team may work. */
  staffIds?: string[];
  /** Names the business key; null until the owner has deposited one. */
  kid: string | null;
  lastSeq: number;
  /** Entries up to this number are trimmed or erased. */
  goneSeq: number;
  /** A snapshot has come with the owner's proof. From then on none counts without one. */
  hasProofs: boolean;
}

/** Holds for the rows of `members` that are the account's, given as `memberValues` in $1 to $3. */
export const IS_MEMBER = `members.address = $2
  and ($3 or exists (select from passed_devices where account = $1 and address = $2))`;

export const memberValues = ({ uid, address, verified }: Account) => [uid, address, verified];

const BUSINESS = `select id, owner = $2 as owned, kid, last_seq as "lastSeq", gone_seq as "goneSeq",
    has_proofs as "hasProofs"
  from businesses where id = $1`;

async function enter(sql: Sql, account: Account, bizId: string, select: string): Promise<Business> {
  const [business] = await sql.query<Business | undefined>(select, [bizId, account.uid]);
  if (!business) throw forbidden();
  if (business.owned) return business;
  // A statement of its own, which also sees a removal that the lock had to wait for.
  const values = [...memberValues(account), bizId];
  const logins = await sql.query<{ id: string }>(
    `select staff_id as id from members where biz_id = $4 and ${IS_MEMBER} order by 1`,
    values,
  );
  if (logins.length === 0) throw forbidden();
  return { ...business, staffIds: logins.map(({ id }) => id) };
}

/** The business, for its owner or a member whose address is proven; anybody else gets 403. */
export async function requireMember(sql: Sql, account: Account, bizId: unknown): Promise<Business> {
  return enter(sql, account, filled(bizId, "bizId"), BUSINESS);
}

/** The business, for its owner alone. */
export async function requireOwner(sql: Sql, account: Account, bizId: unknown): Promise<Business> {
  const business = await requireMember(sql, account, bizId);
  if (!business.owned) throw forbidden();
  return business;
}

/** Makes other changes of the business wait for this transaction, and reads it as it is now. */
export async function lockBusiness(sql: Sql, account: Account, bizId: string): Promise<Business> {
  return enter(sql, account, bizId, `${BUSINESS} for no key update`);
}

/** Makes other changes of the account wait for this transaction. */
export async function lockAccount(sql: Sql, { uid }: Account): Promise<void> {
  await sql.query("insert into accounts (id) values ($1) on conflict (id) do update set id = $1", [uid]);
}

/** Refuses what was encrypted under another key than the business's. */
export function requireKey(business: Business, kid: string): void {
  if (kid !== business.kid) throw new Refusal(409, "KEY_MISMATCH", "This business uses another key.");
}
