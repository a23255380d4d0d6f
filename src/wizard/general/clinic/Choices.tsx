import { SwitchRow } from "@/kit/Switch";
import { DoctorList } from "../../shared/DoctorList";
import { OptionCard } from "../OptionCard";
import { CLINIC_CAPABILITIES, CLINIC_FACILITY_TYPES, CLINIC_PRACTICE_STRUCTURES } from "./clinicTables";
import { clinicFields, hasBeds, type PracticeEntries } from "./practice";

/** What kind of place it is; that also decides whether it has beds. */
export function Facilities({ state, updateState, practice, change }: PracticeEntries) {
  const chosen = clinicFields(state).clinicFacilityType;
  const choose = (facility: string) => {
    change({ capabilities: { ...practice.capabilities, inpatientBeds: hasBeds(facility) } });
    updateState({ clinicFacilityType: facility });
  };
  return (
    <div className="wiz-pair">
      {CLINIC_FACILITY_TYPES.map(({ id, title, tagline, description }) => (
        <OptionCard
          key={id}
          title={title}
          tagline={tagline}
          text={description}
          isChosen={id === chosen}
          onChoose={() => choose(id)}
        />
      ))}
    </div>
  );
}

/** How its doctors work together. */
export function Structures({ state, updateState }: PracticeEntries) {
  const chosen = clinicFields(state).clinicPracticeStructure;
  return (
    <div className="grid gap-2">
      {CLINIC_PRACTICE_STRUCTURES.map(({ id, title, description }) => (
        <OptionCard
          key={id}
          title={title}
          text={description}
          isChosen={id === chosen}
          onChoose={() => updateState({ clinicPracticeStructure: id })}
        />
      ))}
    </div>
  );
}

/** Who practises there. */
export const Doctors = ({ practice, change }: PracticeEntries) => (
  <DoctorList doctors={practice.doctors} onChange={(doctors) => change({ doctors })} />
);

/** What it does, from which its first apps follow. */
export function Capabilities({ state, practice: { capabilities }, change }: PracticeEntries) {
  const offersBeds = hasBeds(clinicFields(state).clinicFacilityType);
  return (
    <div className="wiz-pair">
      {CLINIC_CAPABILITIES.filter(({ key }) => key !== "inpatientBeds" || offersBeds).map(
        ({ key, title, description }) => (
          <SwitchRow
            key={key}
            label={title}
            sub={description}
            on={capabilities[key]}
            onChange={(on) => change({ capabilities: { ...capabilities, [key]: on } })}
          />
        ),
      )}
    </div>
  );
}
