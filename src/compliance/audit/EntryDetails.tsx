/*
 * Shows the open entry in full: its ids and time, the reason of a failure, and what changed field
 * by field. The caller's children stand above the facts, which is where the list puts the undo
 * box. Following an operation is left to the caller through onTrace, while copying the id is
 * handled here with a tick that fades by itself.
 */
import { ArrowRight, Check, Copy } from "lucide-react";
import { type ReactNode, useEffect, useState } from "react";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Ledger } from "@/kit/Ledger";
import { WarnNote } from "@/kit/Note";
import { toast } from "@/kit/Toaster";
import type { AuditEntry } from "@/store/records/activity";
import { platform } from "@/store/useBiz";
import { fieldChanges } from "./activityList";

/**
 * How long the tick stands in for the copy icon, in milliseconds.
 */
const TICK_MS = 2000;
const COLUMNS = [{ label: "Field" }, { label: "Previous Value" }, { label: "Updated Value" }];

interface EntryDetailsProps {
  entry: AuditEntry;
  /**
   * The correlation id that the list is narrowed to at present, or empty when none is followed.
   */
  trace: string;
  onTrace: (correlationId: string) => void;
  /** Stands first. */
  children: ReactNode;
}

/** All that the log knows of an entry. */
export function EntryDetails({ entry, trace, onTrace, children }: EntryDetailsProps) {
  // The Trace button shows only when the entry has such an id and the list does not follow it
  // already, since pressing it then would change nothing.
  const { correlationId } = entry;
  return (
    <div className="grid gap-3 px-(--card-pad) pt-1 pb-4 text-sm wrap-anywhere">
      {children}
      <dl className="grid gap-x-4 gap-y-2 sm:grid-cols-2 lg:grid-cols-4">
        <Fact name="Event ID">
          {entry.id}
          <CopyButton text={entry.id} />
        </Fact>
        <Fact name="Entity Target">
          {entry.entityType} ({entry.entityId || "N/A"})
        </Fact>
        <Fact name="UTC Timestamp">{entry.timestamp}</Fact>
        <Fact name="Trace Chain">
          {correlationId || "Single operation"}
          {correlationId && correlationId !== trace && (
            <Btn tone="quiet" className="flex-none text-accent" onClick={() => onTrace(correlationId)}>
              Trace
            </Btn>
          )}
        </Fact>
      </dl>
      {entry.failureReason && <WarnNote>Failure Diagnostics: {entry.failureReason}</WarnNote>}
      <Changes entry={entry} />
    </div>
  );
}

function Fact({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div>
      <dt className="cap">{name}</dt>
      <dd className="flex min-h-7 items-center gap-1 *:-my-2">{children}</dd>
    </div>
  );
}

/**
 * Keeps its own copied state, so the tick does not redraw the rest of the details.
 */
function CopyButton({ text }: { text: string }) {
  const [isCopied, setCopied] = useState(false);
  // Runs when the tick appears and takes it away after two seconds. A second copy within that time
  // leaves the state at true, so the running timer goes on and is not started over.
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setCopied(false), TICK_MS);
    // Closing the entry unmounts the button, and the timer must not outlive it.
    return () => clearTimeout(timer);
  }, [isCopied]);

  // The tick depends on the answer of the clipboard. When the copy did not succeed, the toast
  // tells the user to select the ID, which is printed beside the button.
  async function copy() {
    if (await platform.clipboard.copy(text)) setCopied(true);
    else toast("The ID could not be copied. Select it and copy it by hand.", "err");
  }

  return (
    <Btn tone="icon" title="Copy ID" aria-label={isCopied ? "Copied" : "Copy ID"} onClick={() => void copy()}>
      {isCopied ? <Check className="i-s pos" /> : <Copy className="i-s" />}
    </Btn>
  );
}

function Changes({ entry }: { entry: AuditEntry }) {
  // Each change carries a field with its value before and after. The field is also the React key,
  // so a name may occur only once in the list.
  const changes = fieldChanges(entry);
  const title = "Mutation State & Changes";
  // Without changes there is no table to draw, and the heading alone says that nothing was
  // overwritten.
  if (changes.length === 0)
    return (
      <div className="*:mb-0">
        <SectionHead title={title} sub="Point-in-time event or record creation. No prior state was overwritten." />
      </div>
    );
  // The same changes are drawn twice and CSS shows one of them: a table of three columns on wide
  // screens, and a stacked list with an arrow between the values on phones. A change to one layout
  // needs its match in the other.
  return (
    <div>
      <SectionHead title={title} sub={`${changes.length} fields affected`} />
      <div className="max-sm:hidden">
        <Ledger label={title} columns={COLUMNS} className="table-fixed">
          {changes.map(({ field, before, after }) => (
            <tr key={field}>
              <td className="font-semibold">{field}</td>
              <td>
                <del className="muted">{before}</del>
              </td>
              <td>{after}</td>
            </tr>
          ))}
        </Ledger>
      </div>
      <dl className="grid gap-2 sm:hidden">
        {changes.map(({ field, before, after }) => (
          <div key={field}>
            <dt className="font-semibold">{field}</dt>
            <dd className="flex flex-wrap items-center gap-x-2">
              <del className="muted">{before}</del>
              <ArrowRight className="i-s" />
              {after}
            </dd>
          </div>
        ))}
      </dl>
    </div>
  );
}
