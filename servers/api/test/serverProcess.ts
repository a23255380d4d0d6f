import { spawn } from "node:child_process";
import { randomBytes } from "node:crypto";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { WebSocket } from "ws";
import { caller, unsignedToken, type Call, type Person } from "./testApi.ts";
import { scratchPostgres } from "./testDatabase.ts";

/** Starts the server as its host would. Rejects with what it said if it does not come up. */
export async function startServerProcess(env: Record<string, string>) {
  const child = spawn(process.execPath, ["--import", "tsx", "servers/api/main.ts"], { env });
  const ended = once(child, "close");
  let said = "";
  const url = await new Promise<string>((resolve, reject) => {
    for (const output of [child.stdout, child.stderr])
      output.on("data", (text) => {
        said += text;
        const address = /Serving at (\S+)/.exec(said);
        if (address) resolve(address[1]);
      });
    void ended.then(() => reject(new Error(said.trim())));
  });

  /** Enters the code that the server prints; once it has, the device is known. */
  async function pass(call: Call, { email }: Person) {
    const device = { deviceId: "known" };
    const { required, otpId } = await call("POST /api/security/2fa/start", device);
    const mail = new RegExp(`^Mail to ${email}: .*\\n(\\d{6})\\n`, "gm");
    while (required) {
      const code = [...said.matchAll(mail)].at(-1)?.[1];
      if (code && (await call("POST /api/security/2fa/verify", { ...device, otpId, code })).ok) return;
      await setTimeout(10);
    }
  }
  const passing = new Map<string, Promise<void>>();

  return {
    url,
    said: () => said,
    /** The calls of a person on a device that has passed its check. */
    as(person: Person): Call {
      const call = caller(fetch, () => unsignedToken(person), url);
      return async (route, body) => {
        if (!passing.has(person.uid)) passing.set(person.uid, pass(call, person));
        await passing.get(person.uid);
        return call(route, body);
      };
    },
    async stop(signal: NodeJS.Signals = "SIGTERM") {
      child.kill(signal);
      await ended;
    },
  };
}

export type ServerProcess = Awaited<ReturnType<typeof startServerProcess>>;

/** An empty place for development servers: a database on this PostgreSQL, or without one a folder. */
export async function scratchHost(postgres?: string) {
  const folder = mkdtempSync(join(tmpdir(), "api-"));
  const database = postgres ? await scratchPostgres(postgres) : undefined;
  const env = {
    API_DEVELOPMENT: "1",
    PORT: "0",
    DATA_FOLDER: folder,
    DATABASE_URL: database?.url ?? "",
    STORAGE_KEY: randomBytes(32).toString("base64"),
  };
  const started: ServerProcess[] = [];

  return {
    env,
    async start(changes: Record<string, string> = {}) {
      const server = await startServerProcess({ ...env, ...changes });
      started.push(server);
      return server;
    },
    async clear() {
      await Promise.all(started.map((server) => server.stop()));
      await database?.drop();
      rmSync(folder, { recursive: true });
    },
  };
}

/** Opens a socket with a new ticket. `heard` collects its messages, and at last its close code. */
export async function openLiveSocket(server: { url: string }, call: Call, bizId: string) {
  const { ticket } = await call(`POST /api/sync/${bizId}/ticket`, { deviceId: "phone" });
  const socket = new WebSocket(`${server.url.replace("http", "ws")}/api/live/${bizId}?t=${ticket}`);
  const heard: unknown[] = [];
  socket.on("message", (text: Buffer) => heard.push(JSON.parse(text.toString())));
  socket.on("close", (code) => heard.push(code));
  await once(socket, "open");
  return { socket, heard };
}
