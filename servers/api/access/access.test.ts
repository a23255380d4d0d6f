import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { exportJWK, generateKeyPair, SignJWT, type JWTPayload } from "jose";
import { afterAll, expect, it, onTestFinished, vi } from "vitest";
import { createSealing } from "../sealing.ts";
import { MINUTE } from "../services.ts";
import {
  caller,
  claimsOf,
  createTestApi,
  KEY,
  MEMBER,
  openBusiness,
  OWNER,
  STRANGER,
  unsignedToken,
  type Call,
  type Person,
} from "../test/testApi.ts";
import { createTokenCheck } from "./identity.ts";

// The server as it is hosted, with a stand-in for the address at which Google publishes its keys.
const [google, forger] = [await generateKeyPair("RS256"), await generateKeyPair("RS256")];
const published = JSON.stringify({ keys: [{ ...(await exportJWK(google.publicKey)), kid: "g1", alg: "RS256" }] });
let answer = { status: 200, keys: published };
const keyServer = createServer((_, reply) => reply.writeHead(answer.status).end(answer.keys));
await once(keyServer.listen(0, "127.0.0.1"), "listening");
const keysUrl = `http://127.0.0.1:${(keyServer.address() as AddressInfo).port}`;
const api = await createTestApi({ development: false, keysUrl });
afterAll(() => Promise.all([api.close(), once(keyServer.close(), "close")]));

const sign = (
  claims: JWTPayload,
  key: CryptoKey | Uint8Array = google.privateKey,
  header = { alg: "RS256", kid: "g1" },
) => new SignJWT(claims).setProtectedHeader(header).sign(key);
const holding = (token: string) => caller(api.asKnown, () => token);
const signedIn = async (person: Person) => holding(await sign(claimsOf(person)));

const REVOKED = { uid: "uid-gopal", email: "gopal@example.com", emailVerified: true };
const owner = await signedIn(OWNER);
await openBusiness(owner, "b1");
await owner("PUT /api/sync/b1/members", { email: REVOKED.email, staffId: "stf2", key: KEY });
await owner("DELETE /api/sync/b1/members/stf2");

// Taken from the router, so that no route can be added without being tried here.
const ROUTES = api.routes.filter(({ path }) => path.startsWith("/api/")).map(({ method, path }) => `${method} ${path}`);
const OF_A_BUSINESS = ROUTES.filter((route) => /\/(sync|audit)\/:biz/.test(route));

async function statuses(call: Call, routes: string[], body: unknown = {}) {
  const replies: Record<string, number> = {};
  for (const route of routes) {
    const sent = route.replace(":biz", "b1").replace(":staff", "stf1");
    replies[route] = (await call(sent, route.startsWith("GET") ? undefined : body)).status;
  }
  return replies;
}
const all = (routes: string[], status: number) => Object.fromEntries(routes.map((route) => [route, status]));

const good = claimsOf(OWNER);
it.each([
  ["missing", async () => ""],
  ["unsigned", async () => unsignedToken(OWNER)],
  ["forged", () => sign(good, forger.privateKey)],
  ["under an unknown key", () => sign(good, forger.privateKey, { alg: "RS256", kid: "g2" })],
  [
    "signed with the public key as a secret",
    () => sign(good, new TextEncoder().encode(published), { alg: "HS256", kid: "g1" }),
  ],
  ["expired", () => sign({ ...good, exp: good.iat - 1 })],
  ["without an end", () => sign({ ...good, exp: undefined })],
  ["for another project", () => sign({ ...good, aud: "other" })],
  ["of another issuer", () => sign({ ...good, iss: "https://securetoken.google.com/other" })],
  ["of nobody", () => sign({ ...good, sub: "" })],
  ["of no sign-in", () => sign({ ...good, auth_time: "yesterday" })],
])("a token that is %s gets nothing on any route", async (_, token) => {
  expect(ROUTES).toContain("POST /api/security/recovery/complete");
  expect(await statuses(holding(await token()), ROUTES)).toEqual(all(ROUTES, 401));
});

