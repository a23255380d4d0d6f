import { useState } from "react";
import { inOneLine } from "@/base/dotted";
import { Segmented } from "@/kit/Segmented";
import { Unsaved } from "@/kit/Unsaved";
import { useBiz } from "@/store/useBiz";
import { writtenIn } from "../papers/nextPatient";
import { onPaper } from "../papers/paperFields";
import { ClinicAccessGuard } from "../parts/ClinicAccessGuard";
import { ClinicHead } from "../parts/ClinicHead";
import { usePractice } from "../parts/usePractice";
import { RxHistory } from "./RxHistory";
import { RxDialog } from "./RxPaper";
import type { Signed } from "./signing";
import { usePad } from "./usePad";
import { WritePad } from "./WritePad";

/** The page /prescriptions: the pad, and all that was ever written on it. */
export function PrescriptionsPage() {
  return (
    <ClinicAccessGuard why="The Digital Rx Pad app is isolated to healthcare practices.">
      <Prescriptions />
    </ClinicAccessGuard>
  );
}

function Prescriptions() {
  const signer = onPaper(usePractice());
  const count = useBiz((state) => state.clinicPrescriptions.length);
  const [tab, setTab] = useState("write");
  const [search, setSearch] = useState("");
  const [shown, setShown] = useState<Signed>();
  const pad = usePad(signer, setShown);
  const { name, doctor, degrees, regNumber } = signer;
  const tabs = [
    { value: "write", label: "Write New Rx" },
    { value: "history", label: `Rx History (${count})` },
  ];

  return (
    <>
      <ClinicHead
        title="Digital Prescription Pad (Rx)"
        badge="E-Prescribing Active"
        sub={inOneLine(name, degrees ? `${doctor} (${degrees})` : doctor, regNumber && `Council Reg: ${regNumber}`)}
        action={<Segmented label="Prescriptions" value={tab} onChange={setTab} options={tabs} />}
      />
      {tab === "write" ? (
        <WritePad {...pad} />
      ) : (
        <RxHistory search={search} onSearch={setSearch} onOpen={(rx) => setShown({ rx, shortfalls: [] })} />
      )}
      <Unsaved
        key={pad.form.draft.savedFor}
        draft={writtenIn(pad.form.draft)}
        busy={pad.busy}
        question="Discard this prescription?"
      />
      {shown && <RxDialog {...shown} onClose={() => setShown(undefined)} />}
    </>
  );
}
