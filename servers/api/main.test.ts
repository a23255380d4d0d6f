/*
 * Runs the API as a whole: some tests start it as separate server processes on a scratch host,
 * others inside the test process through `startApi`. With `POSTGRES` set, the crash test runs two
 * processes over one store, and two more tests cut the database connections. Requests go through
 * callers made for an account. Live sockets gather messages and close codes in `heard`, which the
 * tests poll because nudges arrive in their own time.
 */
import { once } from "node:events";
import { request, type IncomingMessage } from "node:http";
import { json } from "node:stream/consumers";
import { setTimeout } from "node:timers/promises";
import { expect, it, onTestFinished, vi } from "vitest";
import { WebSocket } from "ws";
import { openPglite } from "./database/pglite.ts";
import { openPostgres } from "./database/postgres.ts";
import { MB } from "./services.ts";
import { readSettings } from "./settings.ts";
import { startApi } from "./startApi.ts";
import { mortalLink } from "./test/mortalLink.ts";
import { openLiveSocket, scratchHost, startServerProcess } from "./test/serverProcess.ts";
import { caller, KEY, MEMBER, openBusiness, OWNER, passCheck, unsignedToken } from "./test/testApi.ts";
import { POSTGRES } from "./test/testDatabase.ts";

/**
 * Enough for `readSettings` to accept outside development. The tests blank or override entries of
 * it.
 */
const HOSTED = {
  FIREBASE_PROJECT_ID: "shop",
  SMTP_URL: "smtps://mail.example.com",
  MAIL_FROM: "codes@example.com",
  STORAGE_KEY: Buffer.alloc(32, 7).toString("base64"),
};

it.each(Object.keys(HOSTED))("does not start without %s", (name) => {
  // An empty value has to count as a missing one, and the message has to begin with the name of
  // the setting.
  expect(() => readSettings({ ...HOSTED, [name]: "" })).toThrow(new RegExp(`^Set ${name} \\(`));
});

it("is for development only when told so exactly, and then on loopback", () => {
  // "false" is a non-empty text, so a mere truth test would switch development on here.
  expect(readSettings({ ...HOSTED, API_DEVELOPMENT: "false" })).toMatchObject({ development: false, host: "0.0.0.0" });
  // Development overrides the given HOST and leaves the SMTP settings unused.
  expect(readSettings({ ...HOSTED, API_DEVELOPMENT: "1", HOST: "0.0.0.0" })).toMatchObject({
    host: "127.0.0.1",
    mail: undefined,
  });
});

it("says in one line why it cannot start", async () => {
  // The dot matches no line break and `$` has no `m` flag, so a stack trace after the message
  // would fail this.
  await expect(startServerProcess({ ...HOSTED, STORAGE_KEY: "short" })).rejects.toThrow(
    /^The server cannot start\. STORAGE_KEY must be 32 random bytes.*$/,
  );
});

it("serves over the wire, on PostgreSQL as two processes, and loses nothing in a crash", async () => {
  const host = await scratchHost(POSTGRES);
  onTestFinished(host.clear);
  // Without PostgreSQL `two` is the same process as `one`, so the steps below read the same in
  // both cases.
  const [one, two = one] = await Promise.all(POSTGRES ? [host.start(), host.start()] : [host.start()]);
  if (!POSTGRES) await expect(host.start()).rejects.toThrow("already uses the folder");
  await openBusiness(one.as(OWNER), "b1");

  // The caller comes from the other process than the server, so opening a socket must not rely on
  // one process's memory.
  const ofOwner = await openLiveSocket(one, two.as(OWNER), "b1");
  const ofMember = await openLiveSocket(two, one.as(MEMBER), "b1");
  ofOwner.socket.send("ping");
  // The address of a socket that has been opened does not open a second one.
  await expect(once(new WebSocket(ofOwner.socket.url), "open")).rejects.toThrow("403");

  const nudges = Array.from({ length: 60 }, (_, at) => ({ seq: at + 1, device: "pc" }));
  // Sends the same `opId` to both servers at once: 120 requests for 60 entries, which must still
  // give 60 numbers and 60 nudges.
  const push = ({ seq }: { seq: number }) =>
    [one, two].map((server) =>
      server.as(OWNER)("POST /api/sync/b1/push", { ...KEY, entries: [{ ...KEY, opId: `pc:${seq}`, deviceId: "pc" }] }),
    );
  await Promise.all(nudges.flatMap(push));
  await one.as(OWNER)("DELETE /api/sync/b1/members/stf1");
  // The removed member hears the 60 nudges in order and then close code 4001, while the owner's
  // socket stays open.
  await expect.poll(() => ofMember.heard).toEqual([...nudges, 4001]);
  await expect.poll(() => ofOwner.heard).toEqual(nudges);

  const data = "A".repeat(3 * MB);
  const uploads = await Promise.all(
    [one, two].map((server) => server.as(OWNER)("PUT /api/vault/biz/b1", { ...KEY, data })),
  );
  // Two uploads race for one vault. With two replies, this set means that exactly one won and the
  // other got 409.
  expect(new Set(uploads.map((upload) => upload.status))).toEqual(new Set([200, 409]));

  // Declares one byte more than 256 MB but sends a single character, so the refusal has to come
  // from the header, before the body.
  const headers = { authorization: `Bearer ${unsignedToken(OWNER)}`, "content-length": 256 * MB + 1 };
  const oversized = request(`${one.url}/api/vault/biz/b2`, { method: "PUT", headers }).on("error", () => {});
  oversized.write("{");
  const [refusal] = (await once(oversized, "response")) as [IncomingMessage];
  expect([refusal.statusCode, await json(refusal)]).toMatchObject([413, { ok: false, code: "TOO_LARGE" }]);

  await two.as(OWNER)("POST /api/security/2fa/start", { deviceId: "pc" });
  // The code is read from the process's output, in the form that `printingMailer` writes.
  await expect.poll(two.said).toMatch(/Mail to ravi@example.com: Your Hatu Vesk code\n\d{6}\n/);

  // SIGKILL cannot be handled, so whatever is found afterwards was stored before the kill.
  await Promise.all([one.stop("SIGKILL"), two.stop("SIGKILL")]);
  await expect(host.start({ STORAGE_KEY: HOSTED.STORAGE_KEY })).rejects.toThrow("filled under another STORAGE_KEY");
  const owner = (await host.start()).as(OWNER);
  expect((await owner("GET /api/sync/b1/pull?after=0")).entries).toHaveLength(60);
  // Compared to a boolean, so that a failure does not print megabytes of text.
  expect((await owner("GET /api/vault/biz/b1")).data === data).toBe(true);
});

