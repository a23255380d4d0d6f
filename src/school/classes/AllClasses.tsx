import { GraduationCap, Plus, Search } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { Modal } from "@/kit/Modal";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import type { SchoolClass } from "@/store/records/school";
import { useBiz } from "@/store/useBiz";
import { ClassForm } from "./ClassForm";
import { Island } from "./Island";
import { type ClassFigures, isFound } from "./roll";
import { RollCard, RollCards } from "./RollCard";
import { useActiveTeachers } from "./useActiveTeachers";

interface AllClassesProps {
  isPage: boolean;
  roll: ClassFigures[];
  query: string;
  setQuery: (query: string) => void;
  onOpen: (classId: string) => void;
}

/** Every class as a card. */
export function AllClasses({ isPage, roll, query, setQuery, onOpen }: AllClassesProps) {
  const t = useT();
  const students = useBiz((state) => state.students.length);
  const deleteSchoolClass = useBiz((state) => state.deleteSchoolClass);
  const [form, setForm] = useState<{ initial?: SchoolClass } | null>(null);
  const found = roll.filter(({ schoolClass }) => isFound(query, schoolClass.name, schoolClass.stream));
  const stats = [
    { label: t("cl_title"), value: roll.length },
    { label: "Students", value: students },
    { label: t("st_filter_teachers"), value: useActiveTeachers().length },
  ];

  return (
    <>
      {isPage && <PageHead title={t("cl_title")} sub={t("cl_sub")} />}
      <Island stats={stats} query={query} setQuery={setQuery} placeholder={t("cl_search")}>
        <Btn icon={<Plus />} onClick={() => setForm({})}>
          {t("cl_add_class")}
        </Btn>
      </Island>
      {roll.length === 0 ? (
        <Empty icon={<GraduationCap />} title={t("cl_none")} sub="+ Add Class — Nursery to Class 12, any stream." />
      ) : found.length === 0 ? (
        <Empty icon={<Search />} title={t("cl_no_match")} sub={`Nothing named "${query}".`} />
      ) : (
        <>
          <RollCards label={t("cl_title")}>
            {found.map(({ schoolClass, ...figures }) => (
              <RollCard
                key={schoolClass.id}
                name={schoolClass.name}
                detail={schoolClass.stream}
                onOpen={() => onOpen(schoolClass.id)}
                onEdit={() => setForm({ initial: schoolClass })}
                deleteLabel={t("cl_delete_class")}
                deleteQuestion={`Delete ${schoolClass.name}? Its sections + timetable go too.`}
                onDelete={() => deleteSchoolClass(schoolClass.id)}
              >
                <ClassFacts {...figures} />
              </RollCard>
            ))}
          </RollCards>
          <p className="small text-center">
            {students} on roll across {roll.length} classes
          </p>
        </>
      )}
      {form && (
        <Modal open title={t(form.initial ? "cl_edit_class" : "cl_new_class")} onClose={() => setForm(null)}>
          <ClassForm initial={form.initial} onDone={() => setForm(null)} />
        </Modal>
      )}
    </>
  );
}

function ClassFacts({ students, sections, teachers, performance }: Omit<ClassFigures, "schoolClass">) {
  const t = useT();
  const facts = {
    Students: students,
    Sections: sections.length,
    Teachers: teachers,
    Performance: performance === null ? "—" : `${performance}%`,
  };
  return (
    <div className="grid grid-cols-2 gap-x-3 gap-y-1 text-sm text-ink-2">
      {Object.entries(facts).map(([name, figure]) => (
        <p key={name}>
          {name}: <b className="text-ink">{figure}</b>
        </p>
      ))}
      {performance === null && <p className="small col-start-2">{t("cl_no_perf")}</p>}
    </div>
  );
}
