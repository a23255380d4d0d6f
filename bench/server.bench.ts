/*
 * Loads running server processes over HTTP and reports throughput, lost nudges and waiting times.
 * Pushing comes first: it claims the businesses and sets the key that the later steps use. Those
 * steps share one method: some heavy work goes on while a plain pull is repeated beside it, and
 * the longest of these pulls is the figure. On PostgreSQL two processes share the database, and a
 * third is then cut off from it.
 */
import { Readable } from "node:stream";
import { setTimeout as pause } from "node:timers/promises";
import type { Row } from "../scripts/benchEntry.mjs";
import { MB } from "../servers/api/services.ts";
import { mortalLink } from "../servers/api/test/mortalLink.ts";
import { openLiveSocket, scratchHost, type ServerProcess } from "../servers/api/test/serverProcess.ts";
import { KEY, OWNER, unsignedToken } from "../servers/api/test/testApi.ts";
import { POSTGRES } from "../servers/api/test/testDatabase.ts";

const BUSINESSES = Array.from({ length: 200 }, (_, n) => `biz${n}`);
const SOCKETS = 3;
const SENDERS = 20;
/**
 * Spread over 200 businesses, this makes 15 pushes for each, and 9,000 nudges are expected over
 * their three sockets.
 */
const PUSHES = 3000;
/** About what one bill changes. */
const ENTRY = { deviceId: "pc", author: "owner", iv: KEY.iv, data: "A".repeat(4000) };

/** The server under load: on its built-in database, and with TEST_DATABASE_URL as two processes on that PostgreSQL. */
export async function measure(): Promise<Row[]> {
  return [...(await measureOn("PGlite")), ...(POSTGRES ? await measureOn("PostgreSQL", POSTGRES) : [])];
}

async function measureOn(name: string, postgres?: string): Promise<Row[]> {
  const host = await scratchHost(postgres);
  try {
    const servers = postgres ? [await host.start(), await host.start()] : [await host.start()];
    // The three steps run one after another, so the load of one does not blur the figures of the
    // next. The last two talk to businesses that pushing has claimed.
    const rows = [...(await pushing(servers)), ...(await largeCopy(servers[0])), ...(await inTrouble(servers))];
    // Only a database reached through a link can be cut off, so this is left out for the built-in
    // one.
    if (postgres) rows.push(...(await cutOff(host, servers[0])));
    return rows.map((row) => ({ ...row, what: `${name}: ${row.what}` }));
  } finally {
    // Runs after a failure too, so that a broken run still clears its host.
    await host.clear();
  }
}

async function pushing(servers: ServerProcess[]): Promise<Row[]> {
  const serverFor = (turn: number) => servers[turn % servers.length];
  const owner = servers[0].as(OWNER);
  const sockets: { heard: unknown[] }[] = [];
  for (const bizId of BUSINESSES) {
    await owner(`POST /api/sync/${bizId}/claim`);
    await owner(`PUT /api/sync/${bizId}/keys/owner`, KEY);
    // With two servers, sockets 0 and 2 of a business hang on the first and socket 1 on the
    // second. A push reaches one server, so some nudges have to cross to the other process.
    for (let n = 0; n < SOCKETS; n++) sockets.push(await openLiveSocket(serverFor(n), owner, bizId));
  }

  let sent = 0;
  async function send(sender: number) {
    while (sent < PUSHES) {
      // No await lies between the check of `sent`, this line and `sent++`, so the senders never
      // share a number and stop at exactly 3,000. With `sent` at 203, the entry goes to biz3 as
      // pc:203.
      const route = `POST /api/sync/${BUSINESSES[sent % BUSINESSES.length]}/push`;
      const reply = await serverFor(sender).as(OWNER)(route, {
        kid: KEY.kid,
        entries: [{ ...ENTRY, opId: `pc:${sent++}` }],
      });
      if (!reply.ok) throw new Error(reply.error);
    }
  }
  const start = performance.now();
  await Promise.all(Array.from({ length: SENDERS }, (_, sender) => send(sender)));
  const seconds = (performance.now() - start) / 1000;
  // Gives the last nudges half a second to arrive; what comes later counts as lost.
  await pause(500);
  const nudges = sockets.flatMap(({ heard }) => heard).filter((message) => typeof message === "object");
  return [
    { what: "pushes to 200 businesses of three sockets (aim: over 200)", value: PUSHES / seconds, unit: "a second" },
    { what: `nudges lost of ${PUSHES * SOCKETS} (aim: 0)`, value: PUSHES * SOCKETS - nudges.length, unit: "" },
  ];
}

