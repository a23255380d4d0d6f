import { useMemo, useState } from "react";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { performances } from "@/store/school/performance";
import { useBiz } from "@/store/useBiz";
import { NO_PUPIL } from "../classroom/AdmitStudentForm";
import { ClassroomView } from "../classroom/ClassroomView";
import { AllClasses } from "./AllClasses";
import { ClassView } from "./ClassView";
import { rollOf } from "./roll";

/** The page /classes. */
export function ClassesPage() {
  return <ClassesList isPage />;
}

/** Leads from all classes to one class and on to a classroom. What is deleted while it is open sends one step back. */
export function ClassesList({ isPage = false }: { isPage?: boolean }) {
  const roll = useRoll();
  const [query, setQuery] = useState("");
  const [sectionQuery, setSectionQuery] = useState("");
  const [open, setOpen] = useState<{ classId?: string; sectionId?: string }>({});
  const { classId, sectionId } = open;
  // Held here, so that who was typed into the wrong section can be admitted to the right one.
  const admission = useDraft(NO_PUPIL);
  const figures = roll.find(({ schoolClass }) => schoolClass.id === classId);

  function openClass(id: string) {
    setSectionQuery("");
    setOpen({ classId: id });
  }

  const isInClassroom = sectionId && figures?.sections.some(({ section }) => section.id === sectionId);
  return (
    <>
      <Unsaved draft={admission.draft} question="Discard this student?" />
      {!figures ? (
        <AllClasses isPage={isPage} roll={roll} query={query} setQuery={setQuery} onOpen={openClass} />
      ) : isInClassroom ? (
        <ClassroomView sectionId={sectionId} admission={admission} onBack={() => setOpen({ classId })} />
      ) : (
        <ClassView
          isPage={isPage}
          figures={figures}
          query={sectionQuery}
          setQuery={setSectionQuery}
          onOpen={(id) => setOpen({ classId, sectionId: id })}
          onBack={() => setOpen({})}
        />
      )}
    </>
  );
}

function useRoll() {
  const classes = useBiz((state) => state.schoolClasses);
  const sections = useBiz((state) => state.sections);
  const students = useBiz((state) => state.students);
  const marks = useBiz((state) => state.marks);
  const attendance = useBiz((state) => state.studentAttendance);
  const judged = useMemo(() => performances(marks, attendance), [marks, attendance]);
  return useMemo(() => rollOf(classes, sections, students, judged), [classes, sections, students, judged]);
}
