import type { Sql } from "../database/database.ts";

/** Devices tell by the last six digits of their numbers how many entries are new. */
const DIGITS = 1_000_000;

const second = () => Math.floor(Date.now() / 1000);

/** What the next entry is counted from, where the database may have lost the latest ones: no device has a number above it. */
export const freshStart = (lastSeq: number) => Math.max(lastSeq, second() * DIGITS + (lastSeq % DIGITS));

/** What the next entry is counted from. A business that began since the last start of a process has small numbers. */
export const countedFrom = (lastSeq: number) => (lastSeq < DIGITS ? lastSeq : freshStart(lastSeq));

/** Leaves out numbers in every business, also where the clock is behind. */
export const skipNumbers = (sql: Sql) =>
  sql.query(
    `update businesses set last_seq = greatest(last_seq + ${DIGITS}, $1::bigint * ${DIGITS} + last_seq % ${DIGITS})
     where id in (select id from businesses for no key update skip locked)`,
    [second()],
  );
