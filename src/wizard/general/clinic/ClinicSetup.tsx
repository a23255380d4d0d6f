import { useState } from "react";
import { faultIn } from "@/base/figures";
import { Btn } from "@/kit/Btn";
import { useBackKey } from "@/kit/useBackKey";
import type { Entries } from "../state";
import { NextButton, Step } from "../Step";
import { Capabilities, Doctors, Facilities, Structures } from "./Choices";
import { Departments } from "./Departments";
import { clinicAppHrefs, openPractice, type Practice, savePractice } from "./practice";
import { Review } from "./Review";

const STEPS = [
  {
    label: "Facility",
    title: "Select Healthcare Facility Type",
    sub: "Tailor Ravel Kit to the exact operating model of your healthcare centre.",
    Part: Facilities,
    back: "← Back to Business Type",
    next: "Next: Practice Structure",
  },
  {
    label: "Structure",
    title: "Define Practice Structure",
    sub: "Set doctor hierarchies, solo vs multi-practitioner schedules, and department coordination.",
    Part: Structures,
    next: "Next: Departments",
  },
  {
    label: "Departments",
    title: "Configure Specialties & Departments",
    sub: "Organize clinical workflows, OPD consulting rooms, and service fees per department.",
    Part: Departments,
    next: "Next: Doctors & Staff",
    saves: true,
  },
  {
    label: "Doctors",
    title: "Add Practitioners & Medical Staff",
    sub: "Register doctor degrees, medical registration numbers, chamber timings, and consultation fees.",
    Part: Doctors,
    next: "Next: Capabilities",
    saves: true,
  },
  {
    label: "Capabilities",
    title: "Enable Operational Capabilities",
    sub: "Turn on only the modules your clinic requires. You can modify these anytime in Settings.",
    Part: Capabilities,
    next: "Next: Review & Confirm",
    saves: true,
  },
  {
    label: "Review",
    title: "Review & Launch Workspace",
    sub: "Verify your personalized healthcare workspace setup before finishing onboarding.",
    Part: Review,
    back: "← Edit Capabilities",
    next: "Launch Personalized Workspace",
  },
];

interface ClinicSetupProps extends Entries {
  onBackToScale: () => void;
  onComplete: () => void;
}

/** Six steps for a practice: its kind, its departments and doctors, and what it does. */
export function ClinicSetup({ state, updateState, onBackToScale, onComplete }: ClinicSetupProps) {
  const [at, setAt] = useState(0);
  const [practice, setPractice] = useState(() => openPractice(state));
  const change = (lists: Partial<Practice>) => setPractice({ ...practice, ...lists });
  const { title, sub, Part, back = "← Back", next, saves } = STEPS[at]!;
  const fault = faultIn(practice);
  const typed = practice.typedDepartment.trim();
  const hint =
    (Part === Doctors && fault) || (Part === Departments && typed && `Add ${typed} or clear its name first.`);
  const goBack = () => (at === 0 ? onBackToScale() : setAt(at - 1));
  useBackKey(at, goBack);

  const goOn = () => {
    if (at === STEPS.length - 1) {
      updateState({ ...savePractice(state, practice), enabledAppHrefs: clinicAppHrefs(practice.capabilities) });
      return onComplete();
    }
    if (saves && !fault) updateState(savePractice(state, practice));
    setAt(at + 1);
  };

  return (
    <Step
      key={at}
      chip={`Healthcare Clinical Architecture · Step ${at + 1} of ${STEPS.length}`}
      title={title}
      sub={sub}
      hint={hint}
      aside={
        <div className="wiz-segments">
          {STEPS.map(({ label }, step) => (
            <button
              key={label}
              type="button"
              title={`Step ${step + 1}: ${label}`}
              aria-current={step === at ? "step" : undefined}
              disabled={step > at}
              onClick={() => setAt(step)}
            >
              <span className="max-sm:sr-only">{label}</span>
            </button>
          ))}
        </div>
      }
      buttons={
        <>
          <Btn tone="ghost" onClick={goBack}>
            {back}
          </Btn>
          <NextButton disabled={Boolean(hint)} onClick={goOn}>
            {next}
          </NextButton>
        </>
      }
    >
      <Part state={state} updateState={updateState} practice={practice} change={change} />
    </Step>
  );
}
