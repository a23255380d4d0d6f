import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aParty } from "@/test/builders";
import { draw } from "@/test/draw";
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
