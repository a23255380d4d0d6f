import { randomBytes } from "node:crypto";
import { decodeJwt, UnsecuredJWT } from "jose";
import { createApi } from "../api.ts";
import type { Sql } from "../database/database.ts";
import type { Mail } from "../mail.ts";
import type { Settings } from "../settings.ts";
import { openTestDatabase } from "./testDatabase.ts";

export interface Person {
  uid: string;
  email: string;
  emailVerified?: boolean;
  signedInAt?: number;
}

export const OWNER: Person = { uid: "uid-ravi", email: "ravi@example.com" };
export const MEMBER: Person = { uid: "uid-meena", email: "meena@example.com", emailVerified: true };
export const STRANGER: Person = { uid: "uid-zed", email: "zed@example.com", emailVerified: true };
export const KEY = { kid: "kid1", salt: "c2FsdA==", iv: "aXY=", data: "a2V5" };

/** The claims of an ID token that is good for an hour. Whoever says nothing else signed in on the first of April. */
export function claimsOf({ uid, email, emailVerified = false, signedInAt = 1_775_037_600 }: Person) {
  const iat = Math.floor(Date.now() / 1000);
  const project = { iss: "https://securetoken.google.com/demo-local", aud: "demo-local" };
  return { ...project, sub: uid, email, email_verified: emailVerified, auth_time: signedInAt, iat, exp: iat + 3600 };
}

/** A token like the emulator's. */
export const unsignedToken = (person: Person) => new UnsecuredJWT(claimsOf(person)).encode();

/** Makes a person's calls: `call("PUT /api/profile", { … })`. A text is sent as it is, anything else as JSON. */
export function caller(send: (request: Request) => Promise<Response>, token: () => string, base = "http://api.test") {
  return async (route: string, body?: unknown) => {
    const [method, path] = route.split(" ");
    const headers = { authorization: `Bearer ${token()}`, "content-type": "application/json" };
    const sent = typeof body === "string" ? body : JSON.stringify(body);
    const reply = await send(new Request(base + path, { method, headers, body: sent }));
    return { status: reply.status, ...(await reply.json()) };
  };
}

export type Call = ReturnType<typeof caller>;

/** The owner claims a business under `KEY` and gives `MEMBER` the login "stf1". */
export async function openBusiness(owner: Call, bizId: string): Promise<void> {
  await owner(`POST /api/sync/${bizId}/claim`);
  await owner(`PUT /api/sync/${bizId}/keys/owner`, KEY);
  await owner(`PUT /api/sync/${bizId}/members`, { email: MEMBER.email, staffId: "stf1", key: KEY });
}

/** Lets the holder of a token in as if he had entered a code on some device. It proves no address. */
export async function passCheck(sql: Sql, authorization: string): Promise<void> {
  const { sub, auth_time } = decodeJwt(authorization.replace("Bearer ", ""));
  await sql.query("insert into passed_devices values ($1, 'known', '') on conflict do nothing", [sub]);
  await sql.query("insert into passed_sign_ins values ($1, $2, 'known') on conflict do nothing", [sub, auth_time]);
}

const tablesOf = async (sql: Sql) =>
  (await sql.query<{ tablename: string }>("select tablename from pg_tables where schemaname = current_schema")).map(
    (table) => table.tablename,
  );

/** Every value of every table as text, and as what it would say if it were base64, to search for what must not be there. */
export async function everythingStored(sql: Sql): Promise<string> {
  const values = [];
  for (const table of await tablesOf(sql))
    for (const row of await sql.query<object>(`select * from ${table}`)) values.push(table, ...Object.values(row));
  return values
    .map(String)
    .flatMap((value) => [value, Buffer.from(value, "base64").toString()])
    .join("\n");
}

/** The real server without a port. Make one for a test file, before any fake timers, and `reset` it between tests. */
export async function createTestApi(changes: Partial<Settings> = {}) {
  const database = await openTestDatabase();
  const mails: Mail[] = [];
  const mailer = { send: async (mail: Mail) => void mails.push(mail) };
  const settings = { development: true, projectId: "demo-local", keysUrl: "http://keys.test", ...changes };
  const parts = { database, mailer, settings: { storageKey: randomBytes(32), ...settings } };
  const api = await createApi(parts);

  const passing = new Map<string, Promise<void>>();
  /** Asks as somebody whose device has passed its check. */
  async function asKnown(request: Request): Promise<Response> {
    const authorization = request.headers.get("authorization") ?? "";
    if (!passing.has(authorization))
      passing.set(
        authorization,
        passCheck(database, authorization).catch(() => {}),
      );
    await passing.get(authorization);
    return api.fetch(request);
  }

  return {
    ...api,
    /** Does all that a server does at its start. This one goes on. */
    startAgain: () => createApi(parts),
    asKnown,
    database,
    mailer,
    mails,
    as: (person: Person) => caller(asKnown, () => unsignedToken(person)),
    /** The six digits in the newest mail. */
    lastCode: () => /\b\d{6}\b/.exec(mails.at(-1)!.text)![0],
    everythingStored: () => everythingStored(database),
    async reset() {
      mails.length = 0;
      passing.clear();
      await database.query(`truncate ${(await tablesOf(database)).join()}`);
    },
    close: database.close,
  };
}
