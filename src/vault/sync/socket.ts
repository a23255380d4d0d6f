import { MAKER_API_BASE } from "@/base/config";
import { flag, maybe, object, text } from "@/base/reply";
import type { Platform, Socket } from "@/platform/platform";
import { liveDeviceId } from "../shared/syncMarks";
import { createBusinessRequest } from "./syncRequest";

const PING_EVERY = 45_000;
/** Devices come back spread over twice this time, in milliseconds; if that fails too, over four and then eight times. */
const SPREAD = 8000;
/** The server has shut this account out: asking again would not help. */
const SHUT_OUT = 4001;

const admission = object({ ticket: maybe(text), live: maybe(flag) });

interface Line {
  bizId: string;
  socket: Socket;
  ping?: ReturnType<typeof setInterval>;
}

/**
 * The socket by which the server says that there is something to pull. `wanted` names the business that should have
 * one now; `onNudge` is called when it opens, and for each push of another device.
 */
export function createNudges(platform: Platform, wanted: () => string | null, onNudge: () => void) {
  let line: Line | null = null;
  let connecting: Promise<void> | null = null;
  let failures = 0;

  const countFailure = () => (failures = Math.min(failures + 1, 3));

  function forget() {
    clearInterval(line?.ping);
    line = null;
  }

  function closeSocket() {
    const closing = line;
    forget();
    closing?.socket.close(1000);
  }

  function open(bizId: string, deviceId: string, ticket: string) {
    const path = `/api/live/${encodeURIComponent(bizId)}?t=${encodeURIComponent(ticket)}`;
    const socket = platform.network.openSocket(MAKER_API_BASE.replace(/^http/, "ws") + path, {
      onOpen() {
        if (line?.socket !== socket) return;
        failures = 0;
        line.ping = setInterval(() => socket.send("ping"), PING_EVERY);
        onNudge();
      },
      onMessage(text) {
        const { seq, device } = nudgeOf(text);
        if (seq !== undefined && device !== deviceId) onNudge();
      },
      onClose(code) {
        if (line?.socket !== socket) return;
        forget();
        // A server that stops closes thousands at once, and would not get up if they all came back at once.
        if (code !== SHUT_OUT) setTimeout(ensureSocket, Math.random() * SPREAD * 2 ** countFailure());
      },
    });
    line = { bizId, socket };
  }

  async function connect(bizId: string) {
    try {
      const deviceId = liveDeviceId(platform.storage);
      const { ticket, live } = await createBusinessRequest(platform, bizId)("ticket", admission, {
        method: "POST",
        body: { deviceId },
      });
      if (ticket && live !== false && wanted() === bizId) open(bizId, deviceId, ticket);
    } catch {
      countFailure();
    }
  }

  function ensureSocket() {
    const bizId = wanted();
    if (connecting || line?.bizId === bizId) return;
    closeSocket();
    if (bizId) connecting = connect(bizId).finally(() => (connecting = null));
  }

  return { ensureSocket, connected: () => connecting, closeSocket, isOpen: () => line?.ping !== undefined };
}

function nudgeOf(text: string): { seq?: number; device?: string } {
  try {
    return JSON.parse(text) ?? {};
  } catch {
    return {};
  }
}
