import { afterEach, expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { platform, useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { enableCloudSync } from "./restart";

afterEach(() => void vi.restoreAllMocks());

it("starts again only once the books are stored, and says so otherwise", async () => {
  const reload = vi.spyOn(platform.page, "reload").mockReturnValue();
  draw(<Toaster />);
  useBiz.setState({ locked: false, cloudOff: true, flushSave: async () => false });
  await enableCloudSync();
  await expect.element(page.getByText(/^Your last changes could not be stored/)).toBeVisible();
  expect([useBiz.getState().cloudOff, reload.mock.calls.length]).toEqual([true, 0]);

  useBiz.setState({ flushSave: async () => true });
  await enableCloudSync();
  expect([useBiz.getState().cloudOff, reload.mock.calls.length]).toEqual([false, 1]);
});
