import type { ReactNode } from "react";
import { firstPhone } from "@/base/phones";
import { ListField, NotesField } from "@/kit/fields";
import { FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { PhoneField } from "@/kit/PhoneInput";
import { TextField } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import type { NO_PATIENT } from "./patientForm";
import { GENDERS, OLDEST } from "./wording";

const BLOOD_GROUPS = ["", "A+", "A-", "B+", "B-", "AB+", "AB-", "O+", "O-"].map((value) => ({
  value,
  label: value || "Unknown",
}));

interface PatientFieldsProps extends Pick<Drafting<typeof NO_PATIENT>, "field"> {
  /** Stands below the name and the phone. */
  children?: ReactNode;
}

/** What the clinic asks about a patient. */
export function PatientFields({ field, children }: PatientFieldsProps) {
  return (
    <>
      <FormGrid columns={3}>
        <TextField label="Full Patient Name *" placeholder="e.g. Sunita Rao" className="span-most" {...field("name")} />
        <PhoneField label="Phone Number *" placeholder="e.g. 9800000000" reads={firstPhone} {...field("phone")} />
        <NumberField label="Age" most={OLDEST} {...field("age")} />
        <ListField label="Gender" options={GENDERS} {...field("gender")} />
        <ListField label="Blood Group" options={BLOOD_GROUPS} {...field("bloodGroup")} />
      </FormGrid>
      {children}
      <FormGrid onPhone={1}>
        <TextField label="Email Address" placeholder="e.g. sunita@example.com" type="email" {...field("email")} />
        <TextField label="Residential Address / City" placeholder="e.g. Kothrud, Pune" {...field("address")} />
      </FormGrid>
      <TextField
        label="Known Drug / Food Allergies"
        placeholder="e.g. Penicillin, Sulfa drugs, NSAIDs"
        {...field("allergies")}
      />
      <NotesField
        label="Past Medical & Surgical History"
        placeholder="e.g. Type-2 Diabetes (5 yrs), Hypertension"
        {...field("medicalHistory")}
      />
    </>
  );
}
