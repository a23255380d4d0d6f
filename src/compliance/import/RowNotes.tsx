import { counted } from "@/base/counted";
import { Fold } from "@/kit/Fold";
import { VirtualList } from "@/kit/VirtualList";
import type { RowNote } from "./rows/listRows";

/** The rows that were left out, then those that were not taken as they stand. A wrong column gives every row of the file one. */
export function RowNotes({ notes }: { notes: readonly RowNote[] }) {
  const errors = notes.filter(({ isError }) => isError);
  const all = errors.concat(notes.filter(({ isError }) => !isError));
  if (all.length === 0) return null;

  return (
    <Fold
      title={`${counted(errors.length, "error")} · ${counted(all.length - errors.length, "note")}`}
      open={errors.length > 0}
    >
      <div className="small mb-3 max-h-64 overflow-y-auto wrap-anywhere" data-scrolls tabIndex={0}>
        <VirtualList items={all} keyOf={({ row, msg }) => `${row} ${msg}`} rowHeight={25}>
          {({ row, msg, isError }) => (
            <p className={isError ? "neg py-0.5" : "py-0.5"}>
              Row {row}: {msg}
              {isError && " (not imported)"}
            </p>
          )}
        </VirtualList>
      </div>
    </Fold>
  );
}
