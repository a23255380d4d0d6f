import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { accountsOf } from "./coaching";
import { FeeDialog, FeeList } from "./Fees";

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

it("takes back a fee of the wrong Ravi that sixty newer payments hide", async () => {
  const students = ["7", "8"].map((className) => ({ id: className, name: "Ravi", className }));
  const fees = Array.from({ length: 61 }, (_, n) => ({
    id: `fee${n}`,
    studentId: "7",
    amount: 500,
    date: "2026-07-02",
  }));
  fees[60] = { id: "wrong", studentId: "8", amount: 750, date: "2026-07-01" };
  useBiz.setState({ students, fees });
  draw(<FeeList />);
  await page.getByRole("button", { name: "Show all payments (61)" }).click();
  const wrong = page.getByRole("article").filter({ hasText: "Ravi · Class 8" });
  await wrong.getByRole("button", { name: "Delete fee" }).click();
  await page.getByRole("button", { name: "Remove" }).click();
  expect(useBiz.getState().fees).toEqual(fees.slice(0, 60));
});
