/*
 * Lists the found entries in pages, with the details of the open one under its row and the
 * question before an undo. Rows come from the entries passed in, which may include the server's,
 * while the undo state is looked up in the device's own log. A press on Undo in the details stores
 * the entry here, and that opens the question.
 */
import { History } from "lucide-react";
import { useMemo, useState } from "react";
import { indexById } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import type { AuditEntry } from "@/store/records/activity";
import { useBiz } from "@/store/useBiz";
import { type ActivityFilter, NO_FILTER } from "./activityFilter";
import { EntryDetails } from "./EntryDetails";
import { EntryRow } from "./EntryRow";
import { UndoBox, UndoQuestion } from "./Undo";

/**
 * With 35 entries the first 30 show. One press raises the limit to 60, all 35 fit, and the button
 * goes.
 */
const AT_A_TIME = 30;

interface EntryListProps {
  entries: readonly AuditEntry[];
  trace: string;
  /**
   * Decides whether an empty list offers to clear the filters, which would not help when the log
   * itself is empty.
   */
  isFiltered: boolean;
  onFilter: (change: Partial<ActivityFilter>) => void;
}

/** The entries, thirty at a time. One of them is open. */
export function EntryList({ entries, trace, isFiltered, onFilter }: EntryListProps) {
  const [shown, setShown] = useState(AT_A_TIME);
  // Empty when no entry is open. Holding a single id is what closes one entry as another opens.
  const [openId, setOpenId] = useState("");
  // Holds the entry whose undo is being asked about. The question is mounted only while this is
  // set, so it reads the store afresh each time it opens.
  const [undoing, setUndoing] = useState<AuditEntry>();
  // Only the device's copy of an entry knows how to undo it, and whether that was done.
  const log = useBiz((state) => state.auditLogs);
  // Found by id for each row. An entry that the device lacks shows as not undone, and its undo box
  // falls back on the copy that was passed in.
  const own = useMemo(() => indexById(log), [log]);

  return (
    <Card as="section" pad={entries.length > 0 ? "none" : "md"}>
      <SectionHead
        title={`Activity Ledger (${entries.length})`}
        action={<span className="small">Tap item to inspect diff</span>}
      />
      {entries.length === 0 ? (
        <NothingFound onReset={isFiltered ? () => onFilter(NO_FILTER) : undefined} />
      ) : (
        <ul className="rows" aria-label="Activity Ledger">
          {entries.slice(0, shown).map((entry) => (
            <li key={entry.id}>
              <EntryRow
                entry={entry}
                isUndone={Boolean(own.get(entry.id)?.undoneAt)}
                isOpen={entry.id === openId}
                onOpen={setOpenId}
              />
              {entry.id === openId && (
                <EntryDetails entry={entry} trace={trace} onTrace={(id) => onFilter({ trace: id })}>
                  <UndoBox entry={own.get(entry.id) ?? entry} onUndo={setUndoing} />
                </EntryDetails>
              )}
            </li>
          ))}
        </ul>
      )}
      {entries.length > shown && (
        <div className="grid border-t p-2">
          <Btn tone="quiet" onClick={() => setShown(shown + AT_A_TIME)}>
            Show more records ({shown} of {entries.length})
          </Btn>
        </div>
      )}
      {undoing && <UndoQuestion entry={undoing} onClose={() => setUndoing(undefined)} />}
    </Card>
  );
}

/**
 * Leaves out the button when there is no onReset.
 */
function NothingFound({ onReset }: { onReset?: () => void }) {
  return (
    <Empty
      icon={<History />}
      title="No audit entries found"
      sub="Try widening your date range or adjusting your search filters. New business operations will appear here in real time."
      action={
        onReset && (
          <Btn tone="ghost" onClick={onReset}>
            Clear all filters
          </Btn>
        )
      }
    />
  );
}
