import type { Page } from "@playwright/test";
import { addDays, fmtDate } from "../src/base/dates";
import { busyClinic } from "../src/test/busyClinic";
import { expectAccessible } from "./pages/accessible";
import { entryOf } from "./pages/activity";
import { expect, test, visit } from "./pages/general";
import { printedSheets } from "./pages/pdf";
import { openFilledShop } from "./pages/shop";

const RAVI = { id: "PT-26-1000", name: "Ravi Sharma", age: 61, gender: "male" };
const STOCK = [
  { id: "INV-1", name: "Levocetirizine 5", category: "tablet", qty: 40, unit: "tablets" },
  { id: "INV-2", name: "Paracetamol 500mg", category: "tablet", qty: 100, unit: "tablets" },
  { id: "INV-3", name: "Tulsi Cough Syrup", category: "syrup", qty: 6, unit: "bottles" },
  { id: "INV-4", name: "Zinc 20", category: "tablet", qty: 3, unit: "tablets" },
];

/** A practice with one patient, whose doctor gave neither degrees nor a registration number. */
function openClinic(page: Page) {
  const books = busyClinic({ patients: 0 });
  const clinicConfig = { ...books.clinicConfig!, doctorName: "Dr. Noor Das", degrees: "", regNumber: "" };
  return openFilledShop(page, { ...books, clinicConfig, clinicPatients: [RAVI], clinicInventory: STOCK });
}

function handsOn(page: Page) {
  const field = (name: string) => page.getByRole("textbox", { name, exact: true });
  const press = (name: string | RegExp) => page.getByRole("button", { name, exact: true }).first().click();
  return {
    field,
    press,
    pick: (name: string, value: string) => page.getByRole("combobox", { name }).selectOption(value),
    async choose(patient: string) {
      await page.getByRole("combobox", { name: /Patient/ }).fill(patient);
      await page.getByRole("option", { name: patient }).click();
    },
    async prescribe(name: string, dose = "1 Tab", duration = "5 days") {
      await field("Dose").fill(dose);
      await field("Duration").fill(duration);
      await page.getByRole("combobox", { name: "Frequency" }).selectOption("1-0-1");
      await page.getByRole("combobox", { name: "Instruction" }).selectOption({ index: 1 });
      await field("Medicine Brand / Salt").fill(name);
      await page.keyboard.press("Enter");
    },
  };
}

test("a visit from token to recall, of which the next patient gets nothing", async ({ page }) => {
  const store = await openClinic(page);
  const { field, press, pick, choose, prescribe } = handsOn(page);
  const dialog = page.getByRole("dialog");

  await visit(page, { path: "/opd" });
  await press("Issue New Token");
  await field("Full Name *").fill("Asha Pawar");
  await field("Phone Number").fill("5550000042");
  await press("Generate Token #1");
  await page.getByRole("link", { name: "Write Rx" }).click();

  await field("Provisional Diagnosis *").fill("Viral fever");
  await prescribe("Cetirizine");
  await prescribe("Zinc 20");
  await prescribe("paracetamol 500 MG", "1 Tab", "2 weeks");
  await press("Tulsi Cough Syrup (6)");
  await expect(field("Dose")).toHaveValue("");
  await field("Dose").fill("5 ml");
  await pick("Frequency", "1-0-1");
  await press("Finalize Prescription & Sign");
  await expect(page.getByText("Tulsi Cough Syrup is not on the prescription yet.")).toBeVisible();
  await press("Add Medicine to Rx");
  await press("Lipid Profile");
  await field("Clinical Advice & Lifestyle Diet").fill("No salt");
  await field("Next Follow-up Review").fill("After 15 days");
  await page.getByRole("switch", { name: "Auto-dispense" }).click();
  await expect(page.locator("#rxLivePreview")).toContainText("5 ml · 1-0-1");
  await expectAccessible(page);
  await page.getByRole("button", { name: "Finalize Prescription & Sign" }).dblclick();

  await expect(dialog.getByRole("alert")).toHaveText(
    "Cetirizine: not dispensed (the dispensary has nothing in date by this name) Zinc 20: only 3 of 10 tablets dispensed",
  );
  await expect(dialog.getByRole("link", { name: "Share on WhatsApp" })).toHaveAttribute("href", /\/915550000042\?/);
  await expectAccessible(page);
  await page.keyboard.press("Escape");
  const [sheet, ...more] = await printedSheets(page);
  expect(more).toEqual([]);
  expect(sheet).toContain("Patient: Asha Pawar UHID");
  expect(sheet).toContain("Advised Lab Tests: Lipid Profile Clinical Advice: No salt");
  expect(sheet).not.toMatch(/dispensed|MBBS/);
  await press("Close");

  await expect(field("Clinical Advice & Lifestyle Diet")).toHaveValue("No salt");
  await choose("Ravi Sharma");
  await expect(page.locator("#rxLivePreview")).toContainText(/Diagnosis: —.*No medicines added yetFollow-up: —/);

  const books = await store.evaluate((biz) => {
    const { clinicInventory, clinicPrescriptions, clinicTasks } = biz.getState();
    return { left: clinicInventory.map(({ qty }) => qty), clinicPrescriptions, clinicTasks };
  });
  expect(books.left).toEqual([40, 72, 5, 0]);
  expect(books.clinicPrescriptions).toMatchObject([{ patientName: "Asha Pawar", doctorDegree: "", doctorRegNo: "" }]);
  const { date, patientId } = books.clinicPrescriptions[0];
  expect(books.clinicTasks).toMatchObject([{ patientId, dueDate: addDays(date, 7) }]);

  await visit(page, { path: "/recalls" });
  await expect(page.getByRole("list", { name: "Recalls" })).toContainText("Follow-up: Viral fever (After 15 days)");
  await visit(page, { path: "/audit" });
  for (const summary of [
    'Prescribed 4 medicines for "Asha Pawar" (Diagnosis: Viral fever)',
    "Dispensed 3 tablets of Zinc 20 to Asha Pawar. Remaining: 0",
    "Dispensed 28 tablets of Paracetamol 500mg to Asha Pawar. Remaining: 72",
    "Dispensed 1 bottles of Tulsi Cough Syrup to Asha Pawar. Remaining: 5",
    "Created clinical task: Follow-up: Viral fever for Asha Pawar",
  ])
    await expect(entryOf(page, summary)).toBeVisible();
  await visit(page, { path: "/patients" });
  await press("Case Sheet");
  await expect(dialog.getByRole("list", { name: "Past Prescriptions" })).toHaveText(
    `${fmtDate(date)} · Viral feverCetirizine, Zinc 20, paracetamol 500 MG, Tulsi Cough Syrup4 Meds`,
  );
});

