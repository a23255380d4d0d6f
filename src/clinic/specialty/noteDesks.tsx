import { fmtDate } from "@/base/dates";
import { SectionHead } from "@/kit/Card";
import { DateField } from "@/kit/DateField";
import { FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { Figures, Stat } from "@/kit/Stat";
import { TextField } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { calculateGestationalAge } from "@/store/clinic/vitals";
import { ListField, NotesField } from "@/kit/fields";
import { type DeskDraft, trimesterOf } from "./deskDraft";

// These three desks help during an examination, and store nothing.

const graded = (labels: string[]) => labels.map((label) => ({ value: label.split(" (")[0], label }));

const PHOTOTYPES = graded([
  "Type I (Always burns, never tans)",
  "Type II (Usually burns, tans with difficulty)",
  "Type III (Sometimes mild burn, gradually tans)",
  "Type IV (Rarely burns, tans with ease - Indian common)",
  "Type V (Very rarely burns, tans very easily)",
  "Type VI (Never burns, deeply pigmented)",
]);

const MUSCLE_GRADES = graded([
  "Grade 5 (Normal Power against full resistance)",
  "Grade 4 (Active movement against some resistance)",
  "Grade 3 (Active movement against gravity only)",
  "Grade 2 (Movement with gravity eliminated)",
  "Grade 1 (Flicker / trace of contraction)",
  "Grade 0 (Complete paralysis)",
]);

/** Skin type, lesion and care. */
export function SkinDesk({ field }: Drafting<DeskDraft>) {
  return (
    <>
      <SectionHead
        title="Dermatology & Cosmetology Desk"
        sub="Fitzpatrick skin phototyping, lesion morphology & topical care"
      />
      <FormGrid onPhone={1}>
        <ListField label="Fitzpatrick Skin Phototype" options={PHOTOTYPES} {...field("phototype")} />
        <TextField
          label="Lesion Morphology & Description"
          placeholder="e.g. Well-demarcated erythematous plaques with silvery scales"
          {...field("lesion")}
        />
      </FormGrid>
      <NotesField
        label="Topical Care & Procedural Plan"
        placeholder="e.g. Salicylic acid 2% lotion in morning, Clobetasol cream at night."
        {...field("skinPlan")}
      />
    </>
  );
}

/** Pain, motion and strength at one session. */
export function PhysioDesk({ field }: Drafting<DeskDraft>) {
  return (
    <>
      <SectionHead
        title="Physiotherapy & Rehabilitation Tracker"
        sub="Pain score (VAS), Range of Motion (ROM) & muscle grading"
      />
      <FormGrid>
        <NumberField label="Session #" whole placeholder="1" {...field("session")} />
        <NumberField label="Pain VAS Score (0 - 10)" most={10} {...field("pain")} />
        <TextField
          label="Target Joint / Region"
          className="span-long"
          placeholder="e.g. Cervical spine / Right Knee"
          {...field("joint")}
        />
        <ListField
          label="Muscle Power (MRC Grade)"
          className="span-long"
          options={MUSCLE_GRADES}
          {...field("muscleGrade")}
        />
      </FormGrid>
      <TextField
        label="Range of Motion (ROM) Assessment"
        placeholder="e.g. Flexion: 90° (Norm 135°), Extension: 0°"
        {...field("motion")}
      />
    </>
  );
}

/** When a child is due, and how far the pregnancy is. */
export function AntenatalDesk({ draft, field }: Drafting<DeskDraft>) {
  const { eddDate, gestationalWeeks } = calculateGestationalAge(draft.lastPeriod);
  return (
    <>
      <SectionHead
        title="Obstetrics & Antenatal Care (ANC) Desk"
        sub="Naegele's rule calculation: Gestational age & Expected Date of Delivery (EDD)"
      />
      <FormGrid onPhone={1}>
        <TextField label="Obstetric History (GPAL)" placeholder="e.g. G2 P1 A0 L1" {...field("births")} />
        <DateField label="Last Menstrual Period (LMP)" optional {...field("lastPeriod")} />
      </FormGrid>
      {eddDate && (
        <Figures>
          <Stat
            label="Expected Date of Delivery (EDD)"
            value={fmtDate(eddDate)}
            sub="Calculated via standard Naegele's rule"
          />
          <Stat
            label="Current Gestational Age"
            value={`${gestationalWeeks} weeks`}
            sub={trimesterOf(gestationalWeeks)}
          />
        </Figures>
      )}
    </>
  );
}
