import type { ReactNode } from "react";
import { Link } from "react-router";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { Badge } from "@/kit/Badge";
import { DetailLine } from "@/kit/DetailSheet";
import { Modal } from "@/kit/Modal";
import { WarnNote } from "@/kit/Note";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { EditPatient } from "../parts/EditPatient";
import { hasAllergies, padLink } from "../parts/findPatients";
import { NO_COMPLAINTS } from "../prescriptions/signing";
import { demographics } from "./roster";

/** Everything about one patient. */
export function CaseSheet({ patient, onClose }: { patient: Patient; onClose: () => void }) {
  const { id, name, bloodGroup, phone, address, allergies, medicalHistory } = patient;
  const prescriptions = useBiz((state) => state.clinicPrescriptions).filter((rx) => rx.patientId === id);
  const documents = useBiz((state) => state.clinicDocuments).filter((paper) => paper.patientId === id);

  return (
    <Modal open onClose={onClose} closesBy="button" size="lg" title="Electronic Health Record (EHR) Case Sheet">
      <div className="grid grid-cols-1 gap-4 wrap-anywhere">
        <div className="flex flex-wrap items-start justify-between gap-3">
          <div>
            <div className="flex flex-wrap items-center gap-2">
              <h3 className="title">{name}</h3>
              <Badge>{id}</Badge>
              {bloodGroup && <Badge tone="blue">{bloodGroup}</Badge>}
              <EditPatient patient={patient} />
            </div>
            <p className="muted">
              {demographics(patient)} · Phone: {phone || "—"}
            </p>
            {address && <p className="muted">{address}</p>}
          </div>
          <div className="actions">
            <Link className="btn" to={padLink(id)}>
              Write Rx
            </Link>
            <Link className="btn btn-ghost" to="/opd">
              Issue OPD Token
            </Link>
          </div>
        </div>
        {hasAllergies(patient) && (
          <WarnNote>
            <b>Clinical Safety Alert: </b>
            {allergies}
          </WarnNote>
        )}
        {medicalHistory && (
          <p className="whitespace-pre-line">
            <b>Medical & Surgical History:</b> {medicalHistory}
          </p>
        )}
        <Past title="Past Prescriptions" none="No prescriptions recorded yet.">
          {prescriptions.map((rx) => (
            <DetailLine
              key={rx.id}
              title={<b>{inOneLine(fmtDate(rx.date), rx.diagnosis)}</b>}
              sub={inOneLine(
                rx.medicines.map((medicine) => medicine.name).join(", "),
                rx.chiefComplaints !== NO_COMPLAINTS && rx.chiefComplaints,
              )}
            >
              <Badge>{rx.medicines.length} Meds</Badge>
            </DetailLine>
          ))}
        </Past>
        <Past title="Medical Reports & Certificates" none="No medical documents recorded yet.">
          {documents.map((paper) => (
            <DetailLine
              key={paper.id}
              title={<b>{paper.title}</b>}
              sub={`${paper.type.replace("_", " ")} · ${fmtDate(paper.date)}`}
            >
              <Badge tone="green">Finalized</Badge>
            </DetailLine>
          ))}
        </Past>
      </div>
    </Modal>
  );
}

function Past({ title, none, children }: { title: string; none: string; children: ReactNode[] }) {
  return (
    <section>
      <h3 className="cap">
        {title} ({children.length})
      </h3>
      {children.length === 0 ? (
        <p className="muted mt-1">{none}</p>
      ) : (
        <ul className="rows max-h-[max(16rem,50vh)] overflow-y-auto" aria-label={title} tabIndex={0}>
          {children}
        </ul>
      )}
    </section>
  );
}
