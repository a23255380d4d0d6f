/*
 * Keeps the objects of one bucket in a map and answers signed GET and PUT requests for them.
 * `createBucket` needs no port, since its `answer` turns a `Request` into a `Response`;
 * `startBucket` puts an HTTP server around it. The keys are drawn anew for each bucket, so a
 * client has to take them from `settings`.
 */
import { randomBytes } from "node:crypto";
import { once } from "node:events";
import type { Server } from "node:http";
import type { AddressInfo } from "node:net";
import { serve } from "@hono/node-server";
import { signatureFault } from "./signature.ts";

/**
 * Refusals carry these too, as a browser would otherwise hide their status and code from the page.
 */
const CORS = {
  "access-control-allow-origin": "*",
  "access-control-allow-methods": "GET, PUT",
  "access-control-allow-headers": "authorization, content-type, x-amz-content-sha256, x-amz-date",
};

const reply = (status: number, body: BodyInit | null = null) => new Response(body, { status, headers: CORS });
const refusal = (status: number, code: string) => reply(status, `<Error><Code>${code}</Code></Error>`);

/** A stand-in for an S3 service with one bucket, in memory. It takes only requests that are signed with its keys. */
export function createBucket() {
  const settings = {
    accountId: "local",
    bucket: "backups",
    accessKey: randomBytes(16).toString("hex"),
    secretKey: randomBytes(32).toString("hex"),
  };
  const secrets = new Map([[settings.accessKey, settings.secretKey]]);
  const objects = new Map<string, Buffer<ArrayBuffer>>();

  async function answer(request: Request): Promise<Response> {
    // Before the check of the signature, because a browser sends its preflight without the
    // authorization header.
    if (request.method === "OPTIONS") return reply(204);
    const body = Buffer.from(await request.arrayBuffer());
    const fault = signatureFault(request, body, secrets);
    if (fault) return refusal(403, fault);
    // The path begins with a slash, so the first part is empty and skipped: `/backups/a/b.json`
    // gives the bucket `backups` and the key `a/b.json`.
    const [, bucket, ...path] = new URL(request.url).pathname.split("/").map(decodeURIComponent);
    if (bucket !== settings.bucket) return refusal(404, "NoSuchBucket");
    const key = path.join("/");
    if (request.method === "GET") return objects.has(key) ? reply(200, objects.get(key)) : refusal(404, "NoSuchKey");
    if (request.method !== "PUT") return refusal(405, "MethodNotAllowed");
    objects.set(key, body);
    return reply(200);
  }

  return { settings, objects, answer };
}

/** Serves such a bucket on this machine. `settings` are what a device needs to use it. */
export async function startBucket({ port }: { port: number }) {
  const { answer, ...bucket } = createBucket();
  const server = serve({ fetch: answer, port, hostname: "127.0.0.1", overrideGlobalObjects: false }) as Server;
  await once(server, "listening");
  return {
    ...bucket,
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    async stop() {
      // `close` calls back only when all connections have ended, and an open one could hold it up.
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}
