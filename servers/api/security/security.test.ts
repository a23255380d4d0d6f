/*
 * Tests the device code and PIN recovery through the routes of one shared test API, which is reset
 * before each test. The clock is faked and moves when `wait` is called, so lifetimes and limits
 * can be checked to the millisecond. Codes are read from the last mail, so a code has to be
 * fetched before another mail goes out. Several tests send requests at once, to show that tries,
 * limits and releases hold when calls overlap.
 */
import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { DAY, HOUR, MINUTE } from "../services.ts";
import {
  caller,
  createTestApi,
  MEMBER,
  openBusiness,
  OWNER,
  STRANGER,
  unsignedToken,
  type Call,
} from "../test/testApi.ts";

const api = await createTestApi();
const [owner, stranger] = [api.as(OWNER), api.as(STRANGER)];
afterAll(api.close);
beforeEach(async () => {
  // Fakes `Date` alone; real timers go on running for whatever the server and the database wait
  // on.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-04-01T10:00:00Z") });
  await api.reset();
});
afterEach(() => vi.useRealTimers().restoreAllMocks());

const wait = (time: number) => vi.setSystemTime(Date.now() + time);
/**
 * Starts all the calls before waiting for the first, so that they overlap.
 */
const atOnce = <T>(times: number, run: () => Promise<T>) => Promise.all(Array.from({ length: times }, run));
const post = (path: string, body: object, call = owner) => call(`POST /api/security/${path}`, body);
/**
 * A wrong try is an ordinary reply with status 200. Compared with `toEqual`, it also shows that
 * the reply holds nothing else, such as a key.
 */
const WRONG = { status: 200, ok: false };
const RIGHT = { status: 200, ok: true };

/**
 * Reads the code right after asking, before another mail can take its place.
 */
async function askForCode(deviceId = "pc", call = owner) {
  const { otpId } = await post("2fa/start", { deviceId }, call);
  return { deviceId, otpId, code: api.lastCode() };
}
const enter = (attempt: object, call = owner) => post("2fa/verify", attempt, call);

