/*
 * Drives a whole vault on a test device and judges it by what reaches a fake server. Requests to
 * set up recovery are collected in arrival order, so the tests count them to tell which keys went
 * out and which were held back or dropped. Keys leave either because the owner has just set a way
 * of recovery, or unasked after an unlock. The latter run beside the saves, so the tests wait for
 * them to arrive.
 */
import { expect, it, vi } from "vitest";
import { settle, startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { moveToAccount } from "../account/remembered";
import { answerDigest } from "../cipher/answerDigest";
import type { RecoverySetup } from "../shared/recoveryMethod";

const PIN = "482913";
const ASHA = { uid: "u1", name: "Asha", email: "asha@example.com" };
const BY_QUESTION = {
  method: "question",
  securityQuestion: { id: "pet", question: "First pet's name", answer: "Moti" },
} as const;
const BY_CODE = { method: "otp", recoveryEmail: ASHA.email } as const;

/** A signed-in owner whose server knows only of recovery keys, and answers once `server.answer` does. */
async function openShop() {
  // A test may replace `answer` to hold back replies. The handler records a request before it
  // waits, so `got` counts what arrived, answered or not.
  const server = { got: [] as RecoverySetup[], answer: Promise.resolve() };
  const platform = createTestPlatform({
    account: ASHA,
    async server(request) {
      // A rejected fetch looks like this, so to the vault every other address seems out of reach.
      if (!request.url.endsWith("/api/security/recovery/setup")) throw new TypeError("Failed to fetch");
      server.got.push(await request.json());
      await server.answer;
      return Response.json({ ok: true });
    },
  });
  const act = (await startDevice(platform)).getState();
  act.setUser(ASHA);
  await act.setupPin(PIN);
  const id = await act.createBusiness({ name: "Sri Traders" });
  async function unlockAgain() {
    // Each save makes the key due again.
    await act.flushSave();
    act.lock();
    await act.unlock(PIN);
    await settle(platform);
  }
  return { platform, server, act, id, unlockAgain };
}

it("gives the server a key for this business that only the answer opens, and never the answer", async () => {
  const { server, act, id } = await openShop();
  await act.setRecoveryConfig(PIN, BY_QUESTION);
  // With the key taken out, the strict comparison below covers all the rest: the plain answer in
  // any further field would fail it.
  const [{ recoveryKey, ...setup }] = server.got;
  const answers = [await answerDigest("moti", "u1")];
  expect(setup).toEqual({ bizId: id, method: "question", questionIds: ["pet"], answers });

  act.lock();
  // The digest that the server holds does not open the key. The answer does, and in small letters
  // too, though it was set as "Moti".
  expect(await act.resetOwnerPinWithRecoveryKey(id, recoveryKey, answers[0], "771204")).toMatchObject({ ok: false });
  expect(await act.resetOwnerPinWithRecoveryKey(id, recoveryKey, "moti", "771204")).toEqual({ ok: true });
});

it("gives it the same answer however a keyboard writes the dotted letters", async () => {
  const { server, act } = await openShop();
  // This is one code point, while the expected text has the letter and its dot as two. Unicode
  // normalization turns the first into the second, so both give one digest.
  const securityQuestion = { ...BY_QUESTION.securityQuestion, answer: "जो\u095c" };
  await act.setRecoveryConfig(PIN, { ...BY_QUESTION, securityQuestion });
  expect(server.got[0].answers).toEqual([await answerDigest("जो\u0921\u093c", "u1")]);
});

it("sends it unasked neither while sync is off nor to another account", async () => {
  const { platform, server, act, id, unlockAgain } = await openShop();
  act.setCloudOff(true);
  await act.setRecoveryConfig(PIN, BY_CODE);
  // A key the owner asks for goes out even while sync is off.
  expect(server.got).toHaveLength(1);
  await unlockAgain();
  moveToAccount(platform.storage, id, "the owner's own");
  act.setCloudOff(false);
  await unlockAgain();
  // Keys go one after the other, so whatever those two unlocks had sent would be there before this one.
  await act.setRecoveryConfig(PIN, BY_CODE);
  // Two were asked for; the unlocks, one with sync off and one under another account, added none.
  expect(server.got).toHaveLength(2);

  moveToAccount(platform.storage, id, ASHA.uid);
  await unlockAgain();
  await vi.waitFor(() => expect(server.got).toHaveLength(3));
});

it("goes on saving while the server does not answer", async () => {
  const { server, act, unlockAgain } = await openShop();
  await act.setRecoveryConfig(PIN, BY_CODE);
  server.answer = new Promise(() => {});
  await unlockAgain();
  await vi.waitFor(() => expect(server.got).toHaveLength(2));
  act.setBusiness({ phone: "9830012345" });
  // Were the save to wait for the key still under way, this would never resolve.
  expect(await act.flushSave()).toBe(true);
});

it("sends only the newest of those that wait for a slow server", async () => {
  const { server, act, unlockAgain } = await openShop();
  await act.setRecoveryConfig(PIN, BY_CODE);
  let answer = () => {};
  server.answer = new Promise((resolve) => (answer = resolve));
  // The first of these four keys reaches the server and hangs there. The other three queue behind
  // it, and when their turn comes only the fourth is still the newest. So the count goes from 1 to
  // 2, then to 3 once the server answers.
  for (let time = 0; time < 4; time++) await unlockAgain();
  await vi.waitFor(() => expect(server.got).toHaveLength(2));
  answer();
  await vi.waitFor(() => expect(server.got).toHaveLength(3));
  // Keys go one after the other: any other would be there before this one.
  await act.setRecoveryConfig(PIN, BY_CODE);
  expect(server.got).toHaveLength(4);
});

it("keeps the former way of recovery until the server has the key of one that needs a mailed code", async () => {
  const { platform, server, act, id } = await openShop();
  expect(await act.setRecoveryConfig(PIN, BY_QUESTION)).toEqual({ ok: true });
  platform.test.setOnline(false);
  for (const method of ["both", "otp"] as const)
    expect(await act.setRecoveryConfig(PIN, { ...BY_CODE, method })).toMatchObject({ ok: false });
  expect(act.getRecoveryPublicMeta()).toMatchObject({ method: "question", hasWrap: true });
  expect([await act.answerOpensDevice(id, "tommy"), await act.answerOpensDevice(id, " MOTI")]).toEqual([false, true]);
  act.lock();
  expect(await act.resetOwnerPinWithRecoveryAnswer(id, "moti", "771204")).toEqual({ ok: true });

  platform.test.setOnline(true);
  // The reset above changed the PIN, so the old one would no longer do here.
  expect(await act.setRecoveryConfig("771204", { ...BY_CODE, method: "both" })).toEqual({ ok: true });
  expect(server.got.at(-1)).toMatchObject({ method: "both", email: ASHA.email });
  expect(act.getRecoveryPublicMeta()).toMatchObject({
    method: "both",
    maskedEmail: "as***@example.com",
    hasWrap: false,
  });
  act.lock();
  const reset = act.resetOwnerPinWithRecoveryAnswer(id, "Moti", "990011");
  // Even the right answer fails now, since the device gave up its own wrapped key when the new way
  // took effect.
  expect(await reset).toEqual({ ok: false, error: "No local recovery key found on this device." });
});
