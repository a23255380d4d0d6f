import { Upload } from "lucide-react";
import { type ChangeEvent, memo } from "react";
import { cn } from "@/base/classNames";
import { Card, SectionHead } from "@/kit/Card";
import { ErrorNote } from "@/kit/Note";
import { Row } from "@/kit/Row";
import type { BankBookEntry } from "./bankBook";
import { unseenFacts } from "./reconciling";
import { SignedMoney } from "./SignedMoney";
import { StatementLines } from "./StatementLines";
import { useStatement } from "./useStatement";

const MOST_UNSEEN = 100;

/** Checks a statement from net banking against the payments that the bank has not shown yet. */
export function StatementMatch({ unbanked }: { unbanked: readonly BankBookEntry[] }) {
  const statement = useStatement(unbanked);
  const hasLines = statement.rows.length > 0;

  function pick({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0];
    // So that the same file can be picked again.
    target.value = "";
    if (file) void statement.pick(file);
  }

  return (
    <>
      <Card as="section" className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-[1_1_16rem]">
          <h2 className="cap">Bank statement</h2>
          <p className="small">
            Net banking &gt; Account statement &gt; download as CSV. Each line is matched by amount and date to the
            payments in your khata.
          </p>
        </div>
        <label className={cn("btn max-sm:w-full", hasLines && "btn-ghost")}>
          <Upload />
          {statement.name ? "Another file" : "Upload CSV"}
          <input type="file" className="sr" accept=".csv,text/csv,.txt,.xls,.xlsx" onChange={pick} />
        </label>
        {statement.error && (
          <ErrorNote className="w-full">
            <b className="block wrap-anywhere">{statement.name}</b>
            {statement.error}
          </ErrorNote>
        )}
      </Card>
      {hasLines && <StatementLines statement={statement} />}
      <Unseen
        title={hasLines ? "In the books, not in this statement" : "Not yet seen in the bank"}
        entries={statement.unseen}
      />
    </>
  );
}

function Unseen({ title, entries }: { title: string; entries: readonly BankBookEntry[] }) {
  return (
    <Card as="section" pad="none">
      <SectionHead title={`${title} (${entries.length})`} />
      <ul className="rows" aria-label={title}>
        {entries.slice(0, MOST_UNSEEN).map((entry) => (
          <UnseenRow key={entry.key} entry={entry} />
        ))}
      </ul>
      {entries.length === 0 && <p className="row small">Everything in the books is in the bank.</p>}
      {entries.length > MOST_UNSEEN && <p className="row small border-t">Showing the latest {MOST_UNSEEN}.</p>}
    </Card>
  );
}

const UnseenRow = memo(function UnseenRow({ entry }: { entry: BankBookEntry }) {
  return (
    <li>
      <Row
        className="**:whitespace-normal"
        title={entry.party}
        sub={unseenFacts(entry)}
        end={<SignedMoney amount={entry.amount} />}
      />
    </li>
  );
});
