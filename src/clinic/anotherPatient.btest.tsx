import type { ComponentType } from "react";
import { createMemoryRouter, MemoryRouter, RouterProvider } from "react-router";
import { beforeEach, expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw, erase } from "@/test/draw";
import { DispensaryPage } from "./dispensary/DispensaryPage";
import { MedicalReportsPage } from "./documents/MedicalReportsPage";
import { PatientsPage } from "./patients/PatientsPage";
import { PrescriptionsPage } from "./prescriptions/PrescriptionsPage";
import { OpdQueuePage } from "./queue/OpdQueuePage";
import { RecallsPage } from "./recalls/RecallsPage";
import { SpecialtyPage } from "./specialty/SpecialtyPage";

const press = (name: string | RegExp) => page.getByRole("button", { name }).first().click();
const nothing = () => Promise.resolve();

async function choose(patient: string) {
  await page.getByRole("combobox", { name: /Patient/ }).fill(patient);
  await page.getByRole("option", { name: patient }).click();
}

/** Everything that the screen shows: its words, what stands in its fields, and what is pressed or ticked. */
const shown = () => [
  document.body.innerText,
  ...[...document.querySelectorAll("input, select, textarea, button")].map(
    (control) =>
      `${(control as HTMLInputElement).value} ${(control as HTMLInputElement).checked} ${control.ariaPressed} ${control.ariaChecked}`,
  ),
];

/** Types into every field but that of the patient, and chooses the last entry of every list. */
async function fillIn() {
  const fields = "input:not([role=combobox], [type=checkbox], [placeholder^=Search]), textarea, select";
  for (const field of document.querySelectorAll<HTMLInputElement | HTMLSelectElement>(fields)) {
    const control = page.elementLocator(field);
    if (field instanceof HTMLSelectElement)
      await userEvent.selectOptions(control, field.options[field.options.length - 1]);
    else await control.fill(field.type === "date" ? "2026-01-31" : "9");
  }
}

beforeEach(() =>
  useBiz.setState({
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, workshop: "clinic" },
    session: { kind: "owner" },
    clinicPatients: [
      { id: "PT-26-1000", name: "Asha", phone: "9811111111", allergies: "Penicillin" },
      { id: "PT-26-1001", name: "Noor" },
    ],
    clinicInventory: [{ id: "INV-26-1000", name: "Zinc 20", qty: 50, unit: "tablets" }],
  }),
);

const desk = (name: string) => () => page.getByRole("tab", { name }).click();

it.each<[name: string, Page: ComponentType, open: () => Promise<unknown>, more: () => Promise<unknown>]>([
  [
    "the pad",
    PrescriptionsPage,
    nothing,
    async () => {
      await press("Add Medicine to Rx");
      await press("Lipid Profile");
      await press("+ Fever & chills");
    },
  ],
  ["the dental desk", SpecialtyPage, desk("Dental"), () => press(/^#46/)],
  ["the eye desk", SpecialtyPage, desk("Eye"), nothing],
  ["the skin desk", SpecialtyPage, desk("Skin"), nothing],
  ["the physiotherapist's desk", SpecialtyPage, desk("Physio"), nothing],
  ["the antenatal desk", SpecialtyPage, desk("Gynae"), nothing],
  ["a document", MedicalReportsPage, () => press("Create Document"), nothing],
  [
    "a token",
    OpdQueuePage,
    () => press("Issue New Token"),
    // These belong to the desk, and stay.
    async () => {
      await page.getByLabelText("Department").fill("General Medicine");
      await page.getByLabelText("Consultation Fee (₹)").fill("500");
    },
  ],
  ["a recall", RecallsPage, () => press("Schedule Recall"), nothing],
  ["the dispensary's counter", DispensaryPage, () => press("Dispense"), nothing],
])("another patient finds nothing of the first on %s", async (_, Page, open, more) => {
  const start = async () => {
    draw(
      <MemoryRouter>
        <Page />
      </MemoryRouter>,
    );
    await open();
  };
  await start();
  await choose("Noor");
  const empty = shown();
  erase();

  await start();
  await choose("Asha");
  await fillIn();
  await more();
  const typed = shown();
  await choose("Noor");
  const question = page.getByRole("alertdialog", { name: /^Discard/ });
  await question.getByRole("button", { name: "Keep typing" }).click();
  expect(shown()).toEqual(typed);
  await choose("Noor");
  await question.getByRole("button", { name: "Discard" }).click();
  expect(shown()).toEqual(empty);
});

it.each<[name: string, Page: ComponentType, opener: string, label: string]>([
  ["a token", OpdQueuePage, "Issue New Token", "Blood Pressure"],
  ["a recall", RecallsPage, "Schedule Recall", "WhatsApp Phone"],
  ["a document", MedicalReportsPage, "Create Document", "Clinical Findings"],
  ["a patient's record", PatientsPage, "Register Patient", "Allergies"],
])(
  "asks whether %s that was put aside half typed may go, before the next patient gets it",
  async (_, Page, opener, label) => {
    draw(
      <MemoryRouter>
        <Page />
      </MemoryRouter>,
    );
    const field = page.getByLabelText(label);
    await press(opener);
    await field.fill("98");
    for (const [answer, left] of [
      ["Keep typing", "98"],
      ["Discard", ""],
    ]) {
      await press("Cancel");
      await press(opener);
      await press(answer);
      await expect.element(field).toHaveValue(left);
    }
    await press("Cancel");
    await press(opener);
    await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  },
);

it("the pad has its patient again after a look at another page", async () => {
  const pages = [
    { path: "/prescriptions", element: <PrescriptionsPage /> },
    { path: "/opd", element: "Queue" },
  ];
  const router = createMemoryRouter(pages, { initialEntries: ["/prescriptions?patientId=PT-26-1000"] });
  draw(<RouterProvider router={router} />);
  const patient = page.getByRole("combobox", { name: /Patient/ });
  await expect.element(patient).toHaveValue("Asha (PT-26-1000)");
  await choose("Noor");
  await router.navigate("/opd");
  await router.navigate(-1);
  await expect.element(patient).toHaveValue("Noor (PT-26-1001)");
});

it("what was written behind the link of a deleted patient is for whoever is chosen then", async () => {
  draw(
    <MemoryRouter initialEntries={["/prescriptions?patientId=PT-26-9999"]}>
      <PrescriptionsPage />
    </MemoryRouter>,
  );
  await page.getByLabelText("Provisional Diagnosis").fill("Fever");
  await choose("Asha");
  await expect.element(page.getByText("Allergy: Penicillin").first()).toBeVisible();
  await expect.element(page.getByLabelText("Provisional Diagnosis")).toHaveValue("Fever");
});
