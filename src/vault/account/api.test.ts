import { expect, it, vi } from "vitest";
import { done } from "@/base/reply";
import { type TestServer, createTestPlatform } from "@/test/testPlatform";
import { restGetIndex } from "../shared/accountIndex";
import { restRequest } from "../shared/restRequest";
import { restBizVersion, restDeleteCloudData, restGetBiz, restPutBiz } from "./api";
import { restGetDoc, restPutDoc } from "./documents";

const signedIn = (server: TestServer) => createTestPlatform({ server, account: { uid: "u1", email: "a@shop.in" } });
const answering = (status: number, body = "{}") => signedIn(() => new Response(body, { status }));
const ownerWrap = { iv: "aXY=", data: "a2V5" };
const copy = { iv: "aXY=", data: new Blob(["c2Vh/GVk"]), salt: "c2FsdA==", ownerWrap };

it.each([
  [401, "auth", "Session expired — sign in again."],
  [403, "net", "Request failed (403)."],
  [404, "net", "not-found"],
  [409, "net", "conflict"],
  [503, "net", "Server error 503."],
])("tells a status of %i as a failure of the kind %s", async (status, kind, message) => {
  await expect(restGetIndex(answering(status))).rejects.toMatchObject({ kind, message });
});

it("tells a missing account, a silent server and a page of a hotel's network apart", async () => {
  await expect(restGetIndex(createTestPlatform())).rejects.toMatchObject({ kind: "auth", message: "Not signed in." });
  const silent = signedIn(() => new Promise(() => undefined));
  await expect(restRequest(silent, "/api/profile", done, { timeout: 1 })).rejects.toMatchObject({ kind: "timeout" });
  const message = "The server's answer could not be read.";
  await expect(restGetIndex(answering(200, "<html>"))).rejects.toMatchObject({ kind: "net", message });
  await expect(restGetBiz(answering(200, "<html>"), "b")).rejects.toMatchObject({ kind: "net", message });
});

it.each([
  ['{"ok":true,"entries":[]}', []],
  ['{"ok":true}', []],
  ["{}", null],
  ["null", null],
  ["[]", null],
  ['{"ok":true,"entries":null}', null],
  ['{"error":"busy"}', null],
])("reads %s as an empty index or as a failure", async (reply, index) => {
  const read = restGetIndex(answering(200, reply));
  await (index ? expect(read).resolves.toEqual(index) : expect(read).rejects.toMatchObject({ kind: "net" }));
});

it.each(["{}", "null", '{"ok":false}'])("does not call the cloud's data deleted after %s", async (reply) => {
  await restDeleteCloudData(answering(200, '{"ok":true}'));
  await expect(restDeleteCloudData(answering(200, reply))).rejects.toMatchObject({ kind: "net" });
});

it("sends a copy with the version that it replaces", async () => {
  const seen: unknown[] = [];
  const platform = signedIn(async (request) => {
    seen.push(request.method, new URL(request.url).pathname, await request.json());
    return Response.json({ updatedAt: "v2" });
  });
  expect(await restPutBiz(platform, "a/b", copy, "v1")).toBe("v2");
  expect(seen).toEqual(["PUT", "/api/vault/biz/a%2Fb", { ...copy, data: "c2Vh/GVk", baseUpdatedAt: "v1" }]);
  expect(await restPutBiz(answering(409), "b", copy)).toBe("conflict");
});

it("sends 2 MB over a line of 64 kbit/s", async () => {
  vi.useFakeTimers();
  const platform = signedIn(async () => {
    await new Promise((arrived) => setTimeout(arrived, 250_000));
    return Response.json({ updatedAt: "v2" });
  });
  const sent = restPutBiz(platform, "b", { ...copy, data: new Blob(["A".repeat(2_000_000)]) }).catch(String);
  await vi.advanceTimersByTimeAsync(250_000);
  vi.useRealTimers();
  expect(await sent).toBe("v2");
});

it("knows three answers about a version", async () => {
  const replies = [answering(200, '{"updatedAt":"v1"}'), answering(200), answering(404)];
  expect(await Promise.all(replies.map((platform) => restBizVersion(platform, "b")))).toEqual(["v1", null, undefined]);
});

it.each([
  ['{"ok":true,"iv":"aXY=","data":"c2Vh/GVk","updatedAt":"v1"}', "c2Vh/GVk"],
  ['{ "note": "\\"data\\":\\"ठीक", "ok": true, "iv": "aXY=", "updatedAt": "v1", "data" : "c2Vh/GVk" }', "c2Vh/GVk"],
  ['{"ok":true,"data":"c2Vh\\/GVk","iv":"aXY=","updatedAt":"v1"}', "c2Vh/GVk"],
  ['{"ok":true,"data":null,"iv":"aXY="}', null],
  ['{"ok":true,"data":"","iv":"aXY="}', null],
  ['{"ok":false,"data":"c2Vh/GVk"}', null],
])("finds the copy in %s", async (reply, data) => {
  const found = await restGetBiz(answering(200, reply), "b");
  expect(found && { ...found, data: await found.data.text() }).toEqual(
    data && { iv: "aXY=", data, salt: "", ownerWrap: null, since: "", updatedAt: "v1" },
  );
});

it("reads and writes index and copies as documents", async () => {
  const stored = new Map<string, object>();
  const platform = signedIn(async (request) => {
    const { pathname, search } = new URL(request.url);
    if (request.method === "PUT") stored.set(pathname + search, (await request.json()) as object);
    return Response.json({ ok: true, updatedAt: "v1", ...stored.get(pathname + search) });
  });
  const fields = { iv: { stringValue: "aXY=" }, data: { stringValue: "c2Vh" } };
  await restPutDoc(platform, "vaults/u1/businesses/a%2Fb", fields);
  await restPutDoc(platform, "vaults/u1", { index: { stringValue: "no list" } });
  expect([...stored.keys()]).toEqual(["/api/vault/biz/a%2Fb", "/api/vault/index?app=hatu"]);
  expect(await restGetDoc(platform, "vaults/u1/businesses/a%2Fb")).toEqual({
    fields: { ...fields, salt: { stringValue: "" } },
    updateTime: "v1",
  });
  expect(await restGetDoc(platform, "vaults/u1")).toEqual({ fields: { index: { stringValue: "[]" } } });
  expect(await restGetDoc(platform, "users/u1")).toBeNull();
  await expect(restPutDoc(platform, "users/u1", {})).rejects.toThrow("Unsupported path: users/u1");
});
