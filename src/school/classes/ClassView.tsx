import { GraduationCap, Plus } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { Modal } from "@/kit/Modal";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import type { Section } from "@/store/records/school";
import { isThere, teachersOf } from "@/store/school/week";
import { useBiz } from "@/store/useBiz";
import { WayBack } from "../classroom/WayBack";
import { Island } from "./Island";
import { type ClassFigures, isFound } from "./roll";
import { RollCard, RollCards } from "./RollCard";
import { SectionForm } from "./SectionForm";

interface ClassViewProps {
  isPage: boolean;
  figures: ClassFigures;
  query: string;
  setQuery: (query: string) => void;
  onOpen: (sectionId: string) => void;
  onBack: () => void;
}

/** One class with its sections. */
export function ClassView({ isPage, figures, query, setQuery, onOpen, onBack }: ClassViewProps) {
  const t = useT();
  const staff = useBiz((state) => state.staff);
  const deleteSection = useBiz((state) => state.deleteSection);
  const [form, setForm] = useState<{ initial?: Section } | null>(null);
  const { id, name, stream } = figures.schoolClass;
  const title = stream ? `${name} · ${stream}` : name;
  const found = figures.sections.filter(({ section }) => isFound(query, section.name, section.room));
  function teacherOf({ classTeacherId }: Section) {
    const teacher = (isPage ? staff.filter(isThere) : teachersOf(staff)).find((member) => member.id === classTeacherId);
    return teacher ? `Class teacher: ${teacher.name}` : t("cl_no_teacher");
  }
  const stats = [
    { label: "Sections", value: figures.sections.length },
    { label: "Students", value: figures.students },
  ];

  return (
    <>
      <WayBack onClick={onBack}>All classes</WayBack>
      {isPage ? (
        <PageHead
          title={<span className="line-clamp-4">{title}</span>}
          sub={`${found.length} sections · ${figures.students} students`}
        />
      ) : (
        <h2 className="title line-clamp-4 wrap-anywhere">{title}</h2>
      )}
      <Island stats={stats} query={query} setQuery={setQuery} placeholder={t("cl_search_sections")}>
        <Btn icon={<Plus />} onClick={() => setForm({})}>
          {t("cl_add_section")}
        </Btn>
      </Island>
      {found.length === 0 ? (
        <Empty
          icon={<GraduationCap />}
          title={t(isPage ? "cl_no_sections" : "sc_no_sections")}
          sub={t("cl_add_section_hint")}
        />
      ) : (
        <RollCards label="Sections">
          {found.map(({ section, students, performance }) => (
            <RollCard
              key={section.id}
              name={`Section ${section.name}`}
              onOpen={() => onOpen(section.id)}
              onEdit={() => setForm({ initial: section })}
              deleteLabel={t("cl_delete_section")}
              deleteQuestion={`Delete Section ${section.name}? Students stay, timetable entries for it go.`}
              onDelete={() => deleteSection(section.id)}
            >
              <div className="grid gap-1 text-sm text-ink-2 wrap-anywhere">
                <p className="line-clamp-4">
                  {teacherOf(section)} · Room {section.room || "—"}
                </p>
                <p>
                  {students} students · {performance === null ? t("cl_no_perf") : `${performance}% performance`}
                </p>
              </div>
            </RollCard>
          ))}
        </RollCards>
      )}
      {form && (
        <Modal open title={form.initial ? t("cl_edit_section") : `New section · ${name}`} onClose={() => setForm(null)}>
          <SectionForm classId={id} initial={form.initial} onDone={() => setForm(null)} />
        </Modal>
      )}
    </>
  );
}
