import { Plus, Trash2 } from "lucide-react";
import { useState } from "react";
import { isUnreadable, type Typed } from "@/base/figures";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Field } from "@/kit/Field";
import { ProposedField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { CLINIC_SETUP_SPECIALTIES } from "./clinicTables";
import { USUAL_FEE } from "../../shared/doctors";
import { newDepartment, type PracticeEntries } from "./practice";

const SPECIALTY_OPTIONS = CLINIC_SETUP_SPECIALTIES.map(({ id, name }) => ({ value: id, label: name }));

/** The departments with their fees; there is always at least one. */
export function Departments({ practice: { departments, typedDepartment: name }, change }: PracticeEntries) {
  const [specialty, setSpecialty] = useState("general_practice");
  const [fee, setFee] = useState<Typed>(USUAL_FEE);
  const add = () =>
    change({ departments: [...departments, newDepartment(departments, name, specialty, fee)], typedDepartment: "" });

  return (
    <>
      <SectionHead
        title={`Configured Departments (${departments.length})`}
        sub="Each department can have custom consultation fees"
      />
      <ul className="grid gap-3">
        {departments.map((department) => (
          <li key={department.id} className="flex items-center justify-between gap-3 border-b pb-3">
            <div className="min-w-0 wrap-anywhere">
              <b>{department.name}</b> <Badge>{department.specialty}</Badge>
              <p className="small">
                Fee: ₹{department.defaultFee} · Rooms: {department.roomNumbers.join(", ") || "General"}
              </p>
            </div>
            {departments.length > 1 && (
              <Btn
                tone="icon"
                title="Remove department"
                aria-label={`Remove department ${department.name}`}
                onClick={() => change({ departments: departments.filter((other) => other !== department) })}
              >
                <Trash2 />
              </Btn>
            )}
          </li>
        ))}
      </ul>
      <h2 className="font-semibold">Add Department or Specialty Service</h2>
      <div className="wiz-three">
        <TextField
          label="Department Name"
          placeholder="e.g. Cardiology OPD"
          value={name}
          onChange={(typedDepartment) => change({ typedDepartment })}
        />
        <Field label="Medical Specialty">
          <Select options={SPECIALTY_OPTIONS} value={specialty} onChange={setSpecialty} />
        </Field>
        <ProposedField label="Consultation Fee (₹)" placeholder="500" value={fee} onChange={setFee} />
      </div>
      <Btn tone="ghost" className="justify-self-start" data-stop disabled={isUnreadable(fee)} onClick={add}>
        <Plus />
        Add This Department
      </Btn>
    </>
  );
}
