import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { draw } from "@/test/draw";
import { accountsOf } from "./coaching";
import { FeeDialog } from "./Fees";

it("takes nothing that was typed for one student along to the next but how it is paid", async () => {
  const students = ["Priya", "Sneha"].map((name) => ({ id: name, name, feeTotal: 12_000 }));
  draw(<FeeDialog open onClose={() => {}} accounts={accountsOf(students, [])} />);
  const student = page.getByLabelText("Student");
  const amount = page.getByLabelText("Amount ₹");
  await amount.fill("5000");
  await student.selectOptions("Priya");
  await expect.element(amount).toHaveValue("5000");
  await page.getByLabelText("Note").fill("March");
  await page.getByRole("radio", { name: "UPI" }).click();
  await student.selectOptions("Sneha");
  await expect.element(amount).toHaveValue("");
  await expect.element(page.getByLabelText("Note")).toHaveValue("");
  await expect.element(page.getByRole("radio", { name: "UPI" })).toBeChecked();
});
