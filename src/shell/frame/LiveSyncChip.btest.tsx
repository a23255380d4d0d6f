import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { LiveSyncChip } from "./LiveSyncChip";

it("tells at a tap why the sync has stopped, where no mouse can rest", async () => {
  useBiz.setState({ cloudOff: false, liveSync: { state: "error", pending: 0, error: "OTHER_PIN" } });
  draw(<LiveSyncChip />);
  const chip = page.getByRole("button", { name: "Sync problem" });
  // A finger enters and leaves before it counts as a click.
  for (const type of ["pointerover", "pointerout", "click"])
    chip.element().dispatchEvent(new PointerEvent(type, { bubbles: true, detail: 1, pointerType: "touch" }));
  await expect.element(page.getByRole("tooltip")).toHaveTextContent("Use the same owner PIN as on your other device.");
});
