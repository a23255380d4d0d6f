import { expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { addMonths, monthISO } from "@/base/dates";
import { EMPTY_STATE } from "@/store/records/document";
import { platform, useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { StaffForm } from "./StaffForm";

const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

it("asks before the member is saved without the login that was typed", async () => {
  const ravi = { id: "ravi", name: "Ravi", salary: 9000, status: "active" as const };
  useBiz.setState({ ...EMPTY_STATE, cloudOff: true, session: { kind: "owner" }, staff: [ravi] });
  draw(<StaffForm subject={ravi} onClose={() => {}} />);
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

it("asks for a raise from which month it holds", async () => {
  const ravi = { id: "ravi", name: "Ravi", salary: 9000, status: "active" as const };
  const salaries = [{ id: "sal", staffId: "ravi", month: addMonths(monthISO(), -1), payments: [] }];
  useBiz.setState({ ...EMPTY_STATE, cloudOff: true, session: { kind: "owner" }, staff: [ravi], salaries });
  draw(<StaffForm subject={ravi} onClose={() => {}} />);
  const from = page.getByRole("combobox", { name: "From" });
  expect(from.elements()).toEqual([]);
  await page.getByRole("textbox", { name: "Monthly salary" }).fill("9500");
  await expect.element(from).toHaveValue(monthISO());
  await expect.element(from).not.toHaveAccessibleDescription();
  await from.selectOptions(addMonths(monthISO(), -1));
  await expect.element(from).toHaveAccessibleDescription("Days that are paid already stay as they were paid.");
  await press("Save changes");
  const formerPay = [{ until: addMonths(monthISO(), -2), salary: 9000 }];
  await expect.poll(() => useBiz.getState().staff).toMatchObject([{ salary: 9500, formerPay }]);
});

it("loses neither what is typed to a stray Escape nor a large photo to a quick save", async () => {
  useBiz.setState({ ...EMPTY_STATE, cloudOff: true, session: { kind: "owner" } });
  const onClose = vi.fn();
  draw(<StaffForm subject={{ kind: "helper" }} onClose={onClose} />);
  await page.getByRole("textbox", { name: "Full name" }).fill("Ravi");
  await userEvent.keyboard("{Escape}");
  await press("Keep typing");
  expect(onClose).not.toHaveBeenCalled();

  let arrive = (_photo: string) => {};
  vi.spyOn(platform.images, "compressPhoto").mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)));
  await page.getByRole("textbox", { name: "Monthly salary" }).fill("9000");
  await userEvent.upload(document.querySelector("input[type=file]")!, new File(["large"], "ravi.jpg"));
  await expect.element(page.getByRole("button", { name: "Add member" })).toBeDisabled();
  arrive("data:image/jpeg;base64,small");
  await press("Add member");
  await expect.poll(() => onClose.mock.calls.length).toBe(1);
  expect(useBiz.getState().staff).toMatchObject([{ name: "Ravi", photo: "data:image/jpeg;base64,small" }]);
});
