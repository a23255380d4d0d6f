import { expect, it, vi } from "vitest";
import type { Camera } from "@/platform/device";
import { createTestPlatform } from "@/test/testPlatform";
import { createRepeatGuard, createScannerDevice } from "./scannerDevice";

const never = new AbortController().signal;

function aDevice(camera: Partial<Camera>) {
  const { page, camera: none } = createTestPlatform();
  const device = createScannerDevice({ page, camera: { ...none, available: true, ...camera } }, vi.fn(), vi.fn());
  return () => device.openCamera(never);
}

it("counts a code again only after 900 ms, and another one at once", () => {
  const isNew = createRepeatGuard();
  const seen = [["A", 0], ["A", 899], ["A", 900], ["A", 1799], ["B", 1799], ["A", 1800]] as const; // prettier-ignore
  expect(seen.map(([code, at]) => isNew(code, 5000 + at))).toEqual([true, false, true, false, true, true]);
});

it("tells a first refusal from a blocked camera, and starts afresh once it was allowed", async () => {
  const answers = ["refused", "refused", "ok", "refused"];
  const open = vi.fn(async () => {
    const answer = answers.shift();
    return answer === "ok"
      ? { ok: true as const, camera: {} as never }
      : { ok: false as const, error: "refused" as const };
  });
  const openCamera = aDevice({ open });
  expect([await openCamera(), await openCamera(), await openCamera(), await openCamera()]).toEqual([
    "denied",
    "blocked",
    {},
    "denied",
  ]);
});

it("does not ask again what the browser has stopped asking", async () => {
  const open = vi.fn(async () => ({ ok: false as const, error: "refused" as const }));
  const openCamera = aDevice({ open, permission: async () => "denied" });
  expect([await openCamera(), await openCamera()]).toEqual(["denied", "blocked"]);
  expect(open).toHaveBeenCalledTimes(1);
  expect(await aDevice({ available: false })()).toBe("nocam");
});
