import { InfoNote } from "@/kit/Note";
import type { Patient } from "@/store/records/clinic";
import { knownAs } from "./wording";

interface NamesakesProps {
  patients: readonly Patient[];
  onPick: (patient: Patient) => void;
  /** Absent where the phone is the same, too: then it is one of these. */
  onNewcomer?: () => void;
}

/**
 * Asks who of the registered patients is the one that is typed. Taken for new by mistake, somebody would come to the doctor
 * without the allergies that are known here.
 */
export function Namesakes({ patients, onPick, onNewcomer }: NamesakesProps) {
  return (
    <InfoNote>
      {onNewcomer
        ? "Registered by this name already. Is it the same person?"
        : "Registered by this name and phone already. Choose the record:"}
      {patients.map((patient) => (
        <button
          key={patient.id}
          type="button"
          className="py-1 text-start wrap-anywhere"
          onClick={() => onPick(patient)}
        >
          {knownAs(patient)}
        </button>
      ))}
      {onNewcomer && (
        <button type="button" className="py-1 text-start" onClick={onNewcomer}>
          Somebody new
        </button>
      )}
    </InfoNote>
  );
}
