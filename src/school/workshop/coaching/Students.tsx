import { GraduationCap } from "lucide-react";
import { todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import type { Typed } from "@/base/figures";
import { telLink } from "@/base/links";
import { idOf, indexById } from "@/base/lists";
import { inr } from "@/base/money";
import { phoneDigits } from "@/base/phones";
import { digitsUpTo } from "@/base/typed";
import { Badge } from "@/kit/Badge";
import { Empty } from "@/kit/Empty";
import { ListField } from "@/kit/fields";
import { NumberField } from "@/kit/NumberInput";
import { PageList } from "@/kit/PageList";
import { PhoneField } from "@/kit/PhoneInput";
import { RecordRow } from "@/kit/RecordRow";
import { RemoveButton } from "@/kit/RemoveButton";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { AddDialog, type Opening } from "../parts/AddDialog";
import { ChatLink } from "../parts/buttons";
import { byName, stillOffered } from "../parts/wording";
import { type Account, classOf, feeReminder, typedFee } from "./coaching";

/** The students, each with what is due and the ways to reach the parent. */
export function StudentList({ accounts }: { accounts: readonly Account[] }) {
  const batches = indexById(useBiz((state) => state.batches));
  return (
    <PageList
      label="Students"
      items={accounts}
      keyOf={idOf}
      rowHeights={[120, 75]}
      empty={
        <Empty
          icon={<GraduationCap />}
          title="No students yet"
          sub="Add name, class, parent details — fees track hogi."
        />
      }
    >
      {(account) => <StudentRow account={account} batch={batches.get(account.batchId ?? "")?.name} />}
    </PageList>
  );
}

function StudentRow({ account, batch }: { account: Account; batch?: string }) {
  const t = useT();
  const { id, name, age, school, parent, parentPhone, due, paid } = account;
  return (
    <RecordRow
      title={name}
      facts={
        <>
          {inOneLine(classOf(account), age && `${age}y`, school, batch)}
          <span className="block">{inOneLine(parent, parentPhone)}</span>
        </>
      }
      end={
        <RemoveButton
          tone="icon"
          label="Delete student"
          question={
            paid > 0 ? `Delete ${name}, who has paid ${inr(paid)}? The fees stay, without the name.` : undefined
          }
          onRemove={() => useBiz.getState().deleteStudent(id)}
        />
      }
      actions={
        <>
          <Badge tone={due > 0 ? "red" : "green"} className="me-1 self-center sm:order-last">
            {due > 0 ? `${inr(due)} due` : "Fees clear"}
          </Badge>
          {parentPhone && due > 0 && (
            <ChatLink phone={parentPhone} text={feeReminder(account)}>
              {t("remind")}
            </ChatLink>
          )}
          {parentPhone && (
            <a className="btn btn-quiet" href={telLink(parentPhone)}>
              Call
            </a>
          )}
        </>
      }
    />
  );
}

const BLANK = {
  name: "",
  age: "",
  className: "",
  feeTotal: undefined as Typed,
  school: "",
  parent: "",
  parentPhone: "",
  batchId: "",
};

/** The form for a new student. */
export function StudentDialog(opening: Opening) {
  const t = useT();
  const batches = useBiz((state) => state.batches);
  const studentOf = (draft: typeof BLANK) => ({
    ...draft,
    name: draft.name.trim(),
    className: draft.className.trim(),
    school: draft.school.trim(),
    parent: draft.parent.trim(),
    batchId: stillOffered(draft.batchId, batches),
    feeTotal: typedFee(draft.feeTotal),
    createdDate: todayISO(),
  });

  return (
    <AddDialog
      {...opening}
      title={t("sr_add_student")}
      saveLabel="Save student"
      blank={BLANK}
      recordOf={(draft) => (draft.name.trim() ? studentOf(draft) : undefined)}
      onAdd={useBiz.getState().addStudent}
    >
      {({ field }) => (
        <>
          <TextField
            label={t("name")}
            placeholder={t("sr_student_name")}
            className="span-all"
            data-autofocus
            {...field("name")}
          />
          <TextField label="Age" placeholder="12" inputMode="numeric" clean={digitsUpTo(2)} {...field("age")} />
          <TextField label="Class" placeholder="8th" {...field("className")} />
          <NumberField label="Total fee ₹" placeholder="0" {...field("feeTotal")} />
          <TextField label={t("on_kind_school")} placeholder={t("on_school_name")} {...field("school")} />
          <TextField label={t("sr_parent_name")} placeholder="Parent" {...field("parent")} />
          <PhoneField label="Parent number" placeholder="Mobile" reads={phoneDigits} {...field("parentPhone")} />
          <ListField label="Batch" className="span-all" options={byName("No batch", batches)} {...field("batchId")} />
        </>
      )}
    </AddDialog>
  );
}
