import { setTimeout as pause } from "node:timers/promises";
import pg from "pg";
import { Refusal } from "../http/refusal.ts";
import { MINUTE } from "../services.ts";
import { StartError } from "../settings.ts";
import type { Database, Sql } from "./database.ts";
import { createTurns } from "./turns.ts";

/** How long the database may take to answer, and a change may wait for its turn, in milliseconds. */
const PATIENCE = 10_000;

/** Transactions wait for one another's rows. They have connections of their own, so that a pull never waits with them. */
const CONNECTIONS = { statements: 5, transactions: 5 };

/** The request failed for no reason of its own. */
class Unavailable extends Refusal {
  constructor() {
    super(503, "UNAVAILABLE", "The server cannot answer right now. Try again.");
  }
}

/** Whether the database cannot be reached, is starting, stopping or full, has only a copy left, or took too long. */
const isOutage = (error: unknown) =>
  !(error instanceof pg.DatabaseError) || error.severity === "FATAL" || /^(08|53|57|25006)/.test(error.code ?? "");

const reasonOf = (error: unknown) => {
  const { message, code } = error as NodeJS.ErrnoException;
  return message || code;
};

/** A PostgreSQL server, which several processes may share. */
export async function openPostgres(url: string, patience = PATIENCE): Promise<Database> {
  const types = new pg.TypeOverrides();
  types.setTypeParser(pg.types.builtins.INT8, Number);
  const connection = {
    connectionString: url,
    connectionTimeoutMillis: patience,
    // The database itself gives up sooner. This is for a link that has died without a word.
    query_timeout: patience + 1000,
    types,
  };
  // A session whose client is gone without a word may hold the row of a business.
  const limits = `set statement_timeout = ${patience}; set idle_in_transaction_session_timeout = ${patience};
    set idle_session_timeout = ${Math.max(MINUTE, 3 * patience)}`;

  let closed = false;
  let lastFailure = -Infinity;
  /** An outage fails thousands of requests, and is one line in the log. */
  function noteOutage(error: unknown) {
    const now = performance.now();
    if (!closed && now - lastFailure > MINUTE) console.error(`The database does not answer: ${reasonOf(error)}`);
    lastFailure = now;
  }
  function fail(error: unknown): never {
    if (!isOutage(error)) throw error;
    noteOutage(error);
    throw new Unavailable();
  }

  function openPool(max: number) {
    const pool = new pg.Pool({ ...connection, max, onConnect: (client) => client.query(limits) });
    // Without a listener, a lost connection ends the process.
    return pool.on("error", () => {}).on("connect", (client) => client.on("error", noteOutage));
  }
  const statements = openPool(CONNECTIONS.statements);
  const transactions = openPool(CONNECTIONS.transactions);
  const listening = new Set<pg.Client>();
  const inTurn = createTurns();

  await statements.query("select").catch((error: unknown) => {
    throw new StartError(`The database of DATABASE_URL cannot be reached: ${reasonOf(error)}`);
  });

  const sqlOf = (handle: pg.Pool | pg.PoolClient): Sql => ({
    query: async <Row>(text: string, values?: unknown[]) =>
      (await handle.query(text, values).catch(fail)).rows as Row[],
  });

  async function transact<T>(work: (sql: Sql) => Promise<T>): Promise<T> {
    const client = await transactions.connect().catch(fail);
    const sql = sqlOf(client);
    // The database takes back what a lost connection has begun.
    let isLost = false;
    try {
      await sql.query("begin");
      const result = await work(sql);
      await sql.query("commit");
      return result;
    } catch (error) {
      isLost = error instanceof Unavailable;
      if (!isLost) await client.query("rollback").catch(() => (isLost = true));
      throw error;
    } finally {
      client.release(isLost);
    }
  }

  async function listen(channel: string, onMessage: (payload: string) => void, onGap: () => void) {
    const client = new pg.Client(connection);
    client.on("error", noteOutage).on("notification", ({ payload }) => onMessage(payload ?? ""));
    listening.add(client);
    client.once("end", () => listening.delete(client));
    try {
      await client.connect();
      await client.query(`${limits}; listen ${client.escapeIdentifier(channel)}`);
    } catch (error) {
      noteOutage(error);
      void client.end();
      throw error;
    }
    const again = () => setTimeout(() => closed || listen(channel, onMessage, onGap).then(onGap, again), 1000).unref();
    client.once("end", again);
    keepAsking(client).catch(() => client.end());
  }

  /** Nobody else speaks to the listening connection, so only this shows that it has died. */
  async function keepAsking(client: pg.Client) {
    while (!closed) {
      await pause(patience, undefined, { ref: false });
      await client.query("select");
    }
  }

  return {
    ...sqlOf(statements),
    transaction(work, turn) {
      if (turn === undefined) return transact(work);
      const latest = performance.now() + patience;
      return inTurn(turn, () => {
        // During an outage, each of a long queue would use up its time after the one before.
        if (performance.now() > latest) throw new Unavailable();
        return transact(work);
      });
    },
    listen,
    reclaim: async () => {},
    async close() {
      closed = true;
      await Promise.all([statements.end(), transactions.end(), ...[...listening].map((client) => client.end())]);
    },
  };
}
