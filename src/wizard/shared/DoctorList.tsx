import { Plus, Trash2 } from "lucide-react";
import { Badge, Count } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { FormGrid } from "@/kit/Form";
import { NumberField, ProposedField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { type DoctorEntry, newDoctor } from "./doctors";

interface DoctorListProps {
  doctors: readonly DoctorEntry[];
  onChange: (doctors: DoctorEntry[]) => void;
  /** Who practised here before: their fees are put right, and not typed over. */
  saved?: readonly DoctorEntry[];
}

/** The doctors as prescriptions name them; there is always at least one. */
export function DoctorList({ doctors, onChange, saved = [] }: DoctorListProps) {
  return (
    <>
      <SectionHead
        title={`Registered Doctors & Practitioners (${doctors.length})`}
        sub="Used on official prescriptions & receipts"
      />
      {doctors.map((doctor, at) => (
        <DoctorCard
          key={doctor.id}
          number={at + 1}
          doctor={doctor}
          FeeField={saved.some(({ id }) => id === doctor.id) ? NumberField : ProposedField}
          onChange={(fields) => onChange(doctors.with(at, { ...doctor, ...fields }))}
          onRemove={doctors.length > 1 ? () => onChange(doctors.toSpliced(at, 1)) : undefined}
        />
      ))}
      <Btn tone="ghost" className="justify-self-start" onClick={() => onChange([...doctors, newDoctor(doctors)])}>
        <Plus />
        Add Another Doctor
      </Btn>
    </>
  );
}

interface DoctorCardProps {
  number: number;
  doctor: DoctorEntry;
  FeeField: typeof NumberField;
  onChange: (fields: Partial<DoctorEntry>) => void;
  onRemove?: () => void;
}

function DoctorCard({ number, doctor, FeeField, onChange, onRemove }: DoctorCardProps) {
  const text = (field: "name" | "degrees" | "regNumber" | "roomNumber" | "timings") => ({
    value: doctor[field],
    onChange: (typed: string) => onChange({ [field]: typed }),
  });
  return (
    <fieldset className="grid min-w-0 gap-3 border-b pb-4" aria-label={`Doctor ${number}`}>
      <div className="flex flex-wrap items-center gap-2">
        <Count>{number}</Count>
        <b className="wrap-anywhere">{doctor.name || "Doctor"}</b>
        {doctor.isPrimary && <Badge tone="blue">Primary Practitioner</Badge>}
        {onRemove && (
          <Btn tone="icon" className="ms-auto" title="Remove doctor" aria-label="Remove doctor" onClick={onRemove}>
            <Trash2 />
          </Btn>
        )}
      </div>
      <FormGrid onPhone={1}>
        <TextField label="Doctor Full Name" placeholder="e.g. Dr. Meera Kulkarni" {...text("name")} />
        <TextField
          label="Medical Degrees / Qualifications"
          placeholder="e.g. MBBS, MD (Medicine), FRCP"
          {...text("degrees")}
        />
        <TextField label="Medical Council Reg. No." placeholder="e.g. MCI-12345" {...text("regNumber")} />
        <FeeField
          label="Consultation Fee (₹)"
          placeholder="500"
          value={doctor.consultationFee}
          onChange={(consultationFee) => onChange({ consultationFee })}
        />
        <TextField label="Chamber / Room" placeholder="e.g. Chamber 1" {...text("roomNumber")} />
        <TextField
          label="Consultation Timings"
          placeholder="e.g. Mon-Sat: 10:00 AM - 02:00 PM, 05:00 PM - 08:30 PM"
          {...text("timings")}
        />
      </FormGrid>
    </fieldset>
  );
}
