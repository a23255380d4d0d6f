import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { aParty } from "@/test/builders";
import { draw } from "@/test/draw";
import { collections } from "./todaysQueue";
import { WalkInTokenDesk } from "./WalkInTokenDesk";

it("finds the party and the high pressure that are typed in Hindi digits", async () => {
  useBiz.setState({ contacts: [aParty({ name: "Ravi", phone: "9811111111" })] });
  draw(<WalkInTokenDesk variant="opd" open onClose={() => undefined} />);
  await page.getByPlaceholder("e.g. Ramesh Verma").fill("Ravi's son");
  await page.getByPlaceholder("e.g. 98XXXXXX10").fill("९८११११११११");
  await page.getByLabelText("Blood Pressure").fill("१६०/१००");
  await page.getByRole("button", { name: /1$/ }).click();
  const { contacts, clinicQueue } = useBiz.getState();
  expect(contacts).toHaveLength(1);
  expect(clinicQueue).toMatchObject([{ patientPhone: "9811111111", vitals: { bp: "160/100" } }]);
});

it("keeps the desk's own department and fee for the next patient", async () => {
  useBiz.setState({ clinicPatients: [{ id: "PT-26-1000", name: "Asha" }], clinicQueue: [] });
  draw(<WalkInTokenDesk variant="opd" open onClose={() => undefined} />);
  const name = page.getByPlaceholder("e.g. Ramesh Verma");
  await name.fill("Ravi");
  await page.getByLabelText("Department").fill("Dental");
  await page.getByLabelText("Consultation Fee (₹)").fill("300");
  await page.getByRole("checkbox").click();
  await page.getByRole("button", { name: /#1$/ }).click();
  await expect.element(name).toHaveValue("");
  await page.getByRole("combobox", { name: /Patient/ }).fill("Asha");
  await page.getByRole("option", { name: "Asha" }).click();
  await page.getByRole("button", { name: /#2$/ }).click();
  const habits = { department: "Dental", fee: 300, feePaid: false };
  expect(useBiz.getState().clinicQueue).toMatchObject([
    { patientName: "Ravi", ...habits },
    { patientName: "Asha", ...habits },
  ]);
});

it("takes nothing for a free visit, and the usual fee from the next patient", async () => {
  useBiz.setState({ clinicPatients: [], clinicQueue: [] });
  draw(<WalkInTokenDesk variant="opd" open onClose={() => undefined} />);
  const name = page.getByPlaceholder("e.g. Ramesh Verma");
  await name.fill("Ravi");
  await page.getByLabelText("Consultation Fee (₹)").fill("0");
  await page.getByRole("button", { name: /#1$/ }).click();
  await expect.element(name).toHaveValue("");
  await name.fill("Asha");
  await page.getByRole("button", { name: /#2$/ }).click();
  const { clinicQueue } = useBiz.getState();
  expect(clinicQueue.map(({ fee }) => fee)).toEqual([0, 500]);
  expect(collections(clinicQueue, 500)).toBe(500);
});

const ASHA = { id: "PT-26-1000", name: "Asha Pawar", phone: "98111 11111", allergies: "Penicillin" };

async function typeAsha(clinicPatients: Patient[]) {
  useBiz.setState({ clinicPatients, clinicQueue: [] });
  draw(<WalkInTokenDesk variant="centre" department="Dental" open onClose={() => undefined} />);
  await page.getByPlaceholder("e.g. Ramesh Verma").fill("asha pawar ");
  await page.getByPlaceholder("e.g. 98XXXXXX10").fill("+919811111111");
}

it("takes a known patient by name and phone, with the allergy", async () => {
  const patients = [{ ...ASHA, id: "PT-26-1001", name: "Baby Pawar" }, ASHA];
  await typeAsha(patients);
  await expect.element(page.getByText("Already registered")).toHaveTextContent("Allergy: Penicillin");
  await page.getByRole("button", { name: /#1$/ }).click();
  const { clinicPatients, clinicQueue } = useBiz.getState();
  expect(clinicPatients).toEqual(patients);
  expect(clinicQueue).toMatchObject([{ patientId: "PT-26-1000", patientName: "Asha Pawar" }]);
});

it("issues nothing until somebody says which of two by one name and phone it is", async () => {
  const patients = [{ ...ASHA, id: "PT-26-1002", allergies: "" }, ASHA];
  await typeAsha(patients);
  await userEvent.keyboard("{Enter}");
  expect(useBiz.getState().clinicQueue).toEqual([]);
  await page.getByRole("button", { name: "Allergy: Penicillin" }).click();
  await page.getByRole("button", { name: /#1$/ }).click();
  const { clinicPatients, clinicQueue } = useBiz.getState();
  expect(clinicPatients).toEqual(patients);
  expect(clinicQueue).toMatchObject([{ patientId: "PT-26-1000" }]);
});

it("takes a namesake for new only when somebody says so, and asks again about another name", async () => {
  useBiz.setState({ clinicPatients: [ASHA, { id: "PT-26-1001", name: "Ravi" }], clinicQueue: [] });
  draw(<WalkInTokenDesk variant="opd" open onClose={() => undefined} />);
  const name = page.getByPlaceholder("e.g. Ramesh Verma");
  const isNew = page.getByRole("button", { name: "Somebody new" });
  await name.fill("Ravi");
  await isNew.click();
  await name.fill("Asha Pawar");
  await userEvent.keyboard("{Enter}");
  expect(useBiz.getState().clinicQueue).toEqual([]);
  await isNew.click();
  await page.getByRole("button", { name: /#1$/ }).click();
  const { clinicPatients, clinicQueue } = useBiz.getState();
  expect(clinicPatients).toHaveLength(3);
  expect(clinicQueue).toMatchObject([{ patientId: clinicPatients[0].id, patientName: "Asha Pawar" }]);
});

it.each([
  ["gets the phone that was missing", "", "9811111111"],
  ["keeps the own phone beside that of the token", "9822222222", "9822222222"],
])("offers a patient of the typed name, who keeps the allergy and %s", async (_, phone, kept) => {
  const asha = { id: "PT-26-1000", name: "Asha Pawar", phone, allergies: "Penicillin" };
  useBiz.setState({ clinicPatients: [asha], clinicQueue: [] });
  draw(<WalkInTokenDesk variant="opd" open onClose={() => undefined} />);
  await page.getByPlaceholder("e.g. Ramesh Verma").fill("asha pawar");
  await page.getByPlaceholder("e.g. 98XXXXXX10").fill("9811111111");
  await page.getByLabelText("Blood Pressure").fill("160/100");
  await page.getByRole("button", { name: "Allergy: Penicillin" }).click();
  await page.getByRole("button", { name: /#1$/ }).click();
  const { clinicPatients, clinicQueue } = useBiz.getState();
  expect(clinicPatients).toEqual([{ ...asha, phone: kept }]);
  expect(clinicQueue).toMatchObject([{ patientId: asha.id, patientPhone: "9811111111", vitals: { bp: "160/100" } }]);
});
