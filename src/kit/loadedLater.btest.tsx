import type { ComponentType } from "react";
import { createRoot } from "react-dom/client";
import { expect, it, onTestFinished, vi } from "vitest";
import { draw, erase } from "@/test/draw";
import { loadedLater } from "./loadedLater";

it("draws a part when its code has come, and from then on at once", async () => {
  const load = vi.fn(async () => () => "Feedback");
  const Part = loadedLater(load);
  const place = draw(<Part />);
  expect(place.textContent).toBe("");
  await expect.poll(() => place.textContent).toBe("Feedback");

  erase();
  expect(draw(<Part />).textContent).toBe("Feedback");
  expect(load).toHaveBeenCalledOnce();
});

it("hands on that the code did not come, and asks again the next time", async () => {
  const offline = new Error("offline");
  const load = vi.fn<() => Promise<ComponentType>>().mockRejectedValueOnce(offline);
  const Part = loadedLater(load.mockResolvedValue(() => "Feedback"));
  const failure = await new Promise((onUncaughtError) => {
    const root = createRoot(document.createElement("div"), { onUncaughtError });
    onTestFinished(() => root.unmount());
    root.render(<Part />);
  });
  expect(failure).toBe(offline);

  const place = draw(<Part />);
  await expect.poll(() => place.textContent).toBe("Feedback");
});
