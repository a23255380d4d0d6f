import { once } from "node:events";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { text } from "node:stream/consumers";
import { serve } from "../../scripts/serve.mjs";
import { PUBLIC_LOOKUPS } from "../../src/base/config";
import { type MapService, testMaps } from "../../src/test/testMaps";
import { test as standard } from "./app";

type Maps = ReturnType<typeof testMaps>;

async function listen(maps: Maps, service: MapService): Promise<Server> {
  const server = createServer(async (request, response) => {
    const { method, url } = request;
    const body = (await text(request)) || undefined;
    const reply = await maps.answer(service, new Request(`http://localhost${url}`, { method, body }));
    response.writeHead(reply.status, { "access-control-allow-origin": "*" }).end(await reply.text());
  });
  await once(server.listen(0, "127.0.0.1"), "listening");
  return server;
}

/** A journey in which the settings for the place search and the two mirrors of the map lead to local stand-ins. */
export const test = standard.extend<{ maps: Maps }>({
  maps: ({}, provide) => provide(testMaps()),
  baseURL: async ({ maps }, provide) => {
    const hosts: Record<string, string> = {};
    const servers: Server[] = [];
    for (const service of ["places", "maps", "mapsMirror"] as const) {
      const server = await listen(maps, service);
      servers.push(server);
      hosts[PUBLIC_LOOKUPS[service]] = `http://localhost:${(server.address() as AddressInfo).port}`;
    }
    const program = await serve({ hosts });
    await provide(program.address);
    program.close();
    for (const server of servers) server.close().closeAllConnections();
  },
});
