import { once } from "node:events";
import { type AddressInfo, connect, createServer, type Socket } from "node:net";

/** A line to a PostgreSQL server that can die without a word, as after a failover or behind a router that forgot it. */
export async function mortalLink(database: string) {
  const { hostname, port } = new URL(database);
  const ends = new Set<Socket>();
  const server = createServer((near) => {
    const far = connect(Number(port || 5432), hostname);
    near.pipe(far).pipe(near);
    for (const end of [near, far]) {
      ends.add(end);
      end.on("error", () => {}).on("close", () => [near, far].forEach((each) => ends.delete(each) && each.destroy()));
    }
  });
  await once(server.listen(0, "127.0.0.1"), "listening");
  const { port: ours } = server.address() as AddressInfo;

  return {
    url: Object.assign(new URL(database), { host: `127.0.0.1:${ours}` }).href,
    /** Nothing comes through any more, not even that a side has hung up. New connections work. */
    die() {
      for (const end of ends) end.unpipe().pause().removeAllListeners("close");
    },
    /** The database is gone, and says so. */
    async close() {
      server.close();
      for (const end of ends) end.destroy();
    },
  };
}
