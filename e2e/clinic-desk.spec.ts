import { busyClinic } from "../src/test/busyClinic";
import { expect, test, visit } from "./pages/general";
import { inspector } from "./pages/inspector";
import { openFilledShop, openShop } from "./pages/shop";
import { eachTab } from "./pages/tour";

test.use({ reducedMotion: "reduce", trace: "off" });

test("a morning at the desk: two walk-ins, a patient who returns, a case sheet and a reminder", async ({ page }) => {
  const store = await openShop(page);
  const dialog = page.getByRole("dialog");
  const press = (name: string) => page.getByRole("button", { name, exact: true }).first().click();
  const field = (label: string) => dialog.getByLabel(label, { exact: true });
  const records = () =>
    store.evaluate((biz) => {
      const { clinicPatients: patients, clinicQueue: queue, clinicTasks: tasks } = biz.getState();
      return { patients, queue, tasks };
    });

  await visit(page, { path: "/opd" });
  await expect(page.getByRole("heading", { name: "Navrangi Traders is Not a Clinic" })).toBeVisible();
  await press("Open Dedicated Demo Clinic");
  await expect(page.getByRole("heading", { name: "Neem Tree Family Clinic (Demo)" })).toBeVisible();
  await visit(page, { path: "/opd" });
  await expect(page.getByRole("heading", { name: "OPD Queue & Token Counter" })).toBeVisible();
  // The samples are dated in UTC, so that at night they are yesterday's.
  await expect.poll(async () => (await records()).queue.length).toBe(3);
  await store.evaluate((biz) => biz.setState({ clinicQueue: [] }));

  await test.step("the second walk-in gets nothing of the first", async () => {
    await press("Issue New Token");
    await field("Full Name *").fill("Baby Ira");
    await field("Phone Number").fill("98111 22333");
    await field("Age").fill("-1");
    await dialog.getByRole("combobox", { name: "Gender" }).selectOption("female");
    await field("Blood Group").fill("o+");
    await field("Temperature (°F)").fill("102.4");
    await field("Consultation Fee (₹)").fill("");
    await press("Generate Token #1");
    await expect(field("Age")).toHaveAttribute("aria-invalid", "true");
    await field("Age").fill("0");
    await page.getByRole("button", { name: "Generate Token #1" }).dblclick();
    await expect(dialog).toBeHidden();

    await press("Issue New Token");
    await expect(field("Age")).toHaveValue("");
    await field("Full Name *").fill("Ravi Das");
    await press("Generate Token #2");
    await expect(dialog).toBeHidden();
    const { patients, queue } = await records();
    expect(patients.slice(0, 2)).toMatchObject([
      { name: "Ravi Das", phone: "" },
      { name: "Baby Ira", age: 0, gender: "female", bloodGroup: "o+" },
    ]);
    const { age, gender, bloodGroup } = patients[0];
    expect([age, gender, bloodGroup, queue[1].vitals?.temp]).toEqual(Array(4).fill(undefined));
    expect(queue).toMatchObject([
      { patientId: patients[1].id, fee: 500, vitals: { temp: 102.4 } },
      { patientId: patients[0].id },
    ]);
  });

  await test.step("a registered patient is found by the keyboard, and a search for nobody issues nothing", async () => {
    await press("Issue New Token");
    const picker = dialog.getByRole("combobox", { name: "Select Registered Patient" });
    for (const text of ["mohan", "nobody", "kamla"]) {
      await picker.fill(text);
      await picker.press("Enter");
    }
    await expect(picker).toHaveValue("Kamla Negi (PT-26-103) · 5550100103 · Age: 71");
    await press("Generate Token #3");
    await expect(dialog).toBeHidden();
    const { patients, queue } = await records();
    expect([patients.length, queue.length, queue[2].patientId]).toEqual([6, 3, "PT-26-103"]);
  });

  await test.step("the queue moves, and the home follows", async () => {
    const baby = page.getByRole("article").filter({ hasText: "Baby Ira" });
    await expect(baby).toContainText(/\(0y · female\)\s*Waiting\s*Vitals Alert/);
    await baby.getByRole("button", { name: "Fee: ₹500 (Paid ✓)" }).click();
    await baby.getByRole("button", { name: "Call In" }).dblclick();
    await visit(page, { path: "/" });
    await expect(baby).toContainText("In Chamber");
    await expect(baby).toContainText("Fee: ₹500 (Pending)");
    await expect(page.getByText("Next: Token #2 (Ravi Das)")).toBeVisible();
    await expect(page.getByText("₹1,500")).toBeVisible();
    await expect(page.getByText("3 registered patient visits · ₹500 pending")).toBeVisible();
    await expect(page.getByRole("link", { name: "WhatsApp" })).toHaveAttribute(
      "href",
      /^https:\/\/wa\.me\/915550100101\?/,
    );
    await press("Reload Sample Records");
    await press("Cancel");
    expect((await records()).patients).toHaveLength(6);
  });

  await test.step("the register starts afresh, and the case sheet closes by its button alone", async () => {
    await visit(page, { path: "/patients" });
    const group = dialog.getByRole("combobox", { name: "Blood Group" });
    await press("Register Patient");
    await field("Full Patient Name *").fill("Noor Gill");
    await group.selectOption("AB-");
    await press("Save Patient EHR");
    await expect(page.getByRole("listitem").filter({ hasText: "Noor Gill" })).toContainText("AB-");
    await press("Register Patient");
    await expect(group).toHaveValue("");
    await press("Cancel");

    await page.getByPlaceholder("Search name, phone, UHID...").fill("mohan");
    await press("Case Sheet");
    await page.keyboard.press("Escape");
    await page.mouse.click(5, 5);
    await expect(dialog).toContainText("Clinical Safety Alert: Penicillin");
    await expect(dialog.getByRole("list", { name: "Past Prescriptions" })).toContainText(
      "Telmisartan 40mg, Metformin 500mg",
    );
    await press("Close");
  });

  await test.step("a reminder goes to the Indian number, and counts as sent only when WhatsApp opened", async () => {
    await visit(page, { path: "/recalls" });
    await press("Schedule Recall");
    await dialog.getByRole("combobox", { name: /Registered Patient/ }).fill("ira");
    await dialog.getByRole("option", { name: /^Baby Ira .* 98111 22333$/ }).click();
    await field("Due Date *").fill("2027-01-05");
    await field("Recall Reason / Clinical Purpose *").fill("DPT dose");
    await page.keyboard.press("Enter");
    await expect(dialog).toBeHidden();

    const links = await store.evaluateHandle((biz) => {
      const opened: string[] = [];
      biz.platform.page.openUrl = async (url) => opened.push(decodeURIComponent(url)) > 1;
      return opened;
    });
    const status = page.getByRole("combobox", { name: "Workflow Status" }).first();
    await press("WhatsApp");
    await expect(page.getByText("WhatsApp could not be opened.")).toBeVisible();
    await expect(status).toHaveValue("Pending");
    await press("WhatsApp");
    await expect(status).toHaveValue("Reminder Sent");
    expect((await links.jsonValue())[1]).toBe(
      'https://wa.me/919811122333?text=Namaste Baby Ira, this is a gentle medical reminder from Neem Tree Family Clinic (Demo) (Dr. Anaya Kulkarni) regarding your scheduled follow-up: "DPT dose" due on 2027-01-05. Please contact us if you need to reschedule. Thank you.',
    );
  });
});

test("every page and tab of a filled clinic is sound, on a phone and on a wide screen", async ({ page }) => {
  test.slow();
  const inspect = inspector(page);
  await openFilledShop(page, busyClinic({ patients: 8 }));
  const faults: string[] = [];
  const look = async (where: string) => {
    for (const width of [360, 1366]) {
      await page.setViewportSize({ width, height: 768 });
      faults.push(...(await inspect("main")).map((fault) => `${where} at ${width} ${fault}`));
    }
  };
  for (const path of [
    "/",
    "/clinic",
    "/opd",
    "/patients",
    "/recalls",
    "/prescriptions",
    "/medical-reports",
    "/specialty",
    "/dispensary",
    "/equipment",
  ]) {
    await visit(page, { path });
    await look(path);
    for await (const tab of eachTab(page)) await look(`${path} (${tab})`);
  }
  expect(faults).toEqual([]);
});
