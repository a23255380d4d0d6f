import { useMemo, useState } from "react";
import { DiscardQuestion } from "@/kit/DiscardQuestion";
import { Unsaved } from "@/kit/Unsaved";
import type { Drafting } from "@/kit/useDraft";
import { useIsTyped } from "@/kit/useIsTyped";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { isStillNamed } from "./findPatients";

interface Seat<Draft> {
  /** Whose desk it is; empty while no registered patient has it. */
  patientId: string;
  /** Another patient is looked for. Until one is found, the desk works for nobody. */
  isSearching: boolean;
  draft: Draft;
  /** The draft as it was opened or saved last. */
  saved: Draft;
}

interface DeskOptions<Draft> {
  /** Asked before something typed is thrown away: "Discard this prescription?" */
  question: string;
  /** For a dialog that keeps its text while closed: whether it is open. Opened again, it may be for another patient. */
  open?: boolean;
  /** The patient with whom it opens. */
  firstId?: string;
  /** The fields that a registered patient fills in. */
  brings?: (patient: Patient) => Partial<Draft>;
}

export type PatientDesk<Draft extends object> = ReturnType<typeof usePatientDesk<Draft>>;

/**
 * A desk that prepares something for one patient. All that it holds stands in its `draft` and belongs to that patient:
 * another one finds it `empty`, and the user is asked first if something was typed.
 */
export function usePatientDesk<Draft extends object>(
  empty: Draft,
  { question, open, firstId = "", brings }: DeskOptions<Draft>,
) {
  const patients = useBiz((state) => state.clinicPatients);
  const seatOf = (patientId: string, draft: Draft, saved = draft) => ({ patientId, isSearching: false, draft, saved });
  const withId = (id: string) => patients.find((each) => each.id === id);
  // The link to a deleted patient opens the desk for nobody: whoever is chosen then takes over what was typed.
  const [seat, setSeat] = useState<Seat<Draft>>(() => seatOf(withId(firstId)?.id ?? "", empty));
  const [next, setNext] = useState<Seat<Draft>>();
  const { patientId, isSearching, draft, saved } = seat;
  const isTyped = useIsTyped({ draft, saved });
  // Where patients need not be registered, their typed name is part of the draft.
  const { patientName = "" }: { patientName?: string } = draft;
  const owner = useMemo(() => patients.find(({ id }) => id === patientId), [patients, patientId]);

  const change = (fields: Partial<Draft>) => setSeat((now) => ({ ...now, draft: { ...now.draft, ...fields } }));
  const field: Drafting<Draft>["field"] = (key) => ({
    value: draft[key],
    onChange: (value) => setSeat((now) => ({ ...now, draft: { ...now.draft, [key]: value } })),
  });

  function giveTo(another: Seat<Draft>) {
    if (!isTyped) return setSeat(another);
    setSeat((now) => ({ ...now, isSearching: false }));
    setNext(another);
  }

  const clear = () => setSeat(seatOf("", empty));

  /** Chooses a patient by id, or nobody. */
  function choose(wantedId: string) {
    const patient = withId(wantedId);
    const id = patient?.id ?? "";
    const filledIn = patient && brings?.(patient);
    // Who was typed in by name may turn out to be registered.
    const isAnother = patientId ? id !== patientId : patient && !isStillNamed(patient, patientName);
    if (isAnother) giveTo(seatOf(id, { ...empty, ...filledIn }));
    else setSeat((now) => seatOf(id, { ...now.draft, ...filledIn }, { ...now.saved, ...filledIn }));
  }

  return {
    draft,
    change,
    field,
    choose,
    /** Whose desk it is. As `key`, it also empties what a browser keeps to itself, such as half a date. */
    patientId,
    /** Whom the desk works for, if registered. */
    patient: isSearching ? undefined : owner,
    picker: {
      /** The id of the chosen patient; empty for none. */
      value: isSearching ? "" : patientId,
      /** `isTypedOver` tells that the choice ended because another patient is looked for. */
      onChange: (patient: Patient | undefined, isTypedOver?: boolean) =>
        isTypedOver ? setSeat((now) => ({ ...now, isSearching: true })) : choose(patient?.id ?? ""),
    },
    /** Ties the field of a typed name to the desk. Over that of a registered patient, it is another one's. */
    name: {
      value: isSearching ? "" : patientName,
      onChange(typed: string) {
        const isSame = !patientId || (owner && !isSearching && isStillNamed(owner, typed));
        if (isSame) change({ ...draft, patientName: typed });
        else giveTo(seatOf("", { ...empty, patientName: typed }, empty));
      },
    },
    /** Says that these fields are saved as they are given. Another patient who has come meanwhile is left alone. */
    settle: (fields: Partial<Draft>) =>
      setSeat((now) =>
        now.patientId === patientId
          ? { ...now, draft: { ...now.draft, ...fields }, saved: { ...now.saved, ...fields } }
          : now,
      ),
    /** Makes room for whoever comes next. */
    clear,
    /** To be drawn beside the desk, also while that is closed. */
    guard: (
      <>
        <Unsaved draft={draft} saved={saved} question={question} open={open} onDiscard={clear} />
        <DiscardQuestion
          open={next !== undefined}
          title={question}
          onKeep={() => setNext(undefined)}
          onDiscard={() => {
            if (next) setSeat(next);
            setNext(undefined);
          }}
        />
      </>
    ),
  };
}
