import type { ReactNode } from "react";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { type Signer } from "./paperFields";
import "./letterhead.css";

interface LetterheadProps {
  id: string;
  signer: Signer;
  timing?: string;
  /** What kind of paper this is, at the top right. */
  mark: ReactNode;
  patient: ReactNode;
  patientId: string | undefined;
  date: string;
  /** Stands beside the signature. */
  foot: ReactNode;
  /** Stands under the signature. */
  signs: string;
  children: ReactNode;
}

/** A paper of the practice: its head, patient and date, what it has to say, and a line to sign on. */
export function Letterhead(props: LetterheadProps) {
  const { id, signer, timing, mark, patient, patientId, date, foot, signs, children } = props;
  return (
    <article id={id} className="letterhead">
      <header>
        <div>
          <h3>{signer.name}</h3>
          <b>{inOneLine(signer.doctor, signer.degrees)}</b>
          <p className="small">{inOneLine(`Reg No: ${signer.regNumber || "______________"}`, signer.specialty)}</p>
          {timing && <p className="small">{timing}</p>}
        </div>
        {mark}
      </header>
      <div className="letterhead-sheets">
        <div className="letterhead-each-sheet">
          <div className="letterhead-who">
            <p>Patient: {patient}</p>
            {patientId && <p>UHID: {patientId}</p>}
            <p>Date: {fmtDate(date)}</p>
          </div>
        </div>
        <div className="letterhead-body">
          {children}
          <footer>
            <div>{foot}</div>
            <div className="letterhead-sign">
              <b>{signer.doctor}</b>
              <p className="small">{signs}</p>
            </div>
          </footer>
        </div>
      </div>
    </article>
  );
}

/** A statement of a paper behind its label; nothing when there is nothing to state. */
export function Statement({ label, boxed, children }: { label: string; boxed?: boolean; children: ReactNode }) {
  if (!children) return null;
  return (
    <p className={boxed ? "letterhead-box" : undefined}>
      <b>{label}: </b>
      {children}
    </p>
  );
}
