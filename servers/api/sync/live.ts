import { setTimeout as pause } from "node:timers/promises";
import { requireMember } from "../access/access.ts";
import type { Sql } from "../database/database.ts";
import { readJson } from "../http/body.ts";
import { filled } from "../http/input.ts";
import { Refusal } from "../http/refusal.ts";
import { randomId } from "../sealing.ts";
import { MINUTE, routes, type Services } from "../services.ts";
import { changeBusiness } from "./changeBusiness.ts";
import { heardFrom } from "./devices.ts";
import { skipNumbers } from "./numbers.ts";

const CHANNEL = "live";
/** The app does not come back by itself after this close code. */
const SHUT_OUT = 4001;
const COME_BACK = 1012;
/** So many devices are sent back to pull within a second. */
const A_SECOND = 250;

interface Socket {
  send(message: string): void;
  close(code: number): void;
}

/** What a ticket was good for. A member is known by his address; the owner has none here. */
interface Pass {
  bizId: string;
  address: string | null;
}

/** The open sockets of this process. */
export interface Live {
  /** Uses up the ticket in a socket's address, or refuses it. */
  admit(url: URL): Promise<Pass>;
  /** Nudges the socket until the result is called. */
  join(pass: Pass, socket: Socket): () => void;
}

type Nudge = { seq: number; device: string };
type Notice = { bizId: string; nudge?: Nudge; shutOut?: string };

// The database passes it to every process, and only once the transaction is committed.
const announce = (sql: Sql, notice: Notice) => sql.query("select pg_notify($1, $2)", [CHANNEL, JSON.stringify(notice)]);

/** Tells every socket of the business that there is something to pull. */
export async function nudge(sql: Sql, bizId: string, nudge: Nudge): Promise<void> {
  await announce(sql, { bizId, nudge });
}

/** Takes a former member's tickets and closes his sockets. */
export async function shutOut(sql: Sql, bizId: string, address: string): Promise<void> {
  await sql.query("delete from tickets where biz_id = $1 and address = $2", [bizId, address]);
  await announce(sql, { bizId, shutOut: address });
}

/** A socket cannot carry the ID token, so it shows a ticket. */
export function ticketRoutes({ database, sealing }: Services) {
  return routes().post("/:biz/ticket", async (c) => {
    const { id, owned } = await requireMember(database, c.var.account, c.req.param("biz"));
    const deviceId = filled((await readJson(c.req.raw)).deviceId, "deviceId");
    const ticket = randomId();
    const row = [sealing.digest("ticket", ticket), id, owned ? null : c.var.account.address, Date.now() + MINUTE];
    await changeBusiness(database, c.var.account, id, async (sql) => {
      await sql.query("insert into tickets values ($1, $2, $3, $4)", row);
      await heardFrom(sql, id, [deviceId]);
    });
    return c.json({ ok: true, ticket, live: true });
  });
}

/** Starts to pass the notices of all processes on to this one's sockets. */
export async function createLive({ database, sealing }: Services): Promise<Live> {
  const rooms = new Map<string, Map<Socket, Pass>>();

  function deliver(payload: string) {
    const notice = JSON.parse(payload) as Notice;
    for (const [socket, { address }] of rooms.get(notice.bizId) ?? []) {
      if (notice.nudge) socket.send(JSON.stringify(notice.nudge));
      else if (address === notice.shutOut) socket.close(SHUT_OUT);
    }
  }
  /** A device that connects anew is checked anew, and pulls what it missed. All at once they would be the next outage. */
  async function startOver(): Promise<void> {
    try {
      await skipNumbers(database);
    } catch {
      // It is gone again.
      await pause(1000, undefined, { ref: false });
      return startOver();
    }
    const sockets = [...rooms.values()].flatMap((room) => [...room.keys()]);
    for (const [at, socket] of sockets.entries()) {
      if (at > 0 && at % A_SECOND === 0) await pause(1000, undefined, { ref: false });
      socket.close(COME_BACK);
    }
  }
  await skipNumbers(database);
  await database.listen(CHANNEL, deliver, () => void startOver());

  return {
    async admit(url) {
      const [pass] = await database.query<Pass & { until: number }>(
        `delete from tickets where digest = $1 returning biz_id as "bizId", address, until`,
        [sealing.digest("ticket", url.searchParams.get("t") ?? "")],
      );
      if (!pass || pass.until < Date.now() || url.pathname !== `/api/live/${encodeURIComponent(pass.bizId)}`)
        throw new Refusal(403, "FORBIDDEN", "This ticket is not valid.");
      return pass;
    },

    join(pass, socket) {
      const { bizId, address } = pass;
      const room = rooms.get(bizId) ?? new Map<Socket, Pass>();
      rooms.set(bizId, room.set(socket, pass));
      // He may have been removed between showing his ticket and entering.
      if (address)
        database.query("select from members where biz_id = $1 and address = $2", [bizId, address]).then(
          (rows) => rows.length > 0 || socket.close(SHUT_OUT),
          () => socket.close(COME_BACK),
        );
      return () => {
        if (room.delete(socket) && room.size === 0) rooms.delete(bizId);
      };
    },
  };
}