test("a long prescription, a certificate and an eye report reach the paper whole, and nothing else does", async ({
  page,
}) => {
  const store = await openClinic(page);
  await store.evaluate((biz) => biz.getState().addPatient({ name: "Baby Iyer", age: 0, gender: "female" }));
  await page.evaluate(() => document.documentElement.classList.add("dark"));
  const { field, press, pick, choose, prescribe } = handsOn(page);
  const letterhead = async (last: string) => {
    await expect(page.getByRole("dialog", { name: "Letterhead" })).toBeVisible();
    const sheets = await printedSheets(page);
    await press("Close");
    expect(sheets[0]).toMatch(/^Shanti Polyclinic /);
    expect(sheets[0]).toMatch(/Dr. Noor Das (Rx )?Reg No: _+ /);
    expect(sheets.at(-1)).toMatch(new RegExp(`${last}$`));
    expect(sheets.join(" ")).not.toMatch(/Print|Letterhead|Create Document|Write New Rx/);
    return sheets;
  };

  await visit(page, { path: "/prescriptions" });
  await choose("Ravi Sharma");
  const places = Array.from({ length: 20 }, (_, at) => at + 1);
  for (const n of places) await prescribe(`Remedy ${n}`, `${n * 5} mg`);
  await press("Finalize Prescription & Sign");
  const sheets = await letterhead("Authorized Signature & Stamp");
  expect(sheets).toHaveLength(2);
  for (const sheet of sheets) expect(sheet).toContain("Patient: Ravi Sharma (61 yrs / male) UHID: PT-26-1000 Date:");
  const rx = sheets.join(" ");
  for (const n of places) expect(rx).toContain(`${n}. Remedy ${n} ${n * 5} mg · 1-0-1 After food`);
  expect(rx.match(/बाद/g)).toHaveLength(20);
  await page.getByRole("tab", { name: "Rx History (1)" }).click();
  await page.getByPlaceholder("Search by patient name").fill("remedy 17");
  await expect(page.getByText("1 prescription archived")).toBeVisible();
  await press("Delete prescription");
  await press("Remove");
  await expect(page.getByText("No prescriptions found")).toBeVisible();

  await visit(page, { path: "/specialty" });
  await page.getByRole("tab", { name: "Dental Clinic" }).click();
  await choose("Ravi Sharma");
  await press("#46 Lower");
  await press("Save Odontogram to Patient EHR");
  await expect(page.getByText("Update or cancel tooth #46 first.")).toBeVisible();
  await press("Update Tooth #46");
  await expect(page.getByText("1 Teeth Tagged")).toBeVisible();
  await expectAccessible(page);
  await page.getByRole("tab", { name: "Eye Clinic" }).click();
  await field("Right Eye (OD): Sph (D)").fill("-2.25");
  await field("Left Eye (OS): Add (D)").fill("+1.50");
  await press("Save Refraction Report to EHR");
  await expect(page.getByText("Ophthalmic refraction report saved successfully!")).toBeVisible();
  // The second half of a double click signs no second report.
  await page.getByRole("button", { name: "Save Refraction Report to EHR" }).dispatchEvent("click", { detail: 2 });
  await choose("Baby Iyer");
  // The tooth was tagged, but not saved.
  await press("Discard");
  await expect(field("Right Eye (OD): Sph (D)")).toHaveValue("");
  await page.getByRole("tab", { name: "Dental Clinic" }).click();
  await expect(page.getByText("Teeth Tagged")).toHaveCount(0);

  await visit(page, { path: "/medical-reports" });
  await press("View & Print");
  const [report] = await letterhead("Authorized Medical Officer");
  expect(report).toContain("Patient: Ravi Sharma (61y / male)");
  expect(report).toContain("Right Eye (OD): Sph -2.25 Left Eye (OS): Add +1.50 Dr. Noor Das");

  const days = field("Days of Medical Rest Prescribed");
  await press("Create Document");
  await choose("Baby Iyer");
  await pick("Document Category", "medical_certificate");
  await days.fill("-3");
  await press("Save & Finalize Document");
  await expect(days).toHaveAttribute("aria-invalid", "true");
  await days.fill("1");
  await expectAccessible(page);
  await press("Save & Finalize Document");
  const [certificate] = await letterhead("Authorized Medical Officer");
  expect(certificate).toContain("Patient: Baby Iyer (0y / female)");
  expect(certificate).toContain("total medical rest for a duration of 1 day from");
  await expect(page.getByRole("list", { name: "Documents" }).getByRole("listitem")).toHaveCount(2);
  await press("Create Document");
  await choose("Ravi Sharma");
  await expect(days).toHaveCount(0);
});

