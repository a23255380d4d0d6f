import { pbkdf2Sync } from "node:crypto";
import { expect, it } from "vitest";
import { createTestPlatform, type TestServer } from "@/test/testPlatform";
import { answerDigest } from "../cipher/answerDigest";
import { securityServer } from "./securityServer";

const device = (server: TestServer) => createTestPlatform({ server, account: { uid: "u1", email: "a@example.com" } });

it.each([
  [401, '{"error":"No token."}', "Session expired — sign in again."],
  [429, '{"error":"Too many mails."}', "Too many mails."],
  [500, "<h1>Oops</h1>", "Request failed (500)."],
  [200, "<h1>Log in to the station's network</h1>", "Could not reach the server."],
  [200, "null", "Could not reach the server."],
  [200, '{"hello":1}', "Could not reach the server."],
])("tells status %i with %s as %j, and takes no code then", async (status, body, text) => {
  const server = securityServer(device(() => new Response(body, { status })));
  await expect(server.start2fa()).rejects.toThrow(text);
  expect(await server.verify2fa("o1", "123456")).toBe(false);
});

it("sends a slow digest in place of an answer, and one device id also where nothing can be stored", async () => {
  const sent: Record<string, unknown>[] = [];
  const platform = device(
    async (request) => (sent.push(await request.json()), Response.json({ ok: true, required: false })),
  );
  platform.test.storage = "refused";
  const server = securityServer(platform);
  await server.start2fa();
  await server.verify2fa("o1", "123456");
  await server.verifyRecoveryQuestion("c1", "pet", " MOTI ");
  expect(sent[0].deviceId).toHaveLength(36);
  expect(sent[1].deviceId).toBe(sent[0].deviceId);
  const answer = pbkdf2Sync("hatuvesk:answer:moti", "u1", 600_000, 32, "sha256").toString("base64");
  expect(sent[2]).toEqual({ challengeId: "c1", questionId: "pet", answer });
});

it("takes an answer however a keyboard writes its dotted letters, and an older one as it was typed", async () => {
  const [oneSign, withDot] = ["जो\u095c", "जो\u0921\u093c"];
  let kept = await answerDigest(withDot, "u1");
  const server = securityServer(
    device(async (request) => Response.json({ ok: (await request.json()).answer === kept })),
  );
  const isRight = async (answer: string) => (await server.verifyRecoveryQuestion("c1", "pet", answer)).ok;
  expect([await isRight(oneSign), await isRight(withDot), await isRight("जोड")]).toEqual([true, true, false]);
  kept = await answerDigest(oneSign, "u1");
  expect(await isRight(oneSign)).toBe(true);
});
