import { Check, TriangleAlert, WandSparkles } from "lucide-react";
import { useState } from "react";
import { counted } from "@/base/counted";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { ListField } from "@/kit/fields";
import { InfoNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { useSchool } from "../useSchool";
import { lostPeriods, regenerate, type Regenerated } from "./regenerate";

/** Fills the timetable at one press, and says what did not fit. */
export function GeneratePanel() {
  const t = useT();
  const { classes, sections, subjects, teachers } = useSchool();
  const timing = useBiz((state) => state.schoolTiming);
  const [chosenId, setChosenId] = useState("");
  const [result, setResult] = useState<Regenerated>();
  /** How many periods would go, while that is asked about. */
  const [lost, setLost] = useState(0);
  const classId = classes.some(({ id }) => id === chosenId) ? chosenId : "";
  const isReady =
    timing !== null && subjects.length > 0 && sections.length > 0 && teachers.some(({ status }) => status === "active");

  function generate(isAgreed = false) {
    if (!timing) return;
    const { timetable, setTimetable } = useBiz.getState();
    const made = regenerate({ sections, subjects, teachers, timing, timetable }, classId);
    const losing = isAgreed ? 0 : lostPeriods(timetable, made.timetable).length;
    setLost(losing);
    if (losing > 0) return;
    setTimetable(made.timetable);
    setResult(made);
  }

  function choose(id: string) {
    setChosenId(id);
    setResult(undefined);
  }

  const scopes = [
    { value: "", label: `All sections (${sections.length})` },
    ...classes.map(({ id, name }) => ({ value: id, label: `${name} only` })),
  ];
  return (
    <>
      <Card as="section">
        <SectionHead
          title={t("tt_auto_generate")}
          sub="Constraint scheduler: no double-booking, availability + breaks respected, load spread. Locked periods stay fixed."
        />
        <div className="grid items-end gap-3 sm:grid-cols-[20rem_auto] sm:justify-start">
          <ListField label="Scope" value={classId} onChange={choose} options={scopes} />
          <Btn icon={<WandSparkles />} disabled={!isReady} onClick={() => generate()}>
            {t("tt_generate")}
          </Btn>
        </div>
        {!isReady && <InfoNote className="mt-3">{t("tt_need")}</InfoNote>}
      </Card>
      {result && <Result {...result} />}
      <ConfirmDialog
        open={lost > 0}
        onClose={() => setLost(0)}
        onConfirm={() => generate(true)}
        title="Replace this timetable?"
        body={`${counted(lost, "period")} without a lock would go. Lock what must stay.`}
        confirmLabel={t("tt_generate")}
        danger
      />
    </>
  );
}

function Result({ placed, unmet }: Regenerated) {
  const t = useT();
  const { sectionName } = useSchool();
  return (
    <Card as="section" className="grid gap-3">
      <h2 className="title">
        <output>{placed} periods placed</output>
      </h2>
      {unmet.length === 0 ? (
        <p className="text-pos flex items-center gap-2">
          <Check />
          {t("tt_all_ok")}
        </p>
      ) : (
        <ul className="grid gap-3">
          {unmet.map(({ classId, sectionId, subjectId, subjectName, missing, reason }) => (
            <li key={`${sectionId} ${subjectId}`} className="flex gap-2">
              <TriangleAlert className="text-warn" />
              <div className="min-w-0 wrap-anywhere">
                <b>{`${sectionName(classId, sectionId)} · ${subjectName}: ${missing} short`}</b>
                <p className="small">{reason}</p>
              </div>
            </li>
          ))}
        </ul>
      )}
    </Card>
  );
}
