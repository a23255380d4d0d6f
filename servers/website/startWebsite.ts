/*
 * Puts the website behind a local HTTP server and resolves once it is listening, so the returned
 * url already holds the real port.
 */
import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { getRequestListener } from "@hono/node-server";
import type { Place } from "./services.ts";
import { createWebsite } from "./website.ts";

/** Serves the stand-in on this machine only. Port 0 takes a free one. */
export async function startWebsite({ port, ...place }: Place & { port: number }) {
  const website = createWebsite(place);
  const listener = getRequestListener(website.fetch, { overrideGlobalObjects: false });
  const server = createServer((request, reply) => void listener(request, reply));
  await once(server.listen(port, "127.0.0.1"), "listening");
  return {
    ...website,
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    async stop() {
      const closed = once(server.close(), "close");
      // Closing the server waits for its open connections, so a client that holds one, such as a
      // reply still streaming, would otherwise delay stop.
      server.closeAllConnections();
      await closed;
    },
  };
}
