/*
 * Brings a database up to the schema written here and binds it to one storage key, all in a single
 * transaction. The script runs again whenever its text has changed, so each statement must bear
 * being repeated on tables that hold rows. A digest of the script, kept as the comment on
 * storage_key, tells later starts that nothing is left to do. Only pieces, copies, snapshots and
 * passed_sign_ins have foreign keys: whoever deletes a business must also delete its entries,
 * members, links and other rows, and a long text cannot go while a copy or snapshot refers to it.
 */
import type { Sealing } from "../sealing.ts";
import { StartError } from "../settings.ts";
import type { Database } from "./database.ts";

/** Times are milliseconds. A `sealed` column is under the storage key; an `address` is the digest of an e-mail address. */
const TABLES = `
  create table if not exists storage_key (digest text primary key);

  -- Locked by whatever changes an account's copies or counts against its limits. The address is the one its devices know.
  create table if not exists accounts (id text primary key, last_version bigint not null default 0, address text);
  create table if not exists profiles (account text primary key, sealed text not null);
  create table if not exists indexes (account text, edition text, sealed text not null, primary key (account, edition));

  create table if not exists long_texts (
    id text primary key, account text not null, biz_id text not null, in_use_until bigint not null);
  create table if not exists pieces (
    text_id text references long_texts on delete cascade, n int, piece text not null, primary key (text_id, n));
  alter table pieces alter piece set storage external;
  create table if not exists copies (
    account text, biz_id text, iv text not null, salt text not null, version bigint not null,
    text_id text not null unique references long_texts, first_version bigint not null, owner_wrap text,
    primary key (account, biz_id));

  -- Entries up to gone_seq are trimmed or erased. An owner's device is known to hold those up to owner_seq. Where
  -- customers pay (upi) is as the owner's account has last published it, and sealed. Once a snapshot has come with a
  -- proof, has_proofs is true. An owner's device had entries up to lost_seq that were not here: the database had been put
  -- back. Snapshots hold those up to found_seq.
  create table if not exists businesses (
    id text primary key, owner text not null, kid text, owner_key text, upi text,
    last_seq bigint not null default 0, gone_seq bigint not null default 0, owner_seq bigint not null default 0,
    has_proofs boolean not null default false, lost_seq bigint not null default 0, found_seq bigint not null default 0);
  alter table businesses add column if not exists has_proofs boolean not null default false;
  alter table businesses add column if not exists lost_seq bigint not null default 0;
  alter table businesses add column if not exists found_seq bigint not null default 0;
  create index if not exists businesses_by_owner on businesses (owner);
  create table if not exists members (
    biz_id text, staff_id text, address text not null, key text not null, primary key (biz_id, staff_id));
  create index if not exists members_by_address on members (address);
  create table if not exists devices (
    biz_id text, id text, series text not null, heard_at bigint not null,
    primary key (biz_id, id), unique (biz_id, series));
  -- Outlives its entry, so that one that is sent again after a long time still gets its number.
  create table if not exists entry_prints (biz_id text, print text, seq bigint not null, primary key (biz_id, print));
  create table if not exists entries (
    biz_id text, seq bigint, op_id text not null, device_id text not null, author text not null,
    iv text not null, data text not null, at bigint not null, primary key (biz_id, seq));
  alter table entries alter data set storage external;
  create index if not exists entries_by_time on entries (at);
  -- The proof tells that the owner has made it. Only his devices can check that.
  create table if not exists snapshots (
    biz_id text primary key, seq bigint not null, iv text not null, text_id text not null unique references long_texts,
    proof text);
  alter table snapshots add column if not exists proof text;
  create table if not exists tickets (digest text primary key, biz_id text not null, address text, until bigint not null);

  create table if not exists activity (
    biz_id text, id text, at bigint not null, tags text[] not null, sealed text not null, primary key (biz_id, id));
  create index if not exists activity_by_time on activity (biz_id, at, id);

  -- A withdrawn link, and an entry that the shop has dealt with, keep their row with nothing sealed.
  create table if not exists links (id text primary key, biz_id text not null, sealed text);
  create table if not exists link_entries (
    id text primary key, n bigserial, link_id text not null, biz_id text not null, sealed text, until bigint);
  create index if not exists link_entries_by_link on link_entries (link_id);
  create index if not exists link_entries_by_business on link_entries (biz_id);

  -- A message that nobody is waiting for keeps its row without a payload: that is its "delivered".
  create table if not exists chat_messages (
    biz_id text, id text, n bigserial, sender text not null, waiting text[] not null, payload text, at bigint not null,
    primary key (biz_id, id));
  create index if not exists chat_messages_waiting on chat_messages (biz_id, n) where payload is not null;

  -- A code is good for one subject: a device, or a recovery challenge.
  create table if not exists codes (
    id text primary key, account text not null, subject text not null, address text not null, digest text not null,
    tries int not null default 0, until bigint not null);
  create table if not exists tallies (id text primary key, account text not null, kind text not null, until bigint not null);
  create index if not exists tallies_by_account on tallies (account, kind);
  create table if not exists passed_devices (
    account text, device_id text, address text not null, primary key (account, device_id));
  -- A sign-in may last for years, so nothing is tidied away here. It ends with its device.
  create table if not exists passed_sign_ins (
    account text, signed_in_at bigint, device_id text not null, primary key (account, signed_in_at),
    foreign key (account, device_id) references passed_devices on delete cascade);
  create table if not exists recoveries (account text, biz_id text, sealed text not null, primary key (account, biz_id));
  create table if not exists challenges (
    id text primary key, n bigserial, account text not null, biz_id text not null, until bigint not null,
    answered boolean not null default false, code_passed boolean not null default false);
`;

