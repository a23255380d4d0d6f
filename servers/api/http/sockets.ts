/*
 * Answers HTTP upgrade requests: a request is first admitted by its URL, then turned into a
 * WebSocket and joined to the live connections until it closes. A socket that sends nothing for
 * three minutes is cut off. A request that is not admitted gets an ordinary HTTP error on the raw
 * connection.
 */
import { STATUS_CODES, type IncomingMessage, type Server } from "node:http";
import type { Duplex } from "node:stream";
import { WebSocketServer } from "ws";
import { MINUTE } from "../services.ts";
import type { Live } from "../sync/live.ts";
import { replyToFailure } from "./refusal.ts";

/** The app says "ping" every 45 seconds. */
const LONGEST_SILENCE = 3 * MINUTE;
const GOING_AWAY = 1001;

/** Lets devices with a ticket open a WebSocket on this server. The result closes them all. */
export function acceptSockets(server: Server, live: Live): () => void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 1024 });

  async function upgrade(request: IncomingMessage, connection: Duplex, head: Buffer) {
    // This has to come before the handshake, as a refusal can be written as HTTP only until then.
    const pass = await live.admit(new URL(request.url ?? "", "http://server"));
    sockets.handleUpgrade(request, connection, head, (socket) => {
      const leave = live.join(pass, socket);
      const silence = setTimeout(() => socket.terminate(), LONGEST_SILENCE);
      socket.on("message", () => silence.refresh());
      socket.on("error", () => socket.terminate());
      socket.on("close", () => {
        clearTimeout(silence);
        leave();
      });
    });
  }

  server.on("upgrade", (request, connection, head) => {
    // An error without a listener would end the process.
    connection.on("error", () => connection.destroy());
    upgrade(request, connection, head).catch(async (error: unknown) => {
      const reply = replyToFailure(error);
      const lines = [`HTTP/1.1 ${reply.status} ${STATUS_CODES[reply.status]}`, "content-type: application/json"];
      // The empty line ends the headers, and closing the connection ends the body.
      connection.end([...lines, "connection: close", "", await reply.text()].join("\r\n"), () => connection.destroy());
    });
  });

  return () => {
    for (const socket of sockets.clients) {
      // Sends the reason, then cuts the connection without waiting for an answer.
      socket.close(GOING_AWAY);
      socket.terminate();
    }
    sockets.close();
  };
}
