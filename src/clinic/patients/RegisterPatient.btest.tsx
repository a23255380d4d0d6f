import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { RegisterPatient } from "./RegisterPatient";

it("adds what is typed of a registered patient to the record, and leaves nothing of it in the form", async () => {
  const asha = { id: "PT-26-1000", name: "Asha Pawar", phone: "9811111111", age: 34, allergies: "Penicillin" };
  useBiz.setState({ ...EMPTY_STATE, clinicPatients: [asha] });
  draw(<RegisterPatient open onClose={() => undefined} />);
  await page.getByLabelText("Full Patient Name").fill("asha pawar");
  await page.getByLabelText("Phone Number").fill("98111 11111");
  await page.getByLabelText("Age").fill("43");
  await page.getByLabelText("Known Drug / Food Allergies").fill("Latex");
  await page.getByRole("button", { name: "Asha Pawar (PT-26-1000)" }).click();
  const record = page.getByRole("dialog", { name: "Edit Asha Pawar" });
  await record.getByLabelText("Full Patient Name").fill("Asha Rane");
  await record.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByLabelText("Known Drug / Food Allergies")).toHaveValue("");
  expect(useBiz.getState().clinicPatients).toEqual([
    { ...asha, name: "Asha Rane", age: 43, allergies: "Penicillin, Latex" },
  ]);
});

it("takes a namesake with another phone or none for somebody new only when it is told so", async () => {
  const asha = { id: "PT-26-1000", name: "Asha Pawar", phone: "9811111111", age: 34, allergies: "Penicillin" };
  useBiz.setState({ ...EMPTY_STATE, clinicPatients: [asha] });
  draw(<RegisterPatient open onClose={() => undefined} />);
  const name = page.getByLabelText("Full Patient Name");
  const save = page.getByRole("button", { name: "Save Patient EHR" });
  await name.fill("asha pawar");
  await userEvent.keyboard("{Enter}");
  const known = page.getByRole("button", { name: "Asha Pawar (PT-26-1000) · 9811111111 · 34y · Allergy: Penicillin" });
  await expect.element(known).toBeVisible();
  expect(useBiz.getState().clinicPatients).toEqual([asha]);

  await page.getByLabelText("Phone Number").fill("9822222222");
  await known.click();
  await page.getByRole("dialog", { name: "Edit Asha Pawar" }).getByRole("button", { name: "Save" }).click();
  await expect.element(name).toHaveValue("");
  expect(useBiz.getState().clinicPatients).toEqual([{ ...asha, phone: "9822222222" }]);

  await name.fill("Asha Pawar");
  await page.getByRole("button", { name: "Somebody new" }).click();
  await save.click();
  await expect.element(name).toHaveValue("");
  expect(useBiz.getState().clinicPatients).toMatchObject([{ name: "Asha Pawar", phone: "" }, { id: asha.id }]);
});

it("forgets with a discarded patient that this was somebody new of a known name", async () => {
  useBiz.setState({ ...EMPTY_STATE, clinicPatients: [{ id: "PT-26-1000", name: "Asha", allergies: "Penicillin" }] });
  const show = (open: boolean) => draw(<RegisterPatient open={open} onClose={() => undefined} />);
  const name = page.getByLabelText("Full Patient Name");
  const newcomer = page.getByRole("button", { name: "Somebody new" });
  show(true);
  await name.fill("Asha");
  await newcomer.click();
  show(false);
  show(true);
  await page.getByRole("button", { name: "Discard" }).click();
  await name.fill("Asha");
  await expect.element(newcomer).toBeVisible();
});
