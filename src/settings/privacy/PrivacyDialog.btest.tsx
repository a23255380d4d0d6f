import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { PrivacyDialog } from "./PrivacyDialog";

it.each([
  ["synced", false],
  ["offline", true],
] as const)("warns before the cloud is erased when this device may lack bills: %s", async (state, isWarned) => {
  useBiz.setState({ verifyOwnerPin: async () => true, liveSync: { state, pending: 0 } });
  draw(<PrivacyDialog flow="delete" onClose={() => {}} />);
  await page.getByRole("dialog").getByRole("textbox").fill("482913");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("will be erased permanently")).toBeVisible();
  expect(page.getByText("may have bills that nobody else has").elements()).toHaveLength(isWarned ? 1 : 0);
});
