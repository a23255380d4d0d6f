import { type ReactNode, useRef, useState } from "react";
import { FormField } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { platform, useBiz } from "@/store/useBiz";
import { usePractice } from "../parts/usePractice";
import type { Signer } from "./paperFields";

export interface Signing {
  /** On whose paper it is written. It has no `doctor` before one of several was chosen, and cannot be signed. */
  signer: Signer;
  /** The list of doctors, to stand beside the button that signs. */
  doctors: ReactNode;
  /** What that button says. It names the one of several who signs: this device may remember a colleague. */
  signAs: (words: string) => ReactNode;
  /** Goes to that list, and says there that a paper cannot go without. */
  askWho: () => void;
}

/** Who signs here. Where several doctors practise, a list asks, and this device remembers the answer. */
export function useSigner(unnamed?: string): Signing {
  const practice = usePractice(unnamed);
  const key = useBiz(({ activeBizId }) => `ravelkit.doctor.${activeBizId}`);
  const [chosenId, setChosenId] = useState(() => platform.storage.get(key) ?? "");
  const [isAsked, setAsked] = useState(false);
  const list = useRef<HTMLSelectElement>(null);
  function askWho() {
    setAsked(true);
    list.current?.focus();
  }
  const all = practice.config?.doctors ?? [];
  if (all.length < 2) return { signer: practice, doctors: null, signAs: (words) => words, askWho };

  const chosen = all.find(({ id }) => id === chosenId);
  const { name: doctor = "", degrees = "", regNumber = "" } = chosen ?? {};
  return {
    signer: { ...practice, doctor, degrees, regNumber },
    askWho,
    signAs: (words) => (
      <span className="grid min-w-0 leading-tight">
        <span className="cut">{words}</span>
        {doctor && <span className="cut text-xs font-medium"> as {doctor}</span>}
      </span>
    ),
    doctors: (
      <FormField label="Doctor" error={isAsked && !doctor && "Choose the doctor who signs."}>
        <Select
          ref={list}
          options={[{ value: "", label: "—" }, ...all.map(({ id, name }) => ({ value: id, label: name }))]}
          value={chosen?.id ?? ""}
          onChange={(id) => {
            setChosenId(id);
            platform.storage.set(key, id);
          }}
        />
      </FormField>
    ),
  };
}
