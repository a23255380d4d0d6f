import { asOptions } from "@/kit/asOptions";
import { SectionHead } from "@/kit/Card";
import { Ledger } from "@/kit/Ledger";
import { Select } from "@/kit/Select";
import { TextInput } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { VISUAL_ACUITY_OPTIONS } from "@/store/clinic/tables";
import { NotesField } from "@/kit/fields";
import type { DeskDraft } from "./deskDraft";
import { type Eye, EYE_NAMES } from "./eyes";

const ACUITIES = asOptions(VISUAL_ACUITY_OPTIONS);
const VALUES: { key: keyof Eye; label: string; hint?: string }[] = [
  { key: "sph", label: "Sph (D)" },
  { key: "cyl", label: "Cyl (D)" },
  { key: "axis", label: "Axis (°)", hint: "90" },
  { key: "add", label: "Add (D)", hint: "+1.50" },
  { key: "vn", label: "Visual Acuity" },
  { key: "iop", label: "IOP (mmHg)", hint: "14" },
];

/** The refraction of both eyes. */
export function EyeDesk({ draft: { eyes }, change }: Drafting<DeskDraft>) {
  return (
    <>
      <SectionHead
        title="Bilateral Eye Refraction & Spectacle Prescription"
        sub="Record Sphere, Cylinder, Axis, Addition, Visual Acuity & Intraocular Pressure (IOP)"
      />
      <Ledger label="Refraction" className="ledger-pinned" columns={[{ label: "Eye" }, ...VALUES]}>
        {(["od", "os"] as const).map((side) => (
          <tr key={side}>
            <td className="align-middle font-semibold">{EYE_NAMES[side]}</td>
            {VALUES.map(({ key, label, hint }) => {
              const tied = {
                "aria-label": `${EYE_NAMES[side]}: ${label}`,
                value: eyes[side][key],
                onChange: (text: string) => change({ eyes: { ...eyes, [side]: { ...eyes[side], [key]: text } } }),
              };
              return (
                <td key={key}>
                  {key === "vn" ? (
                    <Select className="min-w-44" options={ACUITIES} {...tied} />
                  ) : (
                    <TextInput className="min-w-20" autoComplete="off" placeholder={hint} {...tied} />
                  )}
                </td>
              );
            })}
          </tr>
        ))}
      </Ledger>
      <NotesField
        label="Fundus & Slit Lamp Examination Notes"
        placeholder="e.g. Clear cornea, anterior chamber quiet, CDR 0.3 bilateral, macula healthy"
        value={eyes.fundusNotes}
        onChange={(fundusNotes) => change({ eyes: { ...eyes, fundusNotes } })}
      />
    </>
  );
}
