import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { addMonths, fmtDate, monthISO, todayISO } from "@/base/dates";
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

it("pays the days that are marked after a payment, less an advance given since, and shows each payment", async () => {
  const [staffId, month] = ["Ravi", monthISO()];
  const mark = (day: number) => ({ id: `att_${day}`, staffId, date: `${month}-0${day}`, status: "present" as const });
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    staff: [{ id: staffId, name: "Ravi", status: "active", salaryType: "daily", salary: 600 }],
    attendance: [1, 2].map(mark),
    advances: [{ id: "adv_1", staffId, date: `${month}-01`, amount: 200, adjusted: false }],
  });
  draw(<PayrollTab onOpenAdvanceModal={() => {}} />);
  const pay = async (amount: string, mode: string) => {
    await page.getByRole("button", { name: `Pay ${amount}` }).click();
    await page.getByRole("radio", { name: mode, exact: true }).click({ force: true });
    await page.getByRole("button", { name: `Mark paid by ${mode}` }).click();
    await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  };
  await pay("₹1,000", "Cash");
  useBiz.getState().addAdvance(staffId, 500);
  useBiz.setState({ attendance: [1, 2, 3].map(mark) });
  await pay("₹100", "UPI");
  await expect.element(page.getByRole("button", { name: /^Pay/ })).not.toBeInTheDocument();
  await expect.element(page.getByText(`₹1,000 · Cash · ${fmtDate(todayISO())}`)).toBeVisible();
  await expect.element(page.getByText(`₹100 · UPI · ${fmtDate(todayISO())}`)).toBeVisible();
});

it("leads to wages of the month before also where an advance takes them all", async () => {
  const month = addMonths(monthISO(), -1);
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    staff: [{ id: "Ravi", name: "Ravi", status: "active", salaryType: "daily", salary: 600 }],
    attendance: [{ id: "att_1", staffId: "Ravi", date: `${month}-28`, status: "present" }],
    advances: [{ id: "adv_1", staffId: "Ravi", date: `${month}-01`, amount: 5000, adjusted: false }],
  });
  draw(<PayrollTab onOpenAdvanceModal={() => {}} />);
  await page.getByRole("button", { name: /To pay ₹0$/ }).click();
  await page.getByRole("button", { name: "Pay ₹0" }).click();
  await expect.element(page.getByText("− ₹600").last()).toBeVisible();
});

it("leads to a paid day of the month before that turned out absent, and makes it an advance", async () => {
  const month = addMonths(monthISO(), -1);
  const payment = { days: 2, gross: 1200, net: 1200, paidDate: `${month}-28`, paidMode: "Cash" };
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    staff: [{ id: "Ravi", name: "Ravi", status: "active", salaryType: "daily", salary: 600 }],
    attendance: [{ id: "att_1", staffId: "Ravi", date: `${month}-27`, status: "present" }],
    salaries: [{ id: "sal_0", staffId: "Ravi", month, payments: [{ id: "sal_1", ...payment }] }],
  });
  draw(<PayrollTab onOpenAdvanceModal={() => {}} />);
  await page.getByRole("button", { name: /· Advance cut − ₹600$/ }).click();
  const cut = page.getByRole("button", { name: "Paid 2 days · Advance cut − ₹600" });
  await cut.dblClick();
  await expect.element(cut).not.toBeInTheDocument();
  expect(useBiz.getState().advances).toMatchObject([{ staffId: "Ravi", amount: 600, adjusted: false }]);
});
