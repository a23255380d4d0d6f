import { setTimeout as pause } from "node:timers/promises";
import type { Row } from "../scripts/benchEntry.mjs";
import { MB } from "../servers/api/services.ts";
import { openLiveSocket, scratchHost, type ServerProcess } from "../servers/api/test/serverProcess.ts";
import { KEY, OWNER, unsignedToken } from "../servers/api/test/testApi.ts";
import { POSTGRES } from "../servers/api/test/testDatabase.ts";

const BUSINESSES = Array.from({ length: 200 }, (_, n) => `biz${n}`);
const SOCKETS = 3;
const SENDERS = 20;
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
    const rows = [...(await pushing(servers)), ...(await largeCopy(servers[0]))];
    return rows.map((row) => ({ ...row, what: `${name}: ${row.what}` }));
  } finally {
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
    for (let n = 0; n < SOCKETS; n++) sockets.push(await openLiveSocket(serverFor(n), owner, bizId));
  }

  let sent = 0;
  async function send(sender: number) {
    while (sent < PUSHES) {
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
  await pause(500);
  const nudges = sockets.flatMap(({ heard }) => heard).filter((message) => typeof message === "object");
  return [
    { what: "pushes to 200 businesses of three sockets (aim: over 200)", value: PUSHES / seconds, unit: "a second" },
    { what: `nudges lost of ${PUSHES * SOCKETS} (aim: 0)`, value: PUSHES * SOCKETS - nudges.length, unit: "" },
  ];
}

async function largeCopy(server: ServerProcess): Promise<Row[]> {
  const rows: Row[] = [];
  const owner = server.as(OWNER);
  // In parts: a Blob of one part is copied whole when it is sent, which would hold up this side's clock.
  const data = new Blob(Array<Blob>(400).fill(new Blob([Buffer.alloc(MB / 4, "QUJD")])));

  async function meanwhile(what: string, method: string, path: string, body?: Blob) {
    const start = performance.now();
    let took: number | undefined;
    let longest = 0;
    async function transfer() {
      const reply = await fetch(server.url + path, {
        method,
        body,
        headers: { authorization: `Bearer ${unsignedToken(OWNER)}` },
      });
      await reply.body!.pipeTo(new WritableStream());
      if (!reply.ok) throw new Error(`${what}: ${reply.status}`);
    }
    async function pullOnAndOn() {
      while (took === undefined) {
        const asked = performance.now();
        await owner("GET /api/sync/biz0/pull?after=14");
        longest = Math.max(longest, performance.now() - asked);
        await pause(10);
      }
    }
    await Promise.all([transfer().finally(() => (took = performance.now() - start)), pullOnAndOn()]);
    rows.push({ what, value: took!, unit: "ms" });
    rows.push({ what: "longest wait of another request meanwhile (aim: under 1,000)", value: longest, unit: "ms" });
  }

  const path = "/api/vault/biz/biz0";
  const copy = (base = "") => new Blob([`{"iv":"aXY=","baseUpdatedAt":"${base}","data":"`, data, '"}']);
  await meanwhile("a copy of 100 MB arrives", "PUT", path, copy());
  await meanwhile("it is replaced", "PUT", path, copy((await owner(`GET ${path}/version`)).updatedAt));
  await meanwhile("it is downloaded", "GET", path);
  await meanwhile("it is deleted", "DELETE", path);
  return rows;
}
