/*
 * Tests the recovery steps as plain functions, with no dialog and no real server. Each function
 * returns only what changes, so the tests spread its result over the state to walk on to the next
 * step. The first group has a server that offers no challenge, which makes begin rely on what the
 * device knows. The second has one with fixed right answers, and mocks show what reaches the
 * store.
 */
import { describe, expect, it, vi } from "vitest";
import { bareDevice } from "@/test/bareDevice";
import type { RecoveryServer } from "../accessServices";
import { begin, checkAnswer, checkCode, type RecoveryState, resetPin, sendCode, START } from "./recoveryFlow";

const offline = bareDevice.recoveryServer;

/**
 * Calls that are not given here behave as they do offline.
 */
const serverWith = (answers: Partial<RecoveryServer>): RecoveryServer => ({ ...offline, ...answers });

/** Its own recovery key is under the answer "Rani". */
const device = { activeBizId: "biz1", answerOpensDevice: async (_: string, answer: string) => answer === "Rani" };

/**
 * Fills the fields a test does not care about from START, whose method is "both".
 */
const at = (state: Partial<RecoveryState>): RecoveryState => ({ ...START, ...state });

describe("without the recovery server", () => {
  const viaEmail = "Recovery via email requires an active connection to the security server.";

  // Codes by e-mail need the server, and "both" without a wrap leaves nothing to open on the
  // device; only the question can go on. The id "custom" yields no label of its own, so the stored
  // question is shown.
  it.each([
    ["no recovery set up", { configured: false }, { step: "unconfigured" }],
    ["codes by e-mail", { configured: true, method: "otp", hasWrap: false }, { step: "unconfigured", error: viaEmail }],
    ["both proofs", { configured: true, method: "both", hasWrap: false }, { step: "unconfigured", error: viaEmail }],
    [
      "a question",
      { configured: true, method: "question", hasWrap: true, questionId: "custom", question: "First school?" },
      { step: "question", isOffline: true, question: "First school?" },
    ],
  ] as const)("begins with what this device knows: %s", async (_, meta, expected) => {
    // Compares only the fields named in the table; begin also returns the likes of questionId and
    // email.
    expect(await begin(offline, meta)).toMatchObject(expected);
  });

  it("takes any answer, and asks again after a wrong one only when the new PIN is set", async () => {
    const asked = at({ step: "question", method: "question", isOffline: true, answer: " Moti " });
    // The device knows only "Rani", yet "Moti" leads on: offline, checkAnswer asks neither the
    // server nor the device.
    const answered = { ...asked, ...(await checkAnswer(offline, device, asked)) };
    expect(answered.step).toBe("new_pin");

    // The message has to equal WRONG_ANSWER, because resetPin compares texts. Any other error
    // would leave the owner at the new PIN.
    const resetOwnerPinWithRecoveryAnswer = vi.fn(async () => ({
      ok: false as const,
      error: "Incorrect answer to security question.",
    }));
    const store = { activeBizId: "biz1", resetOwnerPinWithRecoveryAnswer, resetOwnerPinWithRecoveryKey: vi.fn() };
    const typed = { ...answered, pin: "739154", confirmation: "739154" };
    // An exact comparison: the result does not touch pin or confirmation, so both stay as typed
    // for the second try.
    expect(await resetPin(offline, store, typed, () => false)).toEqual({
      step: "question",
      isAnswered: false,
      error: "Incorrect answer to security question.",
    });
    // The spaces around " Moti " are gone before the answer reaches the store.
    expect(resetOwnerPinWithRecoveryAnswer).toHaveBeenCalledWith("biz1", "Moti", "739154");
  });
});

describe("with the recovery server", () => {
  const server = serverWith({
    // Gives no masked address, and the metadata has none either, so begin falls back to "your
    // registered email".
    startRecovery: async () => ({ challengeId: "c1", method: "both", questions: ["pet"] }),
    verifyRecoveryQuestion: async (_, questionId, answer) => ({ ok: questionId === "pet" && answer === "Moti" }),
    sendOtp: async () => ({ otpId: "o1", to: "r***@example.com" }),
    verifyRecoveryOtp: async (_, otpId, code) => ({ ok: otpId === "o1" && code === "123456" }),
    completeRecovery: async () => ({ ok: true, recoveryKey: "key" }),
  });
  // Shared by both tests of this group, so its calls add up until they are cleared.
  const resetOwnerPinWithRecoveryKey = vi.fn(async () => ({ ok: true as const }));
  // Without an active business the reset goes to "default".
  const store = { activeBizId: null, resetOwnerPinWithRecoveryAnswer: vi.fn(), resetOwnerPinWithRecoveryKey };

  it("asks for the answer, then for the code, then for the new PIN", async () => {
    let state = at(await begin(server, { configured: false }));
    expect(state).toMatchObject({ step: "question", question: "First pet's name", email: "your registered email" });

    state = { ...state, answer: "Tommy" };
    // "Tommy" is refused by the server and by the device, so the owner stays at the question.
    expect(await checkAnswer(server, device, state)).toEqual({ error: "Incorrect answer. Please try again." });
    // "Rani" is wrong for the server but opens the device's own key, so the flow turns offline and
    // skips the code. The result is not spread over the state, and the walk below goes on with the
    // server.
    const changedOffline = await checkAnswer(server, device, { ...state, answer: "Rani" });
    expect(changedOffline, "the server has not heard of it").toMatchObject({ isOffline: true, step: "new_pin" });
    state = { ...state, answer: "Moti " };
    state = { ...state, ...(await checkAnswer(server, device, state)) };

    // Five digits are refused by their format, before the server is asked.
    expect(await checkCode(server, { ...state, code: "12345" })).toEqual({
      error: "Please enter the 6-digit numeric verification code.",
    });
    // The address that the server reports replaces the fallback from the beginning.
    state = { ...state, ...(await sendCode(server, state)), code: "123456" };
    expect(state).toMatchObject({ step: "otp", email: "r***@example.com", resendIn: 45 });
    state = { ...state, ...(await checkCode(server, state)) };

    // One digit short of the rule, so it fails before the recovery is completed and does not count
    // as a reset below.
    state = { ...state, pin: "73915", confirmation: "73915" };
    expect(await resetPin(server, store, state, () => false)).toEqual({ error: "PIN must be 6–12 digits." });
    state = { ...state, pin: "739154", confirmation: "739154" };
    expect(await resetPin(server, store, state, () => false)).toEqual({ step: "success" });
    expect(resetOwnerPinWithRecoveryKey).toHaveBeenCalledExactlyOnceWith("default", "key", "Moti", "739154");
  });

  it("changes nothing when the owner has closed the dialog meanwhile, or skipped a proof", async () => {
    // Drops the call made by the test before, which would otherwise fail the last check here.
    resetOwnerPinWithRecoveryKey.mockClear();
    // Both flags count, as the method is "both"; each of the last two calls takes one of them
    // away.
    const proven = at({ isAnswered: true, isCodeRight: true, pin: "739154", confirmation: "739154" });
    // The server completes the recovery first; giving up is checked after that wait and before the
    // store is touched.
    await resetPin(server, store, proven, () => true);
    await resetPin(server, store, { ...proven, isAnswered: false }, () => false);
    await resetPin(server, store, { ...proven, isCodeRight: false }, () => false);
    expect(resetOwnerPinWithRecoveryKey).not.toHaveBeenCalled();
  });
});
