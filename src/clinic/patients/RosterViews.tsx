import { useMemo } from "react";
import { Link } from "react-router";
import { joined } from "@/base/dotted";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { PageList } from "@/kit/PageList";
import { RowActions } from "@/kit/RecordRow";
import { RemoveButton } from "@/kit/RemoveButton";
import { useIsWide } from "@/kit/useIsWide";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { type Column, ColumnList, Cut } from "../parts/ColumnList";
import { hasAllergies, padLink } from "../parts/findPatients";
import { demographics } from "./roster";

interface RosterProps {
  patients: readonly Patient[];
  /** How many prescriptions and documents a patient has. */
  countsOf: (patient: Patient) => { rx: number; reports: number };
  onOpen: (id: string) => void;
}

/** The roster as a table. */
export function RosterTable({ patients, countsOf, onOpen }: RosterProps) {
  return <ColumnList label="Patients" columns={columns(countsOf, onOpen)} items={patients} />;
}

const columns = (countsOf: RosterProps["countsOf"], onOpen: RosterProps["onOpen"]): Column<Patient>[] => [
  {
    label: "Patient Demographics",
    width: "3fr",
    whole: true,
    draw: ({ name }) => <b>{name}</b>,
    sub: demographics,
  },
  { label: "UHID", width: "7rem", draw: ({ id }) => id },
  { label: "Contact Phone", width: "7.5rem", draw: ({ phone }) => phone || <span className="muted">No phone</span> },
  {
    label: "Blood Group",
    width: "6rem",
    draw: ({ bloodGroup }) => (bloodGroup ? <Badge tone="blue">{bloodGroup}</Badge> : "—"),
  },
  {
    label: "Clinical Safety Alert",
    width: "3fr",
    draw: (patient) =>
      hasAllergies(patient) ? (
        <Badge tone="amber" className="max-w-full">
          <Cut>{patient.allergies}</Cut>
        </Badge>
      ) : (
        <span className="muted">None reported</span>
      ),
  },
  {
    label: "Consultations",
    width: "8rem",
    draw: (patient) => `${countsOf(patient).rx} Rx · ${countsOf(patient).reports} Reports`,
  },
  {
    label: "Actions",
    width: "11.5rem",
    whole: true,
    draw: (patient) => (
      <RowActions>
        <Btn tone="quiet" onClick={() => onOpen(patient.id)}>
          Case Sheet
        </Btn>
        <Link className="btn btn-quiet" to={padLink(patient.id)}>
          Rx
        </Link>
        <DeletePatient {...patient} />
      </RowActions>
    ),
  },
];

/** The roster as cards, three in a line on a wide screen. */
export function RosterGrid({ patients, countsOf, onOpen }: RosterProps) {
  const across = useIsWide() ? 3 : 1;
  const lines = useMemo(
    () =>
      Array.from({ length: Math.ceil(patients.length / across) }, (_, at) =>
        patients.slice(at * across, (at + 1) * across),
      ),
    [patients, across],
  );
  return (
    <PageList label="Patients" items={lines} keyOf={(line) => line[0].id} rowHeights={[180, 180]}>
      {(line) => (
        <div className="grid grid-cols-1 divide-x lg:grid-cols-3">
          {line.map((patient) => (
            <article key={patient.id} className="flex flex-col gap-1 p-(--card-pad) text-sm wrap-anywhere">
              <h3 className="text-base font-bold">{patient.name}</h3>
              <p className="small">
                UHID: {patient.id} · {demographics(patient)}{" "}
                {patient.bloodGroup && <Badge tone="blue">{patient.bloodGroup}</Badge>}
              </p>
              <p>{patient.phone || "No phone registered"}</p>
              {hasAllergies(patient) && <p className="warn font-semibold">Allergy: {patient.allergies}</p>}
              <p className="mt-auto mb-1 flex gap-1">
                <Badge>{countsOf(patient).rx} Rx Written</Badge>
                <Badge>{countsOf(patient).reports} Reports</Badge>
              </p>
              <RowActions>
                <Btn tone="quiet" onClick={() => onOpen(patient.id)}>
                  EHR Case Sheet
                </Btn>
                <DeletePatient {...patient} />
              </RowActions>
            </article>
          ))}
        </div>
      )}
    </PageList>
  );
}

const DeletePatient = ({ id, name, allergies }: Patient) => (
  <RemoveButton
    label="Delete patient record"
    question={joined(" ", `Remove ${name} (${id}) from the patients?`, allergies && `Allergy: ${allergies}`)}
    onRemove={() => useBiz.getState().deletePatient(id)}
  />
);
