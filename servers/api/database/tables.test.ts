/*
 * Runs prepareTables twice on one test database and looks at what the second run does. It must
 * repair tables that lack columns without losing rows, and it must take no exclusive lock when
 * nothing has changed.
 */
import { expect, it, onTestFinished } from "vitest";
import { createSealing } from "../sealing.ts";
import { openTestDatabase } from "../test/testDatabase.ts";
import { prepareTables } from "./tables.ts";

/**
 * Both runs share one sealing, or the second would be refused for its storage key.
 */
const sealing = createSealing(Buffer.alloc(32, 7));

it("adds to the tables of an earlier release what they lack, and keeps what they hold", async () => {
  const database = await openTestDatabase();
  onTestFinished(database.close);
  await prepareTables(database, sealing);
  await database.query("insert into businesses (id, owner) values ('b1', 'ravi')");
  await database.query("alter table businesses drop column has_proofs");
  await database.query("alter table snapshots drop column proof");
  // Without another note here, the second run would find its own digest and skip the script,
  // leaving the columns dropped.
  await database.query("comment on table storage_key is 'of an earlier release'");

  await prepareTables(database, sealing);
  // The query itself fails if either column is still missing. b1 gets false from the column's
  // default; its proof is null because it has no snapshot.
  expect(
    await database.query("select id, has_proofs, proof from businesses left join snapshots on biz_id = id"),
  ).toEqual([{ id: "b1", has_proofs: false, proof: null }]);
});

it("starts again without a lock that would wait for a running backup", async () => {
  const database = await openTestDatabase();
  onTestFinished(database.close);
  const locksAtStart = () =>
    database.transaction(async (sql) => {
      // The work runs in the transaction already open, since the locks are gone once it commits
      // and pg_locks could no longer show them.
      await prepareTables({ ...database, transaction: (work) => work(sql) }, sealing);
      // Selects no columns, so each lock found is an empty object and only the number of rows
      // counts.
      return sql.query("select from pg_locks where pid = pg_backend_pid() and mode = 'AccessExclusiveLock'");
    });
  expect(await locksAtStart()).not.toEqual([]);
  expect(await locksAtStart()).toEqual([]);
});
