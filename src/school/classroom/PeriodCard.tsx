import { useState } from "react";
import { Card } from "@/kit/Card";
import { Chip } from "@/kit/Chip";
import { Modal } from "@/kit/Modal";
import { Row } from "@/kit/Row";
import { PeriodStepper } from "@/kit/Stepper";
import { useT } from "@/language/useT";
import { DAY_NAMES } from "@/store/school/week";
import { useBiz } from "@/store/useBiz";
import { schoolWeek } from "./classroom";
import { Initials, TeacherIdCard } from "./IdCard";

/** What a section is taught in a chosen period, and by whom. */
export function PeriodCard({ sectionId }: { sectionId: string }) {
  const t = useT();
  const { days, firstDay, periods } = schoolWeek(useBiz((state) => state.schoolTiming));
  const timetable = useBiz((state) => state.timetable);
  const [day, setDay] = useState(firstDay);
  const [period, setPeriod] = useState(1);
  const [shownId, setShownId] = useState<string | null>(null);
  const lesson = timetable.find(
    (entry) => entry.sectionId === sectionId && entry.day === day && entry.period === period && !entry.isBreak,
  );
  const subject = useBiz((state) => state.subjects.find(({ id }) => id === lesson?.subjectId));
  const teacher = useBiz((state) => state.staff.find(({ id }) => id === lesson?.teacherId));

  return (
    <Card pad="none" className="rows overflow-clip">
      <div className="flex flex-wrap items-center justify-between gap-3 p-(--card-pad) max-sm:*:w-full">
        <div className="flex flex-wrap gap-1 max-sm:*:grow max-sm:*:justify-center max-sm:*:px-2">
          {days.map((each) => (
            <Chip key={each} active={each === day} onClick={() => setDay(each)}>
              {DAY_NAMES[each]}
            </Chip>
          ))}
        </div>
        <PeriodStepper
          label="Period"
          previous={t("sr_prev_period")}
          next={t("sr_next_period")}
          onStep={(step) => setPeriod(((period - 1 + step + periods) % periods) + 1)}
        >
          <output className="min-w-24 grow self-center text-center font-bold">Period {period}</output>
        </PeriodStepper>
        <output className="line-clamp-4 w-full wrap-anywhere">
          {subject || teacher ? (
            <>
              <b>{subject?.name ?? "Class"}</b> · {teacher?.name ?? "teacher TBD"}
            </>
          ) : (
            <span className="muted">{t(timetable.length === 0 ? "sr_tt_unset" : "sr_no_teacher_period")}</span>
          )}
        </output>
      </div>
      {teacher ? (
        <Row
          as="button"
          start={<Initials name={teacher.name} />}
          title={teacher.name}
          sub={t("sr_id_card")}
          onClick={() => setShownId(teacher.id)}
        />
      ) : (
        <p className="row muted">
          <span
            className="avatar size-11 border border-dashed border-line-2 bg-transparent text-base text-inherit"
            aria-hidden="true"
          >
            ?
          </span>
          {t("sr_no_teacher_period")}
        </p>
      )}
      {shownId && (
        <Modal open title={t("sr_teacher_id")} onClose={() => setShownId(null)}>
          <TeacherIdCard staffId={shownId} />
        </Modal>
      )}
    </Card>
  );
}
