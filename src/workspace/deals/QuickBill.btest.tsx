import { expect, it, onTestFinished, vi } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { QuickBill } from "./QuickBill";
import { NEW_QUICK_BILL } from "./services";

it("bills the first service of the morning on that day, also when the form stood open overnight", async () => {
  vi.setSystemTime("2026-03-31T20:00");
  onTestFinished(() => void vi.useRealTimers());
  draw(<QuickBill start={NEW_QUICK_BILL} services={[]} onClose={() => undefined} />);
  await expect.element(page.getByLabelText("Date")).toHaveValue("2026-03-31");
  vi.setSystemTime("2026-04-01T09:15");
  await expect.element(page.getByLabelText("Date")).toHaveValue("2026-04-01");
  await page.getByLabelText("Amount").fill("300");
  await page.getByRole("button", { name: "Bill ₹300" }).click();
  expect(useBiz.getState().sales).toMatchObject([{ date: "2026-04-01", time: "09:15", amount: 300 }]);
});
