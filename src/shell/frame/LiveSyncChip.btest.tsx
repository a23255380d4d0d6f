import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { LiveSyncChip } from "./LiveSyncChip";

it.each([
  ["Sync problem", { state: "error", error: "OTHER_PIN" }, "Use the same owner PIN as on your other device."],
  ["Offline · 3 waiting", { state: "offline", pending: 3 }, /^Saved on this device\.$/],
  ["Synced", { state: "synced" }, "Saved on this device and the cloud"],
] as const)("tells at a tap what %s means, where no mouse can rest", async (name, liveSync, meaning) => {
  useBiz.setState({ cloudOff: false, liveSync: { pending: 0, ...liveSync } });
  draw(<LiveSyncChip />);
  const chip = page.getByRole("button", { name });
  // A finger enters and leaves before it counts as a click.
  for (const type of ["pointerover", "pointerout", "click"])
    chip.element().dispatchEvent(new PointerEvent(type, { bubbles: true, detail: 1, pointerType: "touch" }));
  await expect.element(page.getByRole("tooltip")).toHaveTextContent(meaning);
});