/** So many MB of a short text between a start and an end. Sent whole, it would hold up our own clock. */
function* inParts(start: string, text: string, size: number, end: string): Generator<Buffer> {
  // A quarter of an MB, and `repeat` drops the fraction of its count, so no part ends in the
  // middle of the text and the joined body stays valid. The same buffer is yielded 4 * size times,
  // which keeps even 100 MB cheap for the sender.
  const part = Buffer.from(text.repeat(MB / 4 / text.length));
  yield Buffer.from(start);
  for (let n = 0; n < 4 * size; n++) yield part;
  yield Buffer.from(end);
}

/** Sends a large body, takes the reply to its end, and answers its status. */
async function transfer(server: ServerProcess, route: string, parts?: Iterable<Buffer>): Promise<number> {
  const [method, path] = route.split(" ");
  const headers = { authorization: `Bearer ${unsignedToken(OWNER)}` };
  // Without parts this is undefined, and spreading it adds no body, as the download and the delete
  // need. Node's fetch demands `duplex` for a streamed body.
  const sent = parts && { body: Readable.toWeb(Readable.from(parts)), duplex: "half" };
  const reply = await fetch(server.url + path, { method, headers, ...sent } as RequestInit);
  // `fetch` settles once the headers are there. Reading to the end makes the time of a download
  // cover all its bytes.
  await reply.body!.pipeTo(new WritableStream());
  return reply.status;
}

function mustBeOk(status: number) {
  if (status !== 200) throw new Error(`The server answered with ${status}.`);
}

const OTHER_PULL = "wait of another shop's pull";

/** The longest time that a pull takes while something else goes on. */
async function longestPull(server: ServerProcess, trouble: Promise<unknown>): Promise<number> {
  const owner = server.as(OWNER);
  let isOver = false;
  let longest = 0;
  // The flag is set on success and on failure alike, so the loop below cannot outlive the trouble.
  const ended = trouble.finally(() => (isOver = true));
  // The flag is still false at the first check, so at least one pull is measured. A pull under way
  // when the trouble ends is still counted.
  while (!isOver) {
    const asked = performance.now();
    const { status } = await owner("GET /api/sync/biz0/pull?after=14");
    mustBeOk(status);
    longest = Math.max(longest, performance.now() - asked);
    // A short rest, so that the pulls do not become a load of their own.
    await pause(10);
  }
  await ended;
  return longest;
}

