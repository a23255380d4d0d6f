import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { TeamTab } from "./TeamTab";

it("asks before a profile closes on a login that is typed by half", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    staff: [{ id: "ravi", name: "Ravi", status: "active" }],
  });
  draw(<TeamTab onOpenAdd={() => {}} onOpenEdit={() => {}} />);
  const profile = page.getByRole("dialog", { name: "Staff profile" });
  const email = page.getByRole("textbox", { name: "Login email" });
  const openLogin = async () => {
    await page.getByRole("button", { name: "View profile" }).click();
    await page.getByRole("tab", { name: "App login" }).click();
  };

  await openLogin();
  await email.fill("ravi@sri.in");
  await userEvent.keyboard("{Escape}");
  await page.getByRole("button", { name: "Keep typing" }).click();
  await expect.element(email).toHaveValue("ravi@sri.in");
  await userEvent.keyboard("{Escape}");
  await page.getByRole("button", { name: "Discard" }).click();
  await expect.element(profile).not.toBeInTheDocument();

  await openLogin();
  await userEvent.keyboard("{Escape}");
  await expect.element(profile).not.toBeInTheDocument();
});

it("tells the owner who lets a salesman go that his order link still works", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    staff: [{ id: "ravi", name: "Ravi", status: "active" }],
    orderLinks: [{ id: "l1", token: "t", kind: "salesman", staffId: "ravi", label: "Ravi", createdAt: "2026-07-01" }],
  });
  draw(<TeamTab onOpenAdd={() => {}} onOpenEdit={() => {}} />);
  const warning = page.getByText("The order link of Ravi still works");
  await page.getByRole("button", { name: "View profile" }).click();
  await expect.element(warning).not.toBeInTheDocument();
  await page.getByRole("button", { name: "Deactivate" }).click();
  await expect.element(warning).toBeVisible();
});
