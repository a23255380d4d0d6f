import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { monthISO, todayISO } from "@/base/dates";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { PayrollTab } from "./PayrollTab";

it("cannot pay a month that another device pays while the dialog is open", async () => {
  const [staffId, month, date] = ["Ravi", monthISO(), todayISO()];
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    staff: [{ id: staffId, name: "Ravi", status: "active", salaryType: "daily", salary: 600, payHandle: "ravi@bank" }],
    attendance: [{ id: "att_1", staffId, date, status: "present" }],
  });
  draw(<PayrollTab onOpenAdvanceModal={() => {}} />);
  await page.getByRole("button", { name: "Pay ₹600" }).click();
  const confirm = page.getByRole("button", { name: "Mark paid by UPI" });
  await expect.element(confirm).toBeEnabled();
  await expect.element(page.getByText("Scan to pay ₹600")).toBeVisible();

  const paid = { gross: 600, advanceDeducted: 0, net: 600, paid: true, paidDate: date, paidMode: "Cash" } as const;
  useBiz.setState({ salaries: [{ id: "sal_1", staffId, month, ...paid }] });
  await expect.element(confirm).toBeDisabled();
  expect(page.getByText("Scan to pay ₹600").elements()).toEqual([]);
});
