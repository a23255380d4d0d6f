import { Users } from "lucide-react";
import { inOneLine } from "@/base/dotted";
import { groupBy, idOf } from "@/base/lists";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { AddDialog, type Opening } from "../parts/AddDialog";
import { DeleteButton } from "../parts/buttons";

/** The batches, each with its hours and its size. */
export function BatchList() {
  const batches = useBiz((state) => state.batches);
  const students = useBiz((state) => state.students);
  const members = groupBy(students, ({ batchId }) => batchId);
  return (
    <PageList
      label="Batches"
      items={batches}
      keyOf={idOf}
      empty={<Empty icon={<Users />} title="No batches yet" sub="Morning/evening batches with timings." />}
    >
      {({ id, name, timing, days }) => (
        <RecordRow
          title={name}
          facts={inOneLine(timing, days, `${members.get(id)?.length ?? 0} students`)}
          end={<DeleteButton label="Delete batch" onClick={() => useBiz.getState().deleteBatch(id)} />}
        />
      )}
    </PageList>
  );
}

const BLANK = { name: "", timing: "", days: "" };

const batchOf = ({ name, timing, days }: typeof BLANK) =>
  name.trim() ? { name: name.trim(), timing: timing.trim(), days: days.trim() } : undefined;

/** The form for a new batch. */
export function BatchDialog(opening: Opening) {
  const t = useT();
  return (
    <AddDialog
      {...opening}
      title="Add batch"
      saveLabel="Save batch"
      blank={BLANK}
      recordOf={batchOf}
      onAdd={useBiz.getState().addBatch}
    >
      {({ field }) => (
        <>
          <TextField
            label="Batch name"
            placeholder="e.g. Morning 7AM"
            className="span-all"
            data-autofocus
            {...field("name")}
          />
          <TextField label="Timing" placeholder="e.g. 7–9 AM" {...field("timing")} />
          <TextField label={t("la_col_days")} placeholder="e.g. Mon–Sat" {...field("days")} />
        </>
      )}
    </AddDialog>
  );
}