describe("the code for a new device", () => {
  it("is asked once for each account and device, whatever the app says of a sign-up", async () => {
    // The app name has 19 characters, within the limit of 20, but its dot is not allowed, so the
    // subject falls back to the default name.
    const first = await post("2fa/start", { deviceId: "pc", signup: true, app: "Win at evil.example" });
    expect(first).toMatchObject({ required: true, to: "ravi@example.com" });
    expect(api.mails).toMatchObject([{ to: "ravi@example.com", subject: "Your Hatu Vesk code" }]);
    // Neither the code nor the address may be stored readably. The `\b` keeps six digits within a
    // longer number from matching.
    expect(await api.everythingStored()).not.toMatch(new RegExp(`\\b${api.lastCode()}\\b|ravi@`));
    expect(await enter({ deviceId: "pc", otpId: first.otpId, code: api.lastCode() })).toEqual(RIGHT);

    const required = async (deviceId: string, call: Call) => (await post("2fa/start", { deviceId }, call)).required;
    expect([await required("pc", owner), await required("phone", owner), await required("pc", stranger)]).toEqual([
      false,
      true,
      true,
    ]);
  });

  it("lets in the sign-in that entered it and later ones on that device, for good and after each new token", async () => {
    await openBusiness(owner, "b1");
    // Makes sign-ins of the same account that differ in `signedInAt` alone, with a new token made
    // on demand.
    const signedIn = (signedInAt: number) => {
      const send = caller(api.fetch, () => unsignedToken({ ...OWNER, signedInAt }));
      return { send, keys: async () => (await send("GET /api/sync/b1/keys/all")).status };
    };
    const [first, later, thief] = [1, 2, 3].map(signedIn);
    const attempt = await askForCode("pc", first.send);
    expect([await first.keys(), await enter(attempt, first.send), await first.keys()]).toEqual([403, RIGHT, 200]);

    // Another sign-in is shut out until it names its device; for a known device that takes no
    // code.
    expect(await later.keys()).toBe(403);
    expect((await post("2fa/start", { deviceId: "pc" }, later.send)).required).toBe(false);
    // This sign-in names a new device and never enters the code, so it must stay outside.
    await post("2fa/start", { deviceId: "phone" }, thief.send);
    wait(400 * DAY);
    // Tidying up after 400 days must not remove a device that has passed.
    await api.tidy();
    expect([await first.keys(), await later.keys(), await thief.keys()]).toEqual([200, 200, 403]);

    // Both sign-ins depend on the device's row, so deleting it shuts out both.
    await api.database.query("delete from passed_devices where device_id = 'pc'");
    expect([await first.keys(), await later.keys()]).toEqual([403, 403]);
  });

  it("goes to no address that a thief has given the account, unless a known device has signed in with it", async () => {
    await enter(await askForCode());
    // The same account with another address. That the token calls it verified is not enough on an
    // unknown device.
    const renamed = api.as({ ...OWNER, email: "new@example.com", emailVerified: true });
    const start = (deviceId: string) => post("2fa/start", { deviceId }, renamed);
    expect(await start("thief")).toMatchObject({ status: 403, code: "NEW_ADDRESS" });
    // The one mail is from the first sign-in, so the refused start sent nothing.
    expect(api.mails).toHaveLength(1);
    // Signing in on the known device makes the new address acceptable, and so the next start may
    // mail to it.
    expect((await start("pc")).required).toBe(false);
    expect(await start("phone")).toMatchObject({ required: true, to: "new@example.com" });
  });

  it("works once, for five minutes, for its account and device", async () => {
    // The elements are awaited in turn, so each code is read before the next is mailed.
    const [attempt, late] = [await askForCode(), await askForCode()];
    // Tries by another account or for another device do not match the code's row, so they neither
    // use it up nor spend one of its tries.
    expect(await enter(attempt, stranger)).toEqual(WRONG);
    expect(await enter({ ...attempt, deviceId: "phone" })).toEqual(WRONG);
    // Exactly five minutes later the code still counts, because `until >= now` holds; one
    // millisecond more ends it.
    wait(5 * MINUTE);
    expect((await atOnce(3, () => enter(attempt))).filter((reply) => reply.ok)).toHaveLength(1);
    wait(1);
    expect(await enter(late)).toEqual(WRONG);
  });

  it.each([
    [4, RIGHT],
    [5, WRONG],
  ])("after %i wrong tries the right code gets %o", async (tries, reply) => {
    const attempt = await askForCode();
    // After four wrong tries `tries` is 4, below 5, so the right code passes. After five no row
    // matches any more.
    await atOnce(tries, () => enter({ ...attempt, code: "wrong" }));
    expect(await enter(attempt)).toEqual(reply);
  });

  it("proves the address that it went to, and no other", async () => {
    await openBusiness(owner, "b1");
    const unproven = api.as({ ...MEMBER, emailVerified: false });
    await enter(await askForCode("phone", stranger), stranger);
    // Has passed a code at its own address and then takes the member's. The proof was for the
    // former address, so the business stays closed to it.
    const renamed = api.as({ uid: STRANGER.uid, email: MEMBER.email });
    const attempt = await askForCode("phone", unproven);
    // Asking for a code proves nothing yet; the membership shows after the code is entered.
    expect((await unproven("GET /api/sync/mine")).businesses).toEqual([]);
    await enter(attempt, unproven);
    expect((await unproven("GET /api/sync/mine")).businesses).toMatchObject([{ bizId: "b1", staffId: "stf1" }]);
    expect((await renamed("GET /api/sync/b1/pull?after=0")).status).toBe(403);
  });

  it("is mailed ten times an hour, and a mail that failed is an error that does not count", async () => {
    const start = () => post("2fa/start", { deviceId: "pc" });
    vi.spyOn(console, "error").mockImplementation(() => {});
    // Fails the first mail only; the later ones go through the real method.
    vi.spyOn(api.mailer, "send").mockRejectedValueOnce(new Error("Mailbox full"));
    expect(await start()).toMatchObject({ status: 502, ok: false, code: "MAIL_FAILED" });
    expect(await api.database.query("select from codes")).toEqual([]);

    // Twelve at once give ten mails and two refusals. Had the failed mail counted, there would be
    // three.
    const refused = (await atOnce(12, start)).filter((reply) => !reply.ok);
    expect(refused).toMatchObject([{ status: 429, code: "LIMIT" }, { status: 429 }]);
    expect(api.mails).toHaveLength(10);
    // A tally counts while `until > now`, so the limit holds one millisecond before the hour is
    // over and is lifted exactly on it.
    wait(HOUR - 1);
    expect((await start()).status).toBe(429);
    wait(1);
    expect((await start()).status).toBe(200);
  });
});

