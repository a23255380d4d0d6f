import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { Microphone } from "@/platform/device";
import { createTestPlatform } from "@/test/testPlatform";
import { createVoice } from "./createVoice";

beforeEach(() => void vi.useFakeTimers({ now: 0, toFake: ["setInterval", "clearInterval", "Date"] }));
afterEach(() => void vi.useRealTimers());

/** Somebody who speaks for so many milliseconds, and all that comes of it. */
function speaker(
  speaksFor: number,
  reply: object | null = { ok: true, text: "chini" },
  refusal?: "refused" | "missing",
) {
  const log: string[] = [];
  let resolve: (audio: Blob) => void;
  const audio = new Promise<Blob>((deliver) => (resolve = deliver));
  let isOpen = true;
  const recording = {
    level: () => (Date.now() <= speaksFor ? 0.07 : 0.06),
    stop() {
      if (isOpen) log.push(`released at ${Date.now()}`);
      isOpen = false;
      resolve(new Blob(["sound"]));
    },
    audio,
  };
  const microphone: Microphone = {
    available: true,
    record: async () => (refusal ? { ok: false, error: refusal } : { ok: true, recording }),
  };
  const { network } = createTestPlatform({
    server: () => (reply ? Response.json(reply) : Promise.reject(new TypeError("Failed to fetch"))),
  });
  const say = (what: string) => void log.push(what);
  const listener = { lang: () => "en", onState: say, onLevel() {}, onNote: say, onText: say };
  return { log, voice: createVoice(microphone, { network, base: "https://website.test" }, listener) };
}

it.each([
  ["silence", speaker(0), ["recording", "released at 8000", "idle"]],
  ["a pause", speaker(9000), ["recording", "released at 10500", "transcribing", "chini", "idle"]],
  ["no pause", speaker(Infinity), ["recording", "released at 30000", "transcribing", "chini", "idle"]],
  ["mumbling", speaker(100, { ok: true }), ["recording", "released at 1600", "transcribing", "ai_mic_unclear", "idle"]],
  [
    "a failure",
    speaker(100, { error: "No" }),
    ["recording", "released at 1600", "transcribing", "ai_mic_failed", "idle"],
  ],
  ["no line", speaker(100, null), ["recording", "released at 1600", "transcribing", "ai_mic_offline", "idle"]],
  ["a refusal", speaker(0, null, "refused"), ["ai_mic_denied", "idle"]],
  ["no microphone", speaker(0, null, "missing"), ["ai_mic_none", "idle"]],
])("ends with %s", async (_, { log, voice }, expected) => {
  const done = voice.toggle();
  await vi.advanceTimersByTimeAsync(31_000);
  await done;
  expect(log).toEqual(expected);
  expect(vi.getTimerCount()).toBe(0);
});

it.each([
  ["toggle", ["recording", "released at 500", "transcribing", "chini", "idle"]],
  ["cancel", ["recording", "released at 500", "idle"]],
] as const)("is ended by %s in the middle of a sentence", async (act, expected) => {
  const { log, voice } = speaker(Infinity);
  const done = voice.toggle();
  await vi.advanceTimersByTimeAsync(500);
  await voice[act]();
  await done;
  expect(log).toEqual(expected);
});

it("releases a microphone that opens after the screen was left", async () => {
  const { log, voice } = speaker(Infinity);
  const done = voice.toggle();
  voice.cancel();
  await done;
  expect(log).toEqual(["idle", "released at 0"]);
});