/** Makes the tables that are missing, and refuses a database that was filled under another storage key. */
export function prepareTables(database: Database, sealing: Sealing): Promise<void> {
  // One transaction holds everything from the lock to the key check. The advisory lock is released
  // only when it ends, so a second process that starts at the same moment reads the note and the
  // key after the first has committed them, and then finds nothing to do. If any step throws,
  // tables, note and key are all taken back together.
  return database.transaction(async (sql) => {
    // Processes that start together would trip over one another's "if not exists".
    await sql.query("select pg_advisory_xact_lock(1)");
    // To alter a table, even to what it is, waits for whoever reads it, such as a backup. So it is noted what was made.
    const made = sealing.digest("tables", TABLES);
    // On an empty database to_regclass gives null instead of an error, and the description of null
    // is null, so a missing table and a table without a comment look the same: both differ from
    // the digest. A select without a from clause returns exactly one row, which is why the result
    // can be destructured without a check.
    const [{ noted }] = await sql.query<{ noted: string | null }>(
      "select obj_description(to_regclass('storage_key'), 'pg_class') as noted",
    );
    // A column added later has to stand both in its "create table", for new databases, and in an
    // "add column if not exists", because "create table if not exists" passes over a table that is
    // there, whatever it lacks. If the column is "not null" it needs a default for the rows
    // already held, as has_proofs has false. The script sits between $$ marks and the digest
    // between quotes, so neither may contain its own delimiter. The block is one statement, and
    // the session's statement_timeout covers all of it.
    if (noted !== made) await sql.query(`do $$ begin ${TABLES} comment on table storage_key is '${made}'; end $$`);

    // What is stored is the digest of a fixed label, never the key. It differs between keys, which
    // is what makes the comparison below work. Changing the label would make every database
    // already filled look as if it belonged to another key, and the server would refuse to start
    // on it.
    const digest = sealing.digest("storage key");
    const [known] = await sql.query<{ digest: string }>("select digest from storage_key");
    // A database without a row takes on the key of the first server that starts on it, and from
    // then on accepts only that one. The lock above keeps two servers from both finding the table
    // empty. A refusal rolls back the transaction, so whatever the script changed a moment ago is
    // undone too.
    if (!known) await sql.query("insert into storage_key values ($1)", [digest]);
    else if (known.digest !== digest) throw new StartError("This database was filled under another STORAGE_KEY.");
  });
}
