import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { DispensaryPage } from "./DispensaryPage";

it("shows what a medicine cost to the owner, and its price alone to staff", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, workshop: "clinic" },
    clinicInventory: [{ id: "INV-26-1000", name: "Feveril 650", qty: 100, purchaseCost: 1.4, dispensePrice: 2.2 }],
    session: { kind: "owner" },
  });
  draw(<DispensaryPage />);
  const batch = page.getByRole("listitem");
  await expect.element(batch).toHaveTextContent("₹2.20Cost: ₹1.40");
  await expect.element(page.getByText("₹140")).toBeVisible();

  useBiz.setState({ session: { kind: "staff", staffId: "lata", name: "Lata", perms: ["sales"] } });
  await expect.element(batch).toHaveTextContent("₹2.20Cost: —");
  expect(page.getByText("₹140").elements()).toEqual([]);
});

it("asks anew for whom a medicine is, also after the last one was discarded", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, workshop: "clinic" },
    clinicInventory: [{ id: "INV-26-1000", name: "Feveril 650", qty: 100 }],
    clinicPatients: [{ id: "PT-26-1000", name: "Asha" }],
  });
  draw(<DispensaryPage />);
  const patient = page.getByRole("combobox", { name: /Patient/ });
  const open = () => page.getByRole("button", { name: "Dispense", exact: true }).click();
  await open();
  await patient.fill("Asha");
  await page.getByRole("option", { name: "Asha" }).click();
  await page.getByLabelText(/^Quantity/).fill("2");
  await page.getByRole("button", { name: "Cancel" }).click();
  await page.getByRole("button", { name: "Discard" }).click();
  await open();
  await expect.element(patient).toHaveValue("");
});

it("says which strength it hands out, and what its patient must not have", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, workshop: "clinic" },
    clinicInventory: [{ id: "INV-26-1000", name: "Eltroxin", genericName: "Levothyroxine 50 mcg", qty: 100 }],
    clinicPatients: [{ id: "PT-26-1000", name: "Asha", allergies: "Lactose" }],
  });
  draw(<DispensaryPage />);
  await page.getByRole("button", { name: "Dispense", exact: true }).click();
  await page.getByRole("combobox", { name: /Patient/ }).fill("Asha");
  await userEvent.keyboard("{Enter}");
  const dialog = page.getByRole("dialog");
  await expect.element(dialog).toHaveTextContent("Drug:EltroxinSalt:Levothyroxine 50 mcg");
  await expect.element(dialog).toHaveTextContent("Allergy: Lactose");
});

it("a press into the proposed quantity hands out what is typed then, and not ten more", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, workshop: "clinic" },
    clinicInventory: [{ id: "INV-26-1000", name: "Ascoril", qty: 40, unit: "bottles" }],
  });
  draw(<DispensaryPage />);
  await page.getByRole("button", { name: "Dispense", exact: true }).click();
  await page.getByPlaceholder("e.g. Ramesh Verma").fill("Asha");
  await page.getByLabelText(/^Quantity/).click();
  await userEvent.keyboard("2{Enter}");
  await expect.poll(() => useBiz.getState().clinicInventory[0].qty).toBe(38);
});
