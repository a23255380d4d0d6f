import { Plus, Users } from "lucide-react";
import { useMemo, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { InfoNote } from "@/kit/Note";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import type { Drafting } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { AdmitStudentForm, type NO_PUPIL } from "./AdmitStudentForm";
import { pupilsOf, tileText } from "./classroom";
import { Initials } from "./IdCard";
import { PeriodCard } from "./PeriodCard";
import { StudentDialog } from "./StudentDialog";
import { WayBack } from "./WayBack";

const TILE =
  "grid grid-cols-1 content-start justify-items-center gap-1.5 rounded-lg p-2 text-center text-xs font-semibold hover:bg-soft";

interface ClassroomViewProps {
  sectionId: string;
  /** The pupil who is being admitted, perhaps to another section after all. */
  admission: Drafting<typeof NO_PUPIL>;
  onBack: () => void;
}

/** One section: its lessons period by period, and its pupils. */
export function ClassroomView({ sectionId, admission, onBack }: ClassroomViewProps) {
  const t = useT();
  const section = useBiz((state) => state.sections.find(({ id }) => id === sectionId));
  const className = useBiz((state) => state.schoolClasses.find(({ id }) => id === section?.classId)?.name ?? "");
  const hasTiming = useBiz((state) => Boolean(state.schoolTiming));
  const students = useBiz((state) => state.students);
  const pupils = useMemo(() => pupilsOf(students, sectionId), [students, sectionId]);
  const [isAdmitting, setAdmitting] = useState(false);
  const [shownId, setShownId] = useState<string | null>(null);
  const shown = pupils.find(({ id }) => id === shownId);
  if (!section) return <Empty title={t("sr_section_missing")} sub={t("sr_section_deleted")} />;

  return (
    <>
      <WayBack onClick={onBack}>Sections</WayBack>
      <PageHead
        title={<span className="line-clamp-4">{`${className} · Section ${section.name}`}</span>}
        sub={<span className="line-clamp-2">{`Room ${section.room || "—"} · ${pupils.length} students`}</span>}
      />
      {!hasTiming && (
        <InfoNote>Timetable not configured yet — set school timing under Timetable tab for real periods.</InfoNote>
      )}
      <PeriodCard sectionId={sectionId} />
      {pupils.length === 0 && <Empty icon={<Users />} title={t("sr_no_students")} sub={t("sr_tap_add_first")} />}
      <Card as="section" pad="sm" aria-label="Students" className="grid grid-cols-[repeat(auto-fill,minmax(6rem,1fr))]">
        <button type="button" className={`${TILE} text-accent`} onClick={() => setAdmitting(true)}>
          <span className="avatar size-11 bg-accent text-surface">
            <Plus />
          </span>
          {t("sr_add_student")}
        </button>
        {pupils.map((pupil) => (
          <button key={pupil.id} type="button" className={TILE} onClick={() => setShownId(pupil.id)}>
            <Initials name={pupil.name} />
            <span className="cut max-w-full">{tileText(pupil)}</span>
          </button>
        ))}
      </Card>
      {pupils.length > 0 && (
        <Btn tone="ghost" className="sm:justify-self-start" onClick={() => setAdmitting(true)}>
          + Admit another student
        </Btn>
      )}
      <AdmitStudentForm
        {...{ section, className }}
        {...admission}
        open={isAdmitting}
        onClose={() => setAdmitting(false)}
      />
      {shown && <StudentDialog student={shown} onClose={() => setShownId(null)} />}
    </>
  );
}
