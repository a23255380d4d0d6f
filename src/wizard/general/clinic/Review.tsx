import { Badge } from "@/kit/Badge";
import { CLINIC_FACILITY_TYPES, CLINIC_PRACTICE_STRUCTURES } from "./clinicTables";
import { type PracticeEntries, savePractice } from "./practice";

const MODULES = [
  ["walkInQueue", "OPD Queue"],
  ["patientRecords", "Patient EHR"],
  ["digitalRx", "Digital Rx"],
  ["inHouseDispensing", "Dispensary"],
  ["equipmentTracking", "Equipment"],
  ["patientRecalls", "Recalls"],
  ["medicalReports", "Reports"],
  ["consultationBilling", "Billing"],
  ["inpatientBeds", "Hospital Beds"],
] as const;

/** The practice as it will be set up. */
export function Review({ state, practice }: PracticeEntries) {
  const { departments, doctors, capabilities } = practice;
  const saved = savePractice(state, practice);
  const facility = CLINIC_FACILITY_TYPES.find(({ id }) => id === saved.clinicFacilityType);
  const facts = {
    "Practice Model": CLINIC_PRACTICE_STRUCTURES.find(({ id }) => id === saved.clinicPracticeStructure)?.title,
    [`Departments (${departments.length})`]: departments.map(({ name }) => name).join(", "),
    [`Active Doctors (${doctors.length})`]: doctors
      .map(({ name, degrees }) => (degrees.trim() ? `${name} (${degrees})` : name))
      .join(", "),
    "Primary OPD Hours": saved.clinicTiming || "—",
  };
  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-2 border-b pb-4">
        <div>
          <p className="cap">Personalized Facility Profile</p>
          <h2 className="text-lg font-bold wrap-anywhere">{state.businessName.trim() || "Healthcare Practice"}</h2>
        </div>
        <Badge tone="blue">{facility?.title ?? "Clinic"}</Badge>
      </div>
      <dl className="wiz-pair wrap-anywhere">
        {Object.entries(facts).map(([caption, fact]) => (
          <div key={caption}>
            <dt className="cap">{caption}</dt>
            <dd>{fact}</dd>
          </div>
        ))}
      </dl>
      <div className="field">
        <p className="cap">Enabled Clinical Modules</p>
        <p className="flex flex-wrap gap-2">
          {MODULES.filter(([key]) => capabilities[key]).map(([key, label]) => (
            <Badge key={key} tone="green">
              {label}
            </Badge>
          ))}
        </p>
      </div>
    </>
  );
}
