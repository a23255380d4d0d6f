import { expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { draw } from "@/test/draw";
import { ProposedField } from "./NumberInput";

it("selects a figure whose caption is pressed", async () => {
  const type = vi.fn();
  draw(<ProposedField label="Days" value={20} onChange={type} />);
  await page.getByText("Days").click();
  await userEvent.keyboard("8");
  expect(type).toHaveBeenCalledWith(8);
});
