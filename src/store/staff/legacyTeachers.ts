import { uid } from "@/base/ids";
import { changeWhere } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Staff } from "../records/staff";
import { staffColor } from "./colors";

/** A teacher as older documents kept it, in a list of its own. */
interface LegacyTeacher {
  id: string;
  name: string;
  phone?: string;
  status?: Staff["status"];
  subjectIds?: string[];
  classIds?: string[];
  availableDays?: number[];
  unavailableSlots?: string[];
}

type School = Pick<BusinessDocument, "staff" | "teachers" | "sections" | "subjects" | "timetable">;

const sameName = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase();

/**
 * Makes staff members of the teachers of an older document, unless a teacher of that name is there already. Sections,
 * subjects and the timetable then name the staff member.
 */
export function takeOverTeachers({ staff, teachers, sections, subjects, timetable }: School, today: string): School {
  const known = staff.filter((member) => member.kind === "teacher");
  const added: Staff[] = [];
  const newIds = new Map<string, string>();

  for (const teacher of teachers as unknown as LegacyTeacher[]) {
    let member = known.find(({ name }) => sameName(name, teacher.name ?? ""));
    if (!member) {
      member = toMember(teacher, staffColor(staff.length + added.length), today);
      added.push(member);
    }
    newIds.set(teacher.id, member.id);
  }

  const moved = (id?: string) => id !== undefined && newIds.has(id);
  const current = (id: string) => newIds.get(id) ?? id;
  return {
    teachers: [],
    staff: added.length ? [...staff, ...added] : staff,
    sections: changeWhere(
      sections,
      (section) => moved(section.classTeacherId),
      (section) => ({ ...section, classTeacherId: current(section.classTeacherId!) }),
    ),
    subjects: changeWhere(
      subjects,
      (subject) => Boolean(subject.teacherIds?.some(moved)),
      (subject) => ({ ...subject, teacherIds: subject.teacherIds.map(current) }),
    ),
    timetable: changeWhere(
      timetable,
      (entry) => moved(entry.teacherId),
      (entry) => ({ ...entry, teacherId: current(entry.teacherId!) }),
    ),
  };
}

function toMember(teacher: LegacyTeacher, color: string, today: string): Staff {
  return {
    id: uid("st"),
    name: teacher.name,
    phone: teacher.phone || "",
    email: "",
    post: "Teacher",
    gender: "other",
    avatar: "",
    photo: "",
    salaryType: "monthly",
    salary: 0,
    joiningDate: today,
    status: teacher.status ?? "active",
    color,
    loginEmail: "",
    pinHash: "",
    perms: [],
    kind: "teacher",
    subjectIds: teacher.subjectIds ?? [],
    classIds: teacher.classIds ?? [],
    sectionIds: [],
    responsibilities: ["Subject Teacher"],
    availableDays: teacher.availableDays ?? [1, 2, 3, 4, 5, 6],
    unavailableSlots: teacher.unavailableSlots ?? [],
  };
}
