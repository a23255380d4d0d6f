import { flushSync } from "react-dom";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { PatientPicker } from "./PatientPicker";
import { usePatientDesk } from "./usePatientDesk";

function pickerOf(clinicPatients: Patient[]) {
  useBiz.setState({ clinicPatients });
  const seen: { chosen?: Patient } = {};
  function Desk() {
    const desk = usePatientDesk({}, { question: "" });
    seen.chosen = desk.patient;
    return <PatientPicker label="Patient" nobody="Walk-in" describe={({ name }) => name} desk={desk} />;
  }
  draw(<Desk />);
  return seen;
}

it("takes by Enter the patient of that very name, and keeps the chosen one when nothing is typed", async () => {
  const seen = pickerOf(["Sita Rao", "Sita", "Asha"].map((name) => ({ id: name, name })));
  await page.getByRole("combobox").click();
  await userEvent.keyboard("sita{Enter}");
  expect(seen.chosen?.name).toBe("Sita");
  await userEvent.keyboard("{ArrowDown}{Enter}");
  expect(seen.chosen?.name).toBe("Sita");
});

it("finds another patient when the field that has the cursor is pressed, however often", async () => {
  const seen = pickerOf(["Sita Rao", "Asha"].map((name) => ({ id: name, name })));
  const field = page.getByRole("combobox");
  await field.click();
  await page.getByRole("option", { name: "Sita Rao" }).click();
  for (const _ of "12") {
    await field.click({ position: { x: 30, y: 10 } });
    await expect.element(page.getByRole("option", { name: "Asha" })).toBeVisible();
  }
  await userEvent.keyboard("asha{Enter}");
  expect(seen.chosen?.name).toBe("Asha");
});

it("takes none of several by Enter until one is pointed at, and tells them apart", async () => {
  const old = { id: "PT-26-1000", name: "Ram Kale", age: 61, phone: "9811111111", allergies: "Penicillin" };
  const young = { id: "PT-26-1001", name: "Ram Kale", age: 0 };
  const seen = pickerOf([young, old]);
  await page.getByRole("combobox").click();
  await userEvent.keyboard("ram kale{Enter}");
  expect(seen.chosen).toBeUndefined();
  const lines = page.getByRole("option");
  await expect.element(lines.first()).toHaveTextContent("Ram Kale (PT-26-1001)0y");
  await expect.element(lines.last()).toHaveTextContent("Ram Kale (PT-26-1000)61y · 9811111111Allergy: Penicillin");

  const scrolls = new PointerEvent("pointermove", { pointerType: "touch", bubbles: true });
  flushSync(() => lines.last().element().dispatchEvent(scrolls));
  await userEvent.keyboard("{Enter}");
  expect(seen.chosen).toBeUndefined();

  await userEvent.keyboard("{ArrowDown}");
  // Another device registers one more, who comes first in the list.
  useBiz.setState({ clinicPatients: [{ id: "PT-26-B1000", name: "Ram Kale" }, young, old] });
  await expect.element(lines.first()).toHaveTextContent("PT-26-B1000");
  await userEvent.keyboard("{Enter}");
  expect(seen.chosen).toBeUndefined();
  await userEvent.keyboard("{ArrowUp}{Enter}");
  expect(seen.chosen).toBe(old);
});
