import { IndianRupee } from "lucide-react";
import { useMemo, useState } from "react";
import { fmtDate, todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import type { Typed } from "@/base/figures";
import { idOf, indexById } from "@/base/lists";
import { inr } from "@/base/money";
import { asOptions } from "@/kit/asOptions";
import { Btn } from "@/kit/Btn";
import { ChoiceField } from "@/kit/Choice";
import { Empty } from "@/kit/Empty";
import { ListField } from "@/kit/fields";
import { NumberField } from "@/kit/NumberInput";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { RemoveButton } from "@/kit/RemoveButton";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { AddDialog, type Opening } from "../parts/AddDialog";
import { byName, stillOffered } from "../parts/wording";
import { type Account, latestFees, marksOf, payersOf, typedFee } from "./coaching";

/** The latest payments, or all. They outlive their student. */
export function FeeList() {
  const fees = useBiz((state) => state.fees);
  const pupils = useBiz((state) => state.students);
  const students = indexById(pupils);
  const marks = useMemo(() => marksOf(pupils), [pupils]);
  const [showsAll, setShowsAll] = useState(false);
  const shown = useMemo(() => latestFees(fees, showsAll ? fees.length : undefined), [fees, showsAll]);
  return (
    <>
      <PageList
        label="Fees"
        items={shown}
        keyOf={idOf}
        empty={<Empty icon={<IndianRupee />} title="No fees collected" sub="Record every payment here." />}
      >
        {({ id, studentId, date, mode, note, amount }) => (
          <RecordRow
            title={inOneLine(students.get(studentId)?.name ?? "Student", marks.get(studentId))}
            facts={inOneLine(fmtDate(date), mode, note)}
            figure={<b className="money pos">+ {inr(amount)}</b>}
            end={
              <RemoveButton
                tone="icon"
                label="Delete fee"
                question={`Delete the ${inr(amount)} that ${students.get(studentId)?.name ?? "a former student"} paid?`}
                onRemove={() => useBiz.getState().deleteFee(id)}
              />
            }
          />
        )}
      </PageList>
      {shown.length < fees.length && (
        <Btn tone="quiet" onClick={() => setShowsAll(true)}>
          Show all payments ({fees.length})
        </Btn>
      )}
    </>
  );
}

const MODES = asOptions<string>(["Cash", "UPI", "Bank"]);
const BLANK = { studentId: "", amount: undefined as Typed, mode: "Cash", note: "" };

/** The form for a payment. More than is due is accepted. */
export function FeeDialog({ accounts, ...opening }: Opening & { accounts: readonly Account[] }) {
  const t = useT();
  const students = useMemo(
    () => byName("Pick student…", opening.open ? payersOf(accounts) : []),
    [accounts, opening.open],
  );

  function feeOf({ studentId, amount, mode, note }: typeof BLANK) {
    if (!stillOffered(studentId, accounts) || typedFee(amount) <= 0) return undefined;
    return { studentId, amount: typedFee(amount), date: todayISO(), mode, note: note.trim() };
  }

  return (
    <AddDialog
      {...opening}
      title="Collect fee"
      saveLabel="Save payment"
      blank={BLANK}
      recordOf={feeOf}
      onAdd={useBiz.getState().addFee}
    >
      {({ draft, change, field }) => (
        <>
          <ListField
            label="Student"
            className="span-all"
            options={students}
            data-autofocus
            value={draft.studentId}
            // What was typed for one student is not another's.
            onChange={(studentId) => change({ ...(draft.studentId && { amount: undefined, note: "" }), studentId })}
          />
          <NumberField label="Amount ₹" placeholder="0" className="span-all" {...field("amount")} />
          <div className="span-all">
            <ChoiceField label={t("mode_word")} options={MODES} columns={3} {...field("mode")} />
          </div>
          <TextField
            label={t("ex_note_optional")}
            placeholder="e.g. March fees"
            className="span-all"
            {...field("note")}
          />
        </>
      )}
    </AddDialog>
  );
}
