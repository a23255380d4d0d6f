import { randomUUID } from "node:crypto";
import type { Database } from "../database/database.ts";
import { openPglite } from "../database/pglite.ts";
import { openPostgres } from "../database/postgres.ts";

/** With this setting the tests run on a real PostgreSQL, each file in a database that it makes and drops. */
export const POSTGRES = process.env.TEST_DATABASE_URL;

/** An empty database on that server. */
export async function scratchPostgres(server: string) {
  const admin = await openPostgres(server);
  const name = `test_${randomUUID().replaceAll("-", "")}`;
  await admin.query(`create database ${name}`);
  return {
    url: Object.assign(new URL(server), { pathname: name }).href,
    async drop() {
      await admin.query(`drop database ${name} with (force)`);
      await admin.close();
    },
  };
}

/** An empty database that is gone once it is closed. */
export async function openTestDatabase(): Promise<Database> {
  if (!POSTGRES) return openPglite();
  const { url, drop } = await scratchPostgres(POSTGRES);
  const database = await openPostgres(url);
  return { ...database, close: () => database.close().then(drop) };
}
