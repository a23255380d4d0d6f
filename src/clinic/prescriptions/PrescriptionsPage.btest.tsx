import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { patchById } from "@/base/lists";
import { DEFAULT_CLINIC_CONFIG } from "@/store/clinic/config";
import { EMPTY_BUSINESS } from "@/store/records/business";
import type { ClinicDoctor } from "@/store/records/clinicConfig";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { PrescriptionsPage } from "./PrescriptionsPage";

const aDoctor = (name: string): ClinicDoctor => ({
  id: name,
  name,
  degrees: "MBBS",
  regNumber: `MMC-${name.length}`,
  specialization: "",
  consultationFee: 500,
  timings: `${name} is in until 2 PM`,
  roomNumber: "",
  isPrimary: false,
});

const press = (name: string | RegExp) => page.getByRole("button", { name }).click();
const field = (label: string) => page.getByLabelText(label);

it("an allergy that comes up in the consulting room joins the record, and who signs stands on the paper", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, workshop: "clinic" },
    session: { kind: "owner" },
    clinicConfig: { ...DEFAULT_CLINIC_CONFIG, doctors: [aDoctor("Dr. Rao"), aDoctor("Dr. Mehta")] },
    clinicPatients: [{ id: "PT-26-1000", name: "Asha", phone: "9811111111", age: 0 }],
    clinicInventory: ["Pan D", "Pan"].map((name) => ({ id: name, name, qty: 50, unit: "tablets" })),
  });
  draw(
    <MemoryRouter initialEntries={["/prescriptions?patientId=PT-26-1000"]}>
      <PrescriptionsPage />
    </MemoryRouter>,
  );
  await field("Medicine Brand / Salt").fill("pan");
  await press("Pan (50)");
  await field("Dose").fill("1 Tab");
  await page.getByRole("combobox", { name: "Frequency" }).selectOptions("BD");
  await field("Duration").fill("5 days");
  await press("Add Medicine to Rx");
  await expect.element(field("Dose")).toHaveValue("");
  // The next one is taken as long, but not as often by a mere press of Enter.
  await field("Dose").fill("1 Tab once a week");
  await field("Medicine Brand / Salt").fill("Folvite");
  await userEvent.keyboard("{Enter}");

  await press("Edit");
  await field("Known Drug / Food Allergies").fill("Penicillin");
  // Meanwhile, another device has learned something else.
  const learn = (clinicPatients = useBiz.getState().clinicPatients) =>
    useBiz.setState({
      clinicPatients: patchById(clinicPatients, "PT-26-1000", { medicalHistory: "Asthma", allergies: "Latex" }),
    });
  learn();
  await press("Save");
  // Beside the name, where the medicines are written, and above the button that signs.
  await expect.element(page.getByText("Allergy: Penicillin").nth(2)).toBeVisible();
  expect(useBiz.getState().clinicPatients).toMatchObject([
    { age: 0, allergies: "Penicillin, Latex", medicalHistory: "Asthma" },
  ]);

  await press("Finalize Prescription & Sign");
  await expect.element(page.getByText("Choose the doctor who signs.")).toBeVisible();
  const doctors = page.getByRole("group", { name: "Doctor" }).getByRole("combobox");
  await expect.element(doctors).toHaveFocus();
  await doctors.selectOptions("Dr. Mehta");
  await press("Finalize Prescription & Sign as Dr. Mehta");
  const paper = page.getByRole("dialog");
  await expect.element(paper).toHaveTextContent(/Dr\. Mehta · MBBSReg No: MMC-9 .*Dr\. Mehta is in until 2 PM/);
  await expect.element(paper).toHaveTextContent("1. Pan 1 Tab · BD5 days2. Folvite 1 Tab once a week5 daysPlease");
  await press("Close");
  await page.getByRole("tab", { name: "Rx History (1)" }).click();
  await expect.element(page.getByText("Pan (BD), Folvite", { exact: true })).toBeVisible();
});
