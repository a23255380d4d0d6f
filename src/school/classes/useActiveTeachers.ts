import { teachersOf } from "@/store/school/week";
import { useBiz } from "@/store/useBiz";

/** The teachers who are at work. */
export const useActiveTeachers = () =>
  teachersOf(useBiz((state) => state.staff)).filter(({ status }) => status === "active");
