import { mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { PGlite, type Transaction } from "@electric-sql/pglite";
import { StartError } from "../settings.ts";
import type { Database, Sql } from "./database.ts";

/** PostgreSQL inside this process: in a folder, or without one in memory. */
export async function openPglite(folder?: string): Promise<Database> {
  const unlock = folder ? lockFolder(folder) : undefined;
  const pglite = await PGlite.create(folder && join(folder, "database"));

  return {
    ...sqlOf(pglite),
    transaction: (work) => pglite.transaction((handle) => work(sqlOf(handle))),
    async listen(channel, onMessage) {
      await pglite.listen(channel, onMessage);
    },
    async reclaim() {
      await pglite.exec("vacuum analyze");
    },
    async close() {
      await pglite.close();
      unlock?.();
    },
  };
}

function sqlOf(handle: Pick<Transaction, "query">): Sql {
  return { query: async <Row>(text: string, values?: unknown[]) => (await handle.query<Row>(text, values)).rows };
}

// PGlite itself would let a second process in, and the two would ruin the files.
function lockFolder(folder: string): () => void {
  const file = join(folder, "server.pid");
  mkdirSync(folder, { recursive: true });
  try {
    writeFileSync(file, String(process.pid), { flag: "wx" });
  } catch {
    const holder = Number(readFileSync(file, "utf8"));
    // In a container the server has the same process id after every crash.
    if (holder !== process.pid && isRunning(holder))
      throw new StartError(`Process ${holder} already uses the folder ${folder}. If it does not, delete ${file}.`);
    writeFileSync(file, String(process.pid));
  }
  return () => rmSync(file, { force: true });
}

function isRunning(pid: number): boolean {
  try {
    return pid > 0 && process.kill(pid, 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === "EPERM";
  }
}
