/*
 * Turns changes to school records into updates of the shared state. Students, batches, fees and
 * marks go through a record list each, which does the adding and removing. Attendance is written
 * here directly, because its id is built from pupil and day instead of being handed out by a list.
 */
import { dropById } from "@/base/lists";
import { recordList, type New } from "../recordList";
import type { CoachingBatch, ExamMark, FeeEntry, Student } from "../records/school";
import type { Slice } from "../slice";

/** Students, their coaching groups, fees, marks and attendance. */
export interface StudentActions {
  addStudent(student: New<Student>): void;
  updateStudent(id: string, patch: Partial<Student>): void;
  deleteStudent(id: string): void;
  addBatch(batch: New<CoachingBatch>): void;
  deleteBatch(id: string): void;
  addFee(fee: New<FeeEntry>): void;
  deleteFee(id: string): void;
  addMark(mark: New<ExamMark>): void;
  deleteMark(id: string): void;
  /** Marks a student's day, in place of an earlier mark. */
  markStudentAttendance(studentId: string, date: string, status: string): void;
}

export const studentActions = (slice: Slice): StudentActions => {
  const students = recordList(slice, "students", "stu");
  const batches = recordList(slice, "batches", "bat");
  const fees = recordList(slice, "fees", "fee");
  const marks = recordList(slice, "marks", "mrk");

  return {
    // The list's add returns a value; void drops it, since these actions promise none.
    addStudent: (student) => void students.add(student),
    updateStudent: students.update,
    deleteStudent: students.remove,
    addBatch: (batch) => void batches.add(batch),
    deleteBatch: batches.remove,
    addFee: (fee) => void fees.add(fee),
    deleteFee: fees.remove,
    addMark: (mark) => void marks.add(mark),
    deleteMark: marks.remove,
    markStudentAttendance(studentId, date, status) {
      // One pupil and one day give one id, so marking the day again finds the earlier mark and
      // replaces it.
      const id = `sa_${studentId}_${date}`;
      slice.set((state) => ({
        studentAttendance: [...dropById(state.studentAttendance, id), { id, studentId, date, status }],
      }));
      // This action changes the state without a record list, so it has to ask for the save itself.
      slice.scheduleSave();
    },
  };
};
