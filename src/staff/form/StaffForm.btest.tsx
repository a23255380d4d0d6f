import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { StaffForm } from "./StaffForm";

it("asks before the member is saved without the login that was typed", async () => {
  const ravi = { id: "ravi", name: "Ravi", salary: 9000, status: "active" as const };
  useBiz.setState({ ...EMPTY_STATE, cloudOff: true, session: { kind: "owner" }, staff: [ravi] });
  draw(<StaffForm subject={ravi} onClose={() => {}} />);
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  const nameInStore = () => useBiz.getState().staff[0].name;

  await page.getByRole("textbox", { name: "Full name" }).fill("Ravi Kale");
  await page.getByRole("textbox", { name: "Login email" }).fill("ravi@sri.in");
  await press("Save changes");
  await press("Keep typing");
  expect(nameInStore()).toBe("Ravi");
  await press("Save changes");
  await press("Discard");
  await expect.poll(nameInStore).toBe("Ravi Kale");
});