/** What one account can do to all the others. */
async function inTrouble(servers: ServerProcess[]): Promise<Row[]> {
  const [server] = servers;
  const start = `{"kid":"${KEY.kid}","entries":[`;
  // A function, because a generator can be read only once and three routes each need a body. Each
  // repeated text ends in a comma, and the closing `{}` follows the last one to keep the JSON
  // valid.
  const small = () => inParts(start, "{},", 40, "{}]}");
  const long = inParts(`${start}{"opId":"long","deviceId":"pc","iv":"aXY=","data":"`, "QUJD", 30, '"}]}');
  // The server may hang up before it has taken the whole body.
  const send = (route: string, parts: Iterable<Buffer>) => transfer(server, route, parts).catch(() => undefined);
  const burst = () =>
    Array.from({ length: 300 }, (_, n) =>
      servers[n % servers.length].as(OWNER)("POST /api/sync/biz1/push", {
        kid: KEY.kid,
        entries: [{ ...ENTRY, opId: `burst:${n}` }],
      }),
    );
  // Functions rather than promises, so that each trouble starts only when its turn comes and not
  // while another is measured.
  const troubles: [string, () => Promise<unknown>[]][] = [
    [
      "40 MB of small values arrive",
      () => ["POST /api/sync/biz1/push", "PUT /api/profile", "PUT /api/share"].map((route) => send(route, small())),
    ],
    ["one entry of 30 MB arrives", () => [transfer(server, "POST /api/sync/biz1/push", long).then(mustBeOk)]],
    ["one shop pushes 300 times at once", burst],
  ];
  const rows: Row[] = [];
  for (const [what, begin] of troubles) {
    const value = await longestPull(server, Promise.all(begin()));
    rows.push({ what: `longest ${OTHER_PULL} while ${what} (aim: under 1,000)`, value, unit: "ms" });
  }
  return rows;
}

/** A process whose links to the database die without a word while a shop pushes through it. */
async function cutOff(host: Awaited<ReturnType<typeof scratchHost>>, other: ServerProcess): Promise<Row[]> {
  const link = await mortalLink(host.env.DATABASE_URL);
  // Only this process reaches the database through the link that will die; the other one keeps its
  // own way.
  const cut = await host.start({ DATABASE_URL: link.url });
  const push = (n: number) =>
    cut.as(OWNER)("POST /api/sync/biz1/push", { kid: KEY.kid, entries: [{ ...ENTRY, opId: `cut:${n}` }] });
  async function untilItAnswers() {
    const pushes = Array.from({ length: 50 }, (_, n) => push(n));
    // One finished push shows that the links are in use before they are cut, while the other 49
    // may still be under way.
    await pushes[0];
    link.die();
    await Promise.all(pushes);
    // Asks again every 100 ms, so the figure can be late by about that much and the length of one
    // push.
    while (!(await push(0)).ok) await pause(100);
  }
  const start = performance.now();
  const waited = await longestPull(other, untilItAnswers());
  const rows: Row[] = [
    {
      what: "until a process answers whose links died (aim: under 15,000)",
      value: performance.now() - start,
      unit: "ms",
    },
    { what: `longest ${OTHER_PULL} elsewhere meanwhile (aim: under 1,000)`, value: waited, unit: "ms" },
  ];
  await link.close();
  return rows;
}

async function largeCopy(server: ServerProcess): Promise<Row[]> {
  const rows: Row[] = [];
  const owner = server.as(OWNER);
  async function meanwhile(what: string, route: string, body?: Iterable<Buffer>) {
    const start = performance.now();
    const waited = await longestPull(server, transfer(server, route, body).then(mustBeOk));
    // The last pull and its rest of 10 ms are included, as longestPull returns only after them.
    rows.push({ what, value: performance.now() - start, unit: "ms" });
    rows.push({ what: `longest ${OTHER_PULL} meanwhile (aim: under 1,000)`, value: waited, unit: "ms" });
  }

  const path = "/api/vault/biz/biz0";
  const copy = (base = "") => inParts(`{"iv":"aXY=","baseUpdatedAt":"${base}","data":"`, "QUJD", 100, '"}');
  await meanwhile("a copy of 100 MB arrives", `PUT ${path}`, copy());
  // The version is fetched while the arguments are worked out, before the clock in `meanwhile`
  // starts.
  await meanwhile("it is replaced", `PUT ${path}`, copy((await owner(`GET ${path}/version`)).updatedAt));
  await meanwhile("it is downloaded", `GET ${path}`);
  // Comes last, since replacing and downloading need the copy to be there.
  await meanwhile("it is deleted", `DELETE ${path}`);
  return rows;
}
