import { useState } from "react";
import { counted } from "@/base/counted";
import { Btn } from "@/kit/Btn";
import { Fold } from "@/kit/Fold";
import type { RowNote } from "./rows/listRows";

/** A wrong column gives every row of the file a note. */
const PORTION = 200;

/** The rows that were left out, then those that were not taken as they stand. */
export function RowNotes({ notes }: { notes: readonly RowNote[] }) {
  const [shown, setShown] = useState(PORTION);
  const errors = notes.filter(({ isError }) => isError);
  const all = errors.concat(notes.filter(({ isError }) => !isError));
  if (all.length === 0) return null;

  return (
    <Fold
      title={`${counted(errors.length, "error")} · ${counted(all.length - errors.length, "note")}`}
      open={errors.length > 0}
    >
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard must be able to scroll it */}
      <ul className="small mb-3 grid max-h-64 gap-1 overflow-y-auto wrap-anywhere" tabIndex={0}>
        {all.slice(0, shown).map(({ row, msg, isError }) => (
          <li key={`${row} ${msg}`} className={isError ? "neg" : undefined}>
            Row {row}: {msg}
            {isError && " (not imported)"}
          </li>
        ))}
        {all.length > shown && (
          <li>
            <Btn tone="quiet" onClick={() => setShown(shown * 2)}>
              Show more
            </Btn>
          </li>
        )}
      </ul>
    </Fold>
  );
}