it("whoever knows the password but has entered no code may do nothing else", async () => {
  const token = await sign({ ...good, auth_time: good.auth_time + 1 });
  const thief = caller(api.fetch, () => token);
  const refused = ROUTES.filter((route) => !route.includes("/2fa/"));
  expect(ROUTES.length - refused.length).toBe(2);
  expect(await statuses(thief, refused)).toEqual(all(refused, 403));
  expect((await thief("GET /api/sync/mine")).code).toBe("NEW_DEVICE");
});

it.each([
  ["a stranger", STRANGER],
  ["a member's address that is not proven", { ...MEMBER, emailVerified: false }],
  ["a revoked member", REVOKED],
  ["another account with the owner's address", { ...OWNER, uid: "uid-new", emailVerified: true }],
])("%s gets nothing on any route of a business", async (_, person) => {
  const call = await signedIn(person);
  expect(await statuses(call, OF_A_BUSINESS)).toEqual(all(OF_A_BUSINESS, 403));
  expect(await call("GET /api/sync/b1/pull?after=0")).toMatchObject({ ok: false, code: "FORBIDDEN" });
  expect((await call("GET /api/sync/mine")).businesses).toEqual([]);
});

it("a member syncs and writes activity, and nothing else", async () => {
  const replies = await statuses(await signedIn(MEMBER), OF_A_BUSINESS);
  expect(OF_A_BUSINESS.filter((route) => replies[route] !== 403).sort()).toEqual([
    "GET /api/sync/:biz/pull",
    "GET /api/sync/:biz/snapshot",
    "POST /api/audit/:biz",
    "POST /api/sync/:biz/device",
    "POST /api/sync/:biz/push",
    "POST /api/sync/:biz/ticket",
  ]);
});

it.each(["{", "null", "[]"])("the body %s gets 400 wherever one is read, and nothing is stored", async (body) => {
  const reading = ROUTES.filter((route) => /^(PUT|POST)/.test(route) && !route.endsWith("/claim"));
  const before = await api.everythingStored();
  expect(await statuses(owner, reading, body)).toEqual(all(reading, 400));
  expect(await api.everythingStored()).toBe(before);
});

it("lets a browser of any origin ask, and read a refusal", async () => {
  const send = (method: string) =>
    api.fetch(new Request("http://api.test/api/profile", { method, headers: { origin: "https://app.test" } }));
  const [asked, refused] = [await send("OPTIONS"), await send("PUT")];
  expect([asked.status, asked.headers.get("access-control-allow-headers")]).toEqual([
    204,
    "authorization,content-type",
  ]);
  expect([refused.status, refused.headers.get("access-control-allow-origin")]).toEqual([401, "*"]);
  expect(await owner("GET /api/nothing")).toEqual({ status: 404, ok: false, code: "NOT_FOUND", error: "Not found." });
});

it("signs nobody out while Google's keys cannot be fetched, but drops a withdrawn one as soon as they can", async () => {
  vi.useFakeTimers({ toFake: ["Date", "setInterval"] });
  const complaints = vi.spyOn(console, "error").mockReturnValue();
  onTestFinished(() => {
    vi.useRealTimers();
    complaints.mockRestore();
  });
  const storageKey = Buffer.alloc(32);
  const settings = { development: false, projectId: "demo-local", keysUrl, storageKey };
  answer = { status: 500, keys: "" };
  const check = createTokenCheck(settings, createSealing(storageKey));
  const token = `Bearer ${await sign(good)}`;
  await expect(check(token)).rejects.toMatchObject({ status: 503 });
  answer = { status: 200, keys: published };
  await check(token);

  answer = { status: 500, keys: "" };
  vi.advanceTimersByTime(11 * MINUTE);
  await expect.poll(() => complaints.mock.calls).toHaveLength(3);
  await check(token);
  answer = { status: 200, keys: '{"keys":[]}' };
  vi.advanceTimersByTime(5 * MINUTE);
  await expect.poll(() => check(token).catch(({ status }) => status)).toBe(401);
});
