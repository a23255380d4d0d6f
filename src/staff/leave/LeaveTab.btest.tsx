import { expect, it, onTestFinished } from "vitest";
import { page } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { EMPTY_STATE } from "@/store/records/document";
import type { LeaveRequest } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { LeaveTab } from "./LeaveTab";

const NAMES = ["Ravi", "Meena"];
const button = (name: string) => page.getByRole("button", { name, exact: true });
const statuses = () => useBiz.getState().leaveRequests.map(({ status }) => status);

function drawForRavi(perms: string[]) {
  const leave = { type: "sick", startDate: "2026-07-04", endDate: "2026-07-06", appliedOn: "2026-07-01" } as const;
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "staff", staffId: "Ravi", name: "Ravi", perms },
    staff: NAMES.map((name) => ({ id: name, name, status: "active" })),
    leaveRequests: NAMES.map((id): LeaveRequest => ({ ...leave, id, staffId: id, reason: id, status: "pending" })),
  });
  draw(
    <>
      <LeaveTab />
      <Toaster />
    </>,
  );
}

it("shows a member only their own leave, which they can withdraw", async () => {
  drawForRavi([]);
  await button("Withdraw").click();
  expect(statuses()).toEqual(["cancelled", "pending"]);
  await page.getByRole("tab", { name: "All" }).click();
  await expect.element(page.getByRole("article")).toHaveTextContent(/Ravi.*Withdrawn2 days/);
  expect(page.getByText("Meena").elements()).toEqual([]);
});

it("lets a member with the permission withdraw the leave of others, but decide none", async () => {
  drawForRavi(["leave"]);
  await page.getByRole("tab", { name: "All requests" }).click();
  await button("Withdraw").last().click();
  expect(statuses()).toEqual(["pending", "cancelled"]);
  expect(button("Approve").elements()).toEqual([]);
});

it("says that leave is approved only when the store has approved it", async () => {
  drawForRavi([]);
  const { decideLeaveRequest, whenStored } = useBiz.getState();
  onTestFinished(() => useBiz.setState({ decideLeaveRequest, whenStored }));
  useBiz.setState({
    session: { kind: "owner" },
    whenStored: async () => true,
    decideLeaveRequest: (id, ...decision) => (id === "Ravi" ? null : decideLeaveRequest(id, ...decision)),
  });
  await button("Approve").first().click();
  await page.getByRole("tab", { name: "All" }).click();
  expect(page.getByText("Leave approved").elements()).toEqual([]);

  await button("Approve").last().click();
  await expect.element(page.getByText("Leave approved")).toBeVisible();
  expect(statuses()).toEqual(["pending", "approved"]);
});

it("tells the owner whose member withdrew the request while the reason was being typed", async () => {
  drawForRavi([]);
  useBiz.setState({ session: { kind: "owner" } });
  await button("Reject").first().click();
  useBiz.setState(({ leaveRequests: [first, ...rest] }) => ({
    leaveRequests: [{ ...first, status: "cancelled" }, ...rest],
  }));
  await page.getByRole("textbox", { name: "Reason" }).fill("Busy season");
  await page.getByRole("dialog").getByRole("button", { name: "Reject" }).click();
  await expect.element(page.getByText("This request was withdrawn or answered meanwhile.")).toBeVisible();
  expect(statuses()).toEqual(["cancelled", "pending"]);
});

it("asks for nobody's leave in place of a member who leaves while the form is open", async () => {
  drawForRavi([]);
  useBiz.setState({ session: { kind: "owner" }, leaveRequests: [] });
  await button("Apply for leave").click();
  await expect.element(page.getByRole("dialog").getByRole("combobox")).toHaveValue("Ravi");
  await page.getByRole("textbox", { name: "Reason" }).fill("Fever");
  useBiz.setState(({ staff: [ravi, meena] }) => ({ staff: [{ ...ravi, status: "inactive" }, meena] }));
  await button("Submit").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Choose a staff member.");
  expect(statuses()).toEqual([]);
});
