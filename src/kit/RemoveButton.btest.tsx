import { expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { draw } from "@/test/draw";
import { RemoveButton } from "./RemoveButton";

it("asks first where something would be lost, and only there", async () => {
  const remove = vi.fn();
  draw(<RemoveButton label="Delete fee" question="Delete the ₹500 that Asha paid?" onRemove={remove} />);
  const bin = page.getByRole("button", { name: "Delete fee" });
  await bin.click();
  await page.getByRole("button", { name: "Cancel" }).click();
  expect(remove).not.toHaveBeenCalled();
  await bin.click();
  await page.getByRole("alertdialog", { name: "Delete the ₹500 that Asha paid?" }).getByText("Remove").click();
  expect(remove).toHaveBeenCalledOnce();

  draw(<RemoveButton label="Delete fee" onRemove={remove} />);
  await bin.click();
  expect(remove).toHaveBeenCalledTimes(2);
});
