/** Runs one statement. Times are passed in as milliseconds; `bigint` comes back as a number. */
export interface Sql {
  query<Row>(text: string, values?: unknown[]): Promise<Row[]>;
}

/** PostgreSQL, as a server or inside this process. */
export interface Database extends Sql {
  /**
   * All or nothing. Inside, use only the given `sql` and never wait for a client: there may be one connection only.
   * `turn` names the row that the work locks first. Work on one row is done one after another, and takes a connection only
   * when its turn has come: else one busy shop would hold them all.
   */
  transaction<T>(work: (sql: Sql) => Promise<T>, turn?: string): Promise<T>;
  /** Hears `pg_notify` of every process. `onGap` is called when something may have been missed. */
  listen(channel: string, onMessage: (payload: string) => void, onGap: () => void): Promise<void>;
  /** Gives back the room of deleted rows, where the database does not do so by itself. */
  reclaim(): Promise<void>;
  close(): Promise<void>;
}