it("stops in the middle of an upload without a complaint", async () => {
  const settings = readSettings({ API_DEVELOPMENT: "1", PORT: "0", STORAGE_KEY: HOSTED.STORAGE_KEY });
  const { url, database, stop } = await startApi(settings, { database: await openPglite() });
  const headers = { authorization: `Bearer ${unsignedToken(OWNER)}` };
  await passCheck(database, headers.authorization);
  const upload = request(`${url}/api/vault/biz/b1`, { method: "PUT", headers }).on("error", () => {});
  // The JSON stays open and the request is never ended, so the upload is still under way when the
  // server stops.
  upload.write(`{"iv":"aXY=","data":"${"A".repeat(MB)}`);
  // Waits until a piece is stored; otherwise `stop` could come before the upload had begun.
  await expect.poll(() => database.query("select from pieces")).toHaveLength(1);
  const complaints = vi.spyOn(console, "error");
  await stop();
  // Leaves time for a complaint that comes after `stop` has resolved.
  await setTimeout(100);
  expect(complaints.mock.calls).toEqual([]);
});

it.runIf(POSTGRES)("sends its sockets back to pull after losing the database, and nudges again", async () => {
  const host = await scratchHost(POSTGRES);
  onTestFinished(host.clear);
  const server = await host.start();
  const owner = server.as(OWNER);
  await openBusiness(owner, "b1");
  const before = await openLiveSocket(server, owner, "b1");

  const admin = await openPostgres(host.env.DATABASE_URL);
  // Ends the other sessions on this database and spares the one that asks.
  await admin.query(
    "select pg_terminate_backend(pid) from pg_stat_activity where datname = current_database() and pid <> pg_backend_pid()",
  );
  await admin.close();
  // 1012 is the WebSocket close code for a service restart. Nudges may have been missed, so the
  // client has to connect and pull again.
  await expect.poll(() => before.heard).toEqual([1012]);

  const after = await openLiveSocket(server, owner, "b1");
  await owner("POST /api/sync/b1/push", { ...KEY, entries: [{ ...KEY, opId: "pc:1", deviceId: "pc" }] });
  await expect.poll(() => after.heard).toEqual([{ seq: expect.any(Number), device: "pc" }]);
});

it.runIf(POSTGRES)("outlives links that die without a word, and says once that the database is gone", async () => {
  const host = await scratchHost(POSTGRES);
  const link = await mortalLink(host.env.DATABASE_URL);
  const database = await openPostgres(link.url, 1000);
  const server = await startApi(readSettings(host.env), { database });
  onTestFinished(() => Promise.all([link.close(), server.stop()]).then(host.clear));
  const token = unsignedToken(OWNER);
  await passCheck(database, `Bearer ${token}`);
  const owner = caller(fetch, () => token, server.url);
  const push = (n: number) =>
    owner("POST /api/sync/b1/push", { ...KEY, entries: [{ ...KEY, opId: `pc:${n}`, deviceId: "pc" }] });
  const pulls = () => Promise.all(Array.from({ length: 20 }, () => owner("GET /api/sync/b1/pull?after=0")));
  await openBusiness(owner, "b1");
  const before = await openLiveSocket(server, owner, "b1");
  // Puts connections to use before the link dies, so that there are some to lose.
  await pulls();
  const complaints = vi.spyOn(console, "error").mockReturnValue();

  // A change breaks off in the middle, and its session goes on holding the row.
  const change = database.transaction(async (sql) => {
    // Takes a row lock that the cut-off session keeps, since nothing tells the database that its
    // client is gone.
    await sql.query("select from businesses where id = 'b1' for update");
    link.die();
    await sql.query("select");
  });
  const [refused] = await Promise.all([pulls(), expect(change).rejects.toMatchObject({ status: 503 })]);
  // At least one pull fails at once with 503; the others may have got through.
  expect(refused).toContainEqual(expect.objectContaining({ status: 503, ok: false, code: "UNAVAILABLE" }));
  // Repeating is harmless because each attempt carries the same `opId`. It succeeds once the row
  // is free again.
  await expect.poll(async () => (await push(1)).status).toBe(200);
  await expect.poll(() => before.heard).toEqual([1012]);
  const after = await openLiveSocket(server, owner, "b1");
  await push(2);
  await expect.poll(() => after.heard).toEqual([{ seq: expect.any(Number), device: "pc" }]);
  expect((await pulls()).every(({ status }) => status === 200)).toBe(true);

  await link.close();
  expect((await pulls()).every(({ status }) => status === 503)).toBe(true);
  // One line in all since the spy was set, however many requests failed.
  expect(complaints.mock.calls).toEqual([[expect.stringMatching(/^The database does not answer: /)]]);
});
