import { useState } from "react";
import { useSearchParams } from "react-router";
import { todayISO } from "@/base/dates";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { choosing } from "../papers/nextPatient";
import type { Signer } from "../papers/paperFields";
import { usePatient } from "../papers/usePatient";
import { AFTER_SIGNING, EMPTY_PAD, FOR_NEXT_PATIENT, type PadDraft } from "./padDraft";
import { sign, type Signed } from "./signing";

export type Pad = ReturnType<typeof usePad>;

/** What is written on the pad, for the patient whom the address names or the doctor chooses, and its signing. */
export function usePad(signer: Signer, onSigned: (signed: Signed) => void) {
  const asked = useSearchParams()[0].get("patientId") ?? "";
  const form = useDraft<PadDraft>({ ...EMPTY_PAD, patientId: asked });
  const { draft, change } = form;
  const patient = usePatient(draft.patientId);
  const { book, busy } = useBooking();
  const choose = (patientId: string) => change(choosing(draft, patientId, FOR_NEXT_PATIENT));

  const [followed, setFollowed] = useState(asked);
  if (asked !== followed) {
    setFollowed(asked);
    if (asked) choose(asked);
  }

  function finalize() {
    if (!patient) return toast("Please select a registered patient first.", "err");
    if (draft.medicines.length === 0) return toast("Please add at least one medication to the prescription.", "err");
    const typed = draft.name.trim();
    if (typed) return toast(`${typed} is not on the prescription yet. Add it or clear its name, then sign.`, "err");
    book({
      write() {
        change({ savedFor: patient.id });
        return sign(useBiz.getState(), draft, patient, signer, todayISO());
      },
      reset(signed) {
        onSigned(signed);
        change(AFTER_SIGNING);
      },
    });
  }

  return { form, patient, choose, busy, finalize };
}