test("a half-written prescription is not left behind without a question", async ({ page }) => {
  await openClinic(page);
  const { field, press, prescribe } = handsOn(page);
  const goBack = () => page.evaluate(() => history.back());
  await page.getByRole("link", { name: "Patients" }).first().click();
  await visit(page, { path: "/prescriptions" });
  await prescribe("Cetirizine");

  await goBack();
  await press("Keep typing");
  await page.getByRole("tab", { name: "Rx History" }).click();
  await page.getByRole("link", { name: "Patients" }).first().click();
  await press("Keep typing");
  await page.getByRole("tab", { name: "Write New Rx" }).click();
  await page.getByRole("button", { name: "Log out" }).click();
  await expect(page.getByRole("alertdialog")).toContainText("What you typed is not saved yet.");
  await press("Cancel");
  await expect(page.getByRole("table", { name: "Medicines" })).toContainText("Cetirizine");

  await field("Provisional Diagnosis *").fill("Cold");
  await goBack();
  await press("Discard");
  await expect(field("Provisional Diagnosis *")).toHaveCount(0);
  await expect(page).toHaveURL(/patients$/);

  for (const [path, opens, label] of [
    ["/medical-reports", "Create Document", "Clinical Narrative & Content Body"],
    ["/patients", "Register Patient", "Full Patient Name *"],
    ["/recalls", "Schedule Recall", "Patient Name *"],
    ["/opd", "Issue New Token", "Full Name *"],
    ["/dispensary", "Add Drug / Batch", "Batch No. *"],
    ["/equipment", "Register Asset", "Equipment / Machine Name *"],
  ]) {
    await visit(page, { path });
    await press(opens);
    await field(label).fill("Half typed");
    await page.keyboard.press("Escape");
    await page.getByRole("link", { name: "Home" }).first().click();
    await press("Discard");
  }
});

test("a half-written prescription is not lost to another business that is opened by mistake", async ({ page }) => {
  const store = await openClinic(page);
  await store.evaluate(async (biz) => {
    const { activeBizId, createBusiness, switchBusiness } = biz.getState();
    await createBusiness({ name: "Titli Sweets" });
    await switchBusiness(activeBizId!);
  });
  const { press, prescribe } = handsOn(page);
  await visit(page, { path: "/prescriptions" });
  await prescribe("Cetirizine");

  await press("Switch business");
  await press(/^Titli Sweets/);
  await press("Keep typing");
  await expect(page.getByRole("table", { name: "Medicines" })).toContainText("Cetirizine");

  await press("Switch business");
  await press(/^Titli Sweets/);
  await press("Discard");
  await expect(page.getByRole("heading", { name: "Your shop is ready" })).toBeVisible();
});
