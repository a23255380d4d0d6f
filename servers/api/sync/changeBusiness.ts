import { type Business, lockBusiness } from "../access/access.ts";
import type { Account } from "../access/identity.ts";
import type { Database, Sql } from "../database/database.ts";

/** Does work that no other change of the business may cross. `business` is as it is now. */
export function changeBusiness<T>(
  database: Database,
  account: Account,
  bizId: string,
  work: (sql: Sql, business: Business) => Promise<T>,
): Promise<T> {
  return database.transaction(async (sql) => work(sql, await lockBusiness(sql, account, bizId)), `business ${bizId}`);
}
