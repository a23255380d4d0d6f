import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { DEFAULT_CLINIC_CONFIG } from "@/store/clinic/config";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { ClinicDashboard } from "./ClinicDashboard";
import { EditDoctors } from "./EditDoctors";

const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

it("the owner puts a mistyped registration number right, and a second doctor joins", async () => {
  const clinic = { ...DEFAULT_CLINIC_CONFIG, doctorName: "Dr. Rao", regNumber: "MH-4417", clinicTiming: "10 to 2" };
  useBiz.setState({
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, workshop: "clinic", clinic },
    session: { kind: "owner" },
  });
  draw(
    <MemoryRouter>
      <ClinicDashboard />
    </MemoryRouter>,
  );
  await press("Edit");
  await page.getByLabelText("Medical Council Reg. No.").fill("MH-4471");
  await page.getByLabelText("Consultation Fee (₹)").fill("600");
  await press("Add Another Doctor");
  const second = page.getByRole("group", { name: "Doctor 2" });
  await second.getByLabelText("Doctor Full Name").fill(" ");
  await expect.element(page.getByRole("button", { name: "Save" })).toBeDisabled();
  await second.getByLabelText("Doctor Full Name").fill("Dr. Sethi");
  await press("Save");
  await expect.element(page.getByText("MH-4471")).toBeVisible();

  const { clinicConfig, business } = useBiz.getState();
  expect(business.clinic).toEqual(clinicConfig);
  expect(clinicConfig).toMatchObject({
    ...clinic,
    regNumber: "MH-4471",
    defaultConsultationFee: 600,
    doctors: [
      { name: "Dr. Rao", degrees: "MBBS, MD", regNumber: "MH-4471", timings: "10 to 2", consultationFee: 600 },
      { name: "Dr. Sethi", degrees: "", regNumber: "" },
    ],
  });
  await press("Issue OPD Token");
  await expect.element(page.getByLabelText("OPD Fee (₹):")).toHaveValue("600");
  await press("Cancel");

  useBiz.setState({ session: { kind: "staff", staffId: "st1", name: "Noor", perms: ["home", "sales"] } });
  await expect.element(page.getByRole("button", { name: "Edit", exact: true })).not.toBeInTheDocument();
});

it("a press selects the fee that is proposed for a new doctor, and places the cursor in a saved one", async () => {
  const clinic = { ...DEFAULT_CLINIC_CONFIG, doctorName: "Dr. Rao", defaultConsultationFee: 60 };
  useBiz.setState({
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, workshop: "clinic", clinic },
    session: { kind: "owner" },
  });
  draw(<EditDoctors />);
  await press("Edit");
  await press("Add Another Doctor");
  const fee = page.getByLabelText("Consultation Fee (₹)");
  await fee.first().click();
  await userEvent.keyboard("0");
  await fee.last().click();
  await userEvent.keyboard("350");
  await press("Save");
  await expect
    .poll(() => useBiz.getState().clinicConfig?.doctors)
    .toMatchObject([{ consultationFee: 600 }, { consultationFee: 350 }]);
});
