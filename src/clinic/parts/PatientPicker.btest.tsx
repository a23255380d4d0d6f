import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { PatientPicker } from "./PatientPicker";
import { usePatientDesk } from "./usePatientDesk";

it("takes by Enter the patient of that very name, and keeps the chosen one when nothing is typed", async () => {
  const patients = ["Sita Rao", "Sita", "Asha"].map((name) => ({ id: name, name }));
  useBiz.setState({ clinicPatients: patients });
  let chosen: Patient | undefined;
  function Desk() {
    const desk = usePatientDesk({}, { question: "" });
    chosen = desk.patient;
    return <PatientPicker label="Patient" nobody="Walk-in" describe={({ name }) => name} desk={desk} />;
  }
  draw(<Desk />);
  await page.getByRole("combobox").click();
  await userEvent.keyboard("sita{Enter}");
  expect(chosen?.name).toBe("Sita");
  await userEvent.keyboard("{ArrowDown}{Enter}");
  expect(chosen?.name).toBe("Sita");
});