describe("PIN recovery", () => {
  const factors = { questionIds: ["pet"], answers: ["digest of Moti"], email: "home@example.com" };
  // Sends questions and address whatever the method; the server drops what the method does not
  // use.
  const setUp = (method: string, bizId = "b1") =>
    post("recovery/setup", { bizId, method, ...factors, recoveryKey: `key of ${bizId}` });
  const start = async (bizId = "b1") => (await post("recovery/start", { bizId })).challengeId as string;
  const answer = (challengeId: string, answer = "digest of Moti") =>
    post("recovery/verify", { challengeId, questionId: "pet", answer });
  const complete = (challengeId: string, call = owner) => post("recovery/complete", { challengeId }, call);
  async function mailedCode() {
    // The `to` in the body must have no effect: the mail goes to the address in the set-up.
    const { otpId } = await post("otp/send", { purpose: "pin_recovery", to: "thief@example.com" });
    return { otpId, code: api.lastCode() };
  }
  // The code is mailed for the latest challenge, so this passes only when `challengeId` is that
  // one.
  const passCode = async (challengeId: string) => post("recovery/verify", { challengeId, ...(await mailedCode()) });

  it.each([
    ["question", [answer]],
    ["otp", [passCode]],
    ["both", [answer, passCode]],
    ["both", [passCode, answer]],
  ])("releases the key of the method %s once, after every factor", async (method, steps) => {
    await setUp(method);
    const challengeId = await start();
    for (const step of steps) {
      // Tried before each step, so "both" is seen to refuse with no factor and with just one.
      expect(await complete(challengeId)).toEqual(WRONG);
      expect(await step(challengeId)).toEqual(RIGHT);
    }
    // Another account's attempt must not use up the challenge, which is completed next.
    expect(await complete(challengeId, stranger)).toEqual(WRONG);
    const released = (await atOnce(3, () => complete(challengeId))).filter((reply) => reply.ok);
    expect(released).toEqual([{ ...RIGHT, recoveryKey: "key of b1" }]);
  });

  it("keeps a sealed set-up for each business, and mails the latest challenge's code to its address", async () => {
    await setUp("otp", "b1");
    await setUp("both", "b2");
    expect(await api.everythingStored()).not.toMatch(/Moti|home@|key of/);
    expect((await post("recovery/start", { bizId: "b1" }, stranger)).status).toBe(404);
    // Starts before the challenge for "b1", so the code below belongs to that later one.
    const earlier = await post("recovery/start", { bizId: "b2" });
    expect(earlier).toMatchObject({ method: "both", questions: ["pet"], maskedEmail: "h***@example.com" });

    const latest = await start("b1");
    const code = await mailedCode();
    expect(api.mails).toMatchObject([{ to: "home@example.com" }]);
    // A code fails on another challenge but is not used up, since the subject does not match; it
    // works on its own challenge below.
    expect(await post("recovery/verify", { challengeId: earlier.challengeId, ...code })).toEqual(WRONG);
    const { otpId, code: forDevice } = await askForCode();
    // A code for a new device has another subject, so it cannot stand in for a recovery code.
    expect(await post("recovery/verify", { challengeId: latest, otpId, code: forDevice })).toEqual(WRONG);
    await post("recovery/verify", { challengeId: latest, ...code });
    expect((await complete(latest)).recoveryKey).toBe("key of b1");
  });

  it("ends a challenge after 15 minutes, and with another way in, but not when a device sends the same again", async () => {
    await setUp("question");
    const [inTime, late] = [await start(), await start()];
    await Promise.all([answer(inTime), answer(late)]);
    // At exactly 15 minutes the challenge still completes; a millisecond later complete answers
    // false and verify answers 410.
    wait(15 * MINUTE);
    expect((await complete(inTime)).ok).toBe(true);
    wait(1);
    expect(await complete(late)).toEqual(WRONG);
    expect(await answer(late)).toMatchObject({ status: 410, error: "This recovery has timed out. Start again." });

    const [passed, overtaken] = [await start(), await start()];
    await Promise.all([answer(passed), answer(overtaken)]);
    // The same way sent again keeps the passed challenge.
    await setUp("question");
    expect((await complete(passed)).ok).toBe(true);
    await setUp("both");
    // Going back to the former way does not bring the challenge back: the change to "both" has
    // deleted it.
    await setUp("question");
    expect(await complete(overtaken)).toEqual(WRONG);
  });

  it("takes twenty wrong codes or answers a day, and then not even the right one", async () => {
    await setUp("question");
    const [challengeId, attempt] = [await start(), await askForCode()];
    // Three wrong tries leave the device code itself valid, below its own limit of five, so the
    // 429 further down comes from the daily limit.
    await atOnce(3, () => enter({ ...attempt, code: "wrong" }));
    const replies = await atOnce(19, () => answer(challengeId, "digest of Tommy"));
    // Codes and answers share one count: 3 wrong codes and 17 wrong answers make 20, so 2 of the
    // 19 answers are refused.
    expect(replies.filter((reply) => reply.status === 200)).toEqual(Array(17).fill(WRONG));
    expect([(await answer(challengeId)).status, (await enter(attempt)).status]).toEqual([429, 429]);
    wait(DAY - 1);
    // Tidying up must keep the tallies that still count.
    await api.tidy();
    // Needs a new challenge, as the first ended after 15 minutes. The refusal is then clearly due
    // to the limit.
    expect((await answer(await start())).status).toBe(429);
    wait(1);
    expect(await answer(await start())).toEqual(RIGHT);
  });

  // The method is "both" unless the fault replaces it, so questions, answers and address are all
  // required. Two addresses in one text must not pass as one.
  it.each([{ method: "none" }, { answers: [] }, { questionIds: [] }, { email: "a@x.in, b@x.in" }, { bizId: "" }])(
    "refuses a set-up with %o",
    async (fault) => {
      const body = { bizId: "b1", method: "both", ...factors, recoveryKey: "key", ...fault };
      expect((await post("recovery/setup", body)).status).toBe(400);
    },
  );
});
