import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { AdvancesTab } from "./AdvancesTab";

it.each([
  ["Meena", "Meena"],
  [undefined, "Ravi"],
  ["Gone", ""],
])("with the list on %s, gives the advance to whom the dialog shows, or asks", async (listed, shown) => {
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    staff: ["Gone", "Ravi", "Meena"].map((id) => ({ id, name: id, status: id === "Gone" ? "inactive" : "active" })),
  });
  draw(<AdvancesTab initialStaffId={listed} />);
  await page.getByRole("button", { name: "Give advance" }).click();
  const dialog = page.getByRole("dialog");
  await expect.element(dialog.getByRole("combobox")).toHaveValue(shown);
  await dialog.getByRole("button", { name: "₹1,000" }).click();
  const give = dialog.getByRole("button", { name: "Give advance" });
  if (!shown) {
    await expect.element(give).toBeDisabled();
    return;
  }
  await give.click();
  expect(useBiz.getState().advances).toMatchObject([{ staffId: shown, amount: 1000, adjusted: false }]);
});

it("gives no advance to the next one on the list when another device takes the chosen member off it", async () => {
  const [ravi, meena] = ["Ravi", "Meena"].map((id) => ({ id, name: id, status: "active" as const }));
  useBiz.setState({ ...EMPTY_STATE, cloudOff: true, session: { kind: "owner" }, staff: [ravi, meena] });
  draw(<AdvancesTab initialStaffId="Meena" />);
  await page.getByRole("button", { name: "Give advance" }).click();
  const dialog = page.getByRole("dialog");
  const give = dialog.getByRole("button", { name: "Give advance" });
  await dialog.getByRole("button", { name: "₹1,000" }).click();
  await expect.element(give).toBeEnabled();

  useBiz.setState({ staff: [ravi, { ...meena, status: "inactive" }] });
  await expect.element(dialog.getByRole("combobox")).toHaveDisplayValue("Choose a staff member.");
  await expect.element(give).toBeDisabled();
  await dialog.getByRole("combobox").selectOptions("Ravi");
  await expect.element(give).toBeEnabled();
});

it("settles an advance by a double click too, where the button then opens it again", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    advances: [{ id: "adv1", staffId: "Ravi", date: "2026-07-01", amount: 1500, note: "", adjusted: false }],
  });
  draw(<AdvancesTab />);
  await page.getByRole("tab", { name: "All" }).click();
  await page.getByRole("button", { name: "Settle" }).dblClick();
  await expect.element(page.getByRole("button", { name: "Mark as pending again" })).toBeVisible();
  expect(useBiz.getState().advances).toMatchObject([{ adjusted: true }]);
});
