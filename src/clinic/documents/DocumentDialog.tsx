import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { joined } from "@/base/dotted";
import type { ClinicDocument } from "@/store/records/clinic";
import { Letterhead, Statement } from "../papers/Letterhead";
import { PaperDialog } from "../papers/PaperDialog";
import { ageAndGender, type Signer } from "../papers/paperFields";
import { typeText } from "./documentDraft";

interface DocumentDialogProps {
  paper: ClinicDocument;
  /** The practice as it is today. */
  practice: Signer;
  onClose: () => void;
}

/** A document under the name of the doctor who signed it, to print. */
export function DocumentDialog({ paper, practice, onClose }: DocumentDialogProps) {
  const { certificateDaysRest: daysOfRest = 0, referralToDoctorOrHospital: referredTo, referralReason } = paper;
  const signer = {
    name: paper.clinicName || practice.name,
    doctor: paper.doctorName || "Doctor In-Charge",
    degrees: paper.doctorDegrees ?? "",
    regNumber: paper.doctorReg ?? "",
    specialty: practice.specialty,
  };

  return (
    <PaperDialog title="Clinical Document Official Letterhead" print="Print Official Document" onClose={onClose}>
      <Letterhead
        id="docPrintArea"
        signer={signer}
        mark={<b className="text-end text-xs wrap-normal">{typeText(paper.type)}</b>}
        patient={
          <>
            <b>{paper.patientName}</b> {ageAndGender(paper.patientAge, paper.patientGender, " / ")}
          </>
        }
        patientId={paper.patientId}
        date={paper.date}
        foot={<p className="small">Official Record · Ravelkit Healthcare Ecosystem</p>}
        signs="Authorized Medical Officer"
      >
        <h4 className="py-2 text-center font-bold underline underline-offset-4">{paper.title}</h4>
        <Statement label="Diagnosis">{paper.diagnosis}</Statement>
        <Statement label="Examination Findings" boxed>
          {paper.clinicalFindings}
        </Statement>
        {daysOfRest > 0 && (
          <Statement label="Medical Advice" boxed>
            The patient is advised total medical rest for a duration of <b>{counted(daysOfRest, "day")}</b> from{" "}
            {fmtDate(paper.date)} for clinical recovery.
          </Statement>
        )}
        {referredTo && (
          <Statement label="Referral Target" boxed>
            <span className="block">
              {joined("\n", referredTo, referralReason && `Clinical Indication: ${referralReason}`)}
            </span>
          </Statement>
        )}
        {paper.content && <p>{paper.content}</p>}
        <Statement label="Recommendations">{paper.recommendations}</Statement>
      </Letterhead>
    </PaperDialog>
  );
}
