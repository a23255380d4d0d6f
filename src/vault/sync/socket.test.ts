/*
 * Drives createNudges through one socket's life and five reconnects, with fake timers and a
 * platform whose network only records. The test plays the server by calling the listener that
 * openSocket was given.
 */
import { afterEach, expect, it, vi } from "vitest";
import type { SocketListener } from "@/platform/platform";
import { createTestPlatform } from "@/test/testPlatform";
import { createNudges } from "./socket";

afterEach(() => void vi.useRealTimers());

it("nudges for other devices only, pings, and comes back spread over ever more time unless it was shut out", async () => {
  vi.useFakeTimers();
  const platform = createTestPlatform({ account: { uid: "u1", email: "owner@sri.in" } });
  platform.storage.set("ravelkit.liveDevice", "ld_here");
  platform.network.request = async () => ({ ok: true, text: async () => '{"ticket":"t/1","live":true}' }) as Response;
  const opened: { url: string; server: SocketListener; sent: string[] }[] = [];
  platform.network.openSocket = (url, server) => {
    const sent: string[] = [];
    opened.push({ url, server, sent });
    return { send: (text) => void sent.push(text), close() {} };
  };
  const onNudge = vi.fn();
  createNudges(platform, () => "biz 1", onNudge).ensureSocket();
  // Lets the ticket request settle, after which the socket is opened.
  await vi.advanceTimersByTimeAsync(0);

  const [{ url, server, sent }] = opened;
  expect(url).toBe("/api/live/biz%201?t=t%2F1");
  server.onOpen();
  for (const text of ["pong", "null", '{"seq":4,"device":"ld_here"}', '{"seq":5,"device":"ld_other"}'])
    server.onMessage(text);
  // One call is for the opening and one for ld_other. The device's own push and the texts without
  // a seq add none.
  expect(onNudge).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(90_000);
  expect(sent).toEqual(["ping", "ping"]);

  const chance = vi.spyOn(Math, "random");
  // The wait is luck * 8 s * 2 ** failures, with failures capped at 3: 0.25 * 16 = 4, 0.75 * 32 =
  // 24, then 64 s as the widest spread. No onOpen comes in between to reset the count.
  const steps = [
    [0.25, 4],
    [0.75, 24],
    [0.5, 32],
    [1, 64],
    [0.125, 8],
  ];
  for (const [before, [luck, seconds]] of steps.entries()) {
    chance.mockReturnValueOnce(luck);
    opened.at(-1)!.server.onClose(1006);
    await vi.advanceTimersByTimeAsync(seconds * 1000 - 1);
    expect(opened).toHaveLength(before + 1);
    await vi.advanceTimersByTimeAsync(1);
    expect(opened).toHaveLength(before + 2);
  }
  opened.at(-1)!.server.onClose(4001);
  await vi.advanceTimersByTimeAsync(600_000);
  // Six are the first socket and five reconnects. Still two pings: closing has stopped the
  // interval.
  expect([opened.length, sent.length]).toEqual([6, 2]);
});
