import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { todayISO } from "@/base/dates";
import { EMPTY_STATE } from "@/store/records/document";
import type { LeaveRequest } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { StaffModule } from "./StaffModule";

const leave = (staffId: string, reason: string): LeaveRequest => ({
  id: reason,
  staffId,
  type: "sick",
  startDate: todayISO(),
  endDate: todayISO(),
  reason,
  remark: `${reason}, noted`,
  status: "pending",
  appliedOn: todayISO(),
});

it.each([
  ["a member", [], false],
  ["who manages leave", ["leave"], true],
])("shows %s a dash for all pay, and why others are on leave only to managers", async (_who, perms, readsReasons) => {
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "staff", staffId: "ravi", name: "Ravi", perms },
    staff: ["Ravi", "Meena"].map((name) => ({ id: name.toLowerCase(), name, status: "active", salary: 0 })),
    leaveRequests: [leave("ravi", "Fever"), leave("meena", "Kidney operation")],
  });
  const place = draw(<StaffModule />);
  const seen: string[] = [];
  const look = async (tab: string) => {
    await page.getByRole("tab", { name: tab }).last().click();
    seen.push(`${tab}: ${document.body.textContent}`);
  };
  for (const tab of ["Overview", "Leave", "Payroll", "Advances", "Reports"]) await look(tab);
  await look("Payroll");
  await page.getByRole("tab", { name: "Team" }).click();
  expect(place.textContent).toContain("Monthly salary—");
  for (const name of ["Ravi", "Meena"]) {
    await page.getByRole("article", { name }).getByRole("button", { name: "View profile" }).click();
    for (const tab of ["Salary", "Leave", "Advances"]) await look(tab);
    await userEvent.keyboard("{Escape}");
  }
  const text = seen.join("\n");
  expect(text).toContain("Fever");
  expect(text.includes("Kidney")).toBe(readsReasons);
  expect(text).not.toMatch(/₹|No salary paid yet|Nothing due|Not paid yet/);
});
