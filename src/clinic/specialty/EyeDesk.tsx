import { asOptions } from "@/kit/asOptions";
import { SectionHead } from "@/kit/Card";
import { Field } from "@/kit/Field";
import { NotesField } from "@/kit/fields";
import { FormGrid, FormSection } from "@/kit/Form";
import { Ledger } from "@/kit/Ledger";
import { Select } from "@/kit/Select";
import { TextInput } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { useIsWide } from "@/kit/useIsWide";
import { VISUAL_ACUITY_OPTIONS } from "@/store/clinic/tables";
import type { DeskDraft } from "./deskDraft";
import { type Eye, EYE_NAMES } from "./eyes";

const ACUITIES = [{ value: "", label: "—" }, ...asOptions(VISUAL_ACUITY_OPTIONS)];
const VALUES: { key: keyof Eye; label: string; hint?: string }[] = [
  { key: "sph", label: "Sph (D)" },
  { key: "cyl", label: "Cyl (D)" },
  { key: "axis", label: "Axis (°)", hint: "e.g. 90" },
  { key: "add", label: "Add (D)", hint: "e.g. +1.50" },
  { key: "vn", label: "Visual Acuity" },
  { key: "iop", label: "IOP (mmHg)", hint: "e.g. 14" },
];

const SIDES = ["od", "os"] as const;

/** The refraction of both eyes: a table, or on a narrow screen one eye below the other. */
export function EyeDesk({ draft: { eyes }, change }: Drafting<DeskDraft>) {
  const isWide = useIsWide();
  const controlOf = (side: (typeof SIDES)[number], { key, label, hint }: (typeof VALUES)[number]) => {
    const tied = {
      "aria-label": `${EYE_NAMES[side]}: ${label}`,
      value: eyes[side][key],
      onChange: (text: string) => change({ eyes: { ...eyes, [side]: { ...eyes[side], [key]: text } } }),
    };
    return key === "vn" ? (
      <Select className="lg:min-w-44" options={ACUITIES} {...tied} />
    ) : (
      <TextInput className="lg:min-w-20" autoComplete="off" placeholder={hint} {...tied} />
    );
  };

  return (
    <>
      <SectionHead
        title="Bilateral Eye Refraction & Spectacle Prescription"
        sub="Record Sphere, Cylinder, Axis, Addition, Visual Acuity & Intraocular Pressure (IOP)"
      />
      {isWide ? (
        <Ledger label="Refraction" columns={[{ label: "Eye" }, ...VALUES]}>
          {SIDES.map((side) => (
            <tr key={side}>
              <td className="align-middle font-semibold">{EYE_NAMES[side]}</td>
              {VALUES.map((value) => (
                <td key={value.key}>{controlOf(side, value)}</td>
              ))}
            </tr>
          ))}
        </Ledger>
      ) : (
        SIDES.map((side) => (
          <FormSection key={side} title={EYE_NAMES[side]}>
            <FormGrid columns={3}>
              {VALUES.map((value) => (
                <Field key={value.key} label={value.label} className={value.key === "vn" ? "span-long" : undefined}>
                  {controlOf(side, value)}
                </Field>
              ))}
            </FormGrid>
          </FormSection>
        ))
      )}
      <NotesField
        label="Fundus & Slit Lamp Examination Notes"
        rows={3}
        placeholder="e.g. Clear cornea, anterior chamber quiet, CDR 0.3 bilateral, macula healthy"
        value={eyes.fundusNotes}
        onChange={(fundusNotes) => change({ eyes: { ...eyes, fundusNotes } })}
      />
    </>
  );
}
