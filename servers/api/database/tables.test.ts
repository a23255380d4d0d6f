import { expect, it, onTestFinished } from "vitest";
import { createSealing } from "../sealing.ts";
import { openTestDatabase } from "../test/testDatabase.ts";
import { prepareTables } from "./tables.ts";

it("adds to the tables of an earlier release what they lack, and keeps what they hold", async () => {
  const database = await openTestDatabase();
  onTestFinished(database.close);
  const sealing = createSealing(Buffer.alloc(32, 7));
  await prepareTables(database, sealing);
  await database.query("insert into businesses (id, owner) values ('b1', 'ravi')");
  await database.query("alter table businesses drop column has_proofs");
  await database.query("alter table snapshots drop column proof");

  await prepareTables(database, sealing);
  expect(
    await database.query("select id, has_proofs, proof from businesses left join snapshots on biz_id = id"),
  ).toEqual([{ id: "b1", has_proofs: false, proof: null }]);
});
