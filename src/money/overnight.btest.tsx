import { MemoryRouter } from "react-router";
import { expect, it, onTestFinished, vi } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aParty, aPayment } from "@/test/builders";
import { draw } from "@/test/draw";
import { BankScreen } from "./bank/BankScreen";
import { RecurringBills } from "./expenses/RecurringBills";
import { KhataView } from "./parties/khata/KhataView";

it("goes by the new day in the morning, on pages that stood open overnight", async () => {
  vi.setSystemTime("2026-07-16T20:00");
  onTestFinished(() => void vi.useRealTimers());
  const cheque = { no: "101", date: "2026-07-17", status: "pending" as const };
  const party = aParty({
    openingBalance: 1000,
    createdDate: "2026-07-16",
    openingPayments: [aPayment({ date: "2026-07-16", amount: 400, mode: "cheque", cheque })],
  });
  const milk = { id: "milk", label: "Milk", amount: 60, category: "Other", freq: "daily" as const, active: true };
  useBiz.setState({ contacts: [party], recurring: [{ ...milk, paidPeriods: ["2026-07-16"] }] });
  draw(
    <MemoryRouter>
      <BankScreen />
      <RecurringBills />
      <KhataView />
    </MemoryRouter>,
  );
  const cleared = page.getByRole("article").getByRole("button", { name: "Cleared" });
  await page.getByRole("tab", { name: /^Collections/ }).click();
  await expect.element(page.getByText("₹600 due today")).toBeVisible();
  await expect.element(cleared).toBeDisabled();

  vi.setSystemTime("2026-07-17T09:15");
  await expect.element(page.getByText("₹600 late · 1 day")).toBeVisible();
  await expect.element(cleared).toBeEnabled();
  await page.getByRole("button", { name: "Pay", exact: true }).click();
  await expect.poll(() => useBiz.getState().expenses).toMatchObject([{ date: "2026-07-17", amount: 60 }]);
  expect(useBiz.getState().recurring[0].paidPeriods).toEqual(["2026-07-16", "2026-07-17"]);
});
