/** Whom a form is filled in for, and for whom it was saved last. */
export interface ForPatient {
  patientId: string;
  savedFor: string;
}

/** What choosing a patient changes. After a save for somebody else, the fields of `fresh` start anew. */
export function choosing<Fresh extends object>({ savedFor }: ForPatient, patientId: string, fresh: Fresh) {
  const isNext = patientId !== "" && savedFor !== "" && patientId !== savedFor;
  return isNext ? { ...fresh, patientId, savedFor: "" } : { patientId };
}

/** What is written in such a form. Whom it is for is soon chosen again. */
export const writtenIn = <Draft extends ForPatient>({ patientId: _patient, savedFor: _saved, ...written }: Draft) =>
  written;
