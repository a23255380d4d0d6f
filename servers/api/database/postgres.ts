import pg from "pg";
import { StartError } from "../settings.ts";
import type { Database, Sql } from "./database.ts";

const complain = (error: Error) => console.error(`Database connection: ${error.message}`);

/** A PostgreSQL server, which several processes may share. */
export async function openPostgres(url: string): Promise<Database> {
  const types = new pg.TypeOverrides();
  types.setTypeParser(pg.types.builtins.INT8, Number);
  const connection = { connectionString: url, connectionTimeoutMillis: 10_000, keepAlive: true, types };
  const pool = new pg.Pool(connection);
  // Without a listener, a lost connection ends the process.
  pool.on("error", () => {}).on("connect", (client) => client.on("error", complain));
  const listening = new Set<pg.Client>();
  let closed = false;

  await pool.query("select").catch((error: NodeJS.ErrnoException) => {
    throw new StartError(`The database of DATABASE_URL cannot be reached: ${error.message || error.code}`);
  });

  async function listen(channel: string, onMessage: (payload: string) => void, onGap: () => void) {
    const client = new pg.Client(connection);
    client.on("error", complain).on("notification", ({ payload }) => onMessage(payload ?? ""));
    listening.add(client);
    client.once("end", () => listening.delete(client));
    try {
      await client.connect();
      await client.query(`listen ${client.escapeIdentifier(channel)}`);
    } catch (error) {
      void client.end();
      throw error;
    }
    const again = () => setTimeout(() => closed || listen(channel, onMessage, onGap).then(onGap, again), 1000).unref();
    client.once("end", again);
  }

  return {
    ...sqlOf(pool),
    async transaction(work) {
      const client = await pool.connect();
      let broken = false;
      try {
        await client.query("begin");
        const result = await work(sqlOf(client));
        await client.query("commit");
        return result;
      } catch (error) {
        await client.query("rollback").catch(() => (broken = true));
        throw error;
      } finally {
        client.release(broken);
      }
    },
    listen,
    reclaim: async () => {},
    async close() {
      closed = true;
      await Promise.all([pool.end(), ...[...listening].map((client) => client.end())]);
    },
  };
}

function sqlOf(handle: pg.Pool | pg.PoolClient): Sql {
  return { query: async <Row>(text: string, values?: unknown[]) => (await handle.query(text, values)).rows as Row[] };
}
