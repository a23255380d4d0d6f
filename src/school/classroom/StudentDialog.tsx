import { Trash2 } from "lucide-react";
import { useState } from "react";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Modal } from "@/kit/Modal";
import { useT } from "@/language/useT";
import type { Student } from "@/store/records/school";
import { useBiz } from "@/store/useBiz";
import { StudentIdCard } from "./IdCard";
import { feesPaidBy } from "./idCards";

/** A pupil's ID card, and the way to take the pupil off the roll. */
export function StudentDialog({ student, onClose }: { student: Student; onClose: () => void }) {
  const t = useT();
  const [isAsking, setAsking] = useState(false);
  const paid = feesPaidBy(
    student.id,
    useBiz((state) => state.fees),
  );

  function remove() {
    useBiz.getState().deleteStudent(student.id);
    onClose();
  }

  return (
    <Modal open title={t("sr_student_id")} onClose={onClose}>
      <StudentIdCard student={student} />
      <Btn tone="ghost" className="btn-wide mt-3 text-neg" icon={<Trash2 />} onClick={() => setAsking(true)}>
        {t("sr_remove_student")}
      </Btn>
      <ConfirmDialog
        open={isAsking}
        danger
        title={`Remove ${student.name} from this section?`}
        body={
          <>
            The student's whole record is deleted.{paid > 0 && ` The ${inr(paid)} paid in fees stay, without the name.`}
          </>
        }
        confirmLabel={t("sr_remove_student")}
        onClose={() => setAsking(false)}
        onConfirm={remove}
      />
    </Modal>
  );
}
