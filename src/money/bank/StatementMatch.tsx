import { memo } from "react";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { ErrorNote, WarnNote } from "@/kit/Note";
import { PartyName } from "@/kit/PartyName";
import { Row } from "@/kit/Row";
import { UploadCard } from "@/kit/UploadCard";
import type { BankBookEntry } from "./bankBook";
import { ChequeRow } from "./ChequeRow";
import type { ChequeEntry } from "./cheques";
import { unseenFacts } from "./reconciling";
import { SignedMoney } from "./SignedMoney";
import { StatementLines } from "./StatementLines";
import { useChequeMarks } from "./useChequeMarks";
import { useStatement } from "./useStatement";

const MOST_UNSEEN = 100;

/** Checks a statement from net banking against the payments that the bank has not shown yet. */
export function StatementMatch({ entries, unbanked }: Record<"entries" | "unbanked", readonly BankBookEntry[]>) {
  const statement = useStatement(entries, unbanked);
  const { name, question, answer } = statement;
  const hasLines = statement.rows.length > 0;

  return (
    <>
      <UploadCard
        title="Bank statement"
        help="Net banking > Account statement > download as CSV. Each line is matched by amount and date to the payments in your khata."
        label={name ? "Another file" : "Upload CSV"}
        accept=".csv,text/csv,.txt,.xls,.xlsx"
        tone={hasLines || question ? "ghost" : "primary"}
        onPick={(file) => void statement.pick(file)}
      >
        {statement.error && (
          <ErrorNote>
            <b className="block">{name}</b>
            {statement.error}
          </ErrorNote>
        )}
        {question && (
          <>
            <WarnNote>
              <b className="block">{name}</b>
              {question.text}
            </WarnNote>
            <div className="mt-3 flex gap-2">
              <Btn onClick={() => answer(question.yes)}>Yes</Btn>
              <Btn tone="ghost" onClick={() => answer(question.no)}>
                No
              </Btn>
            </div>
          </>
        )}
      </UploadCard>
      <StillPaid cheques={statement.stillPaid} />
      {hasLines && <StatementLines statement={statement} />}
      <Unseen
        title={hasLines ? "In the books, not in this statement" : "Not yet seen in the bank"}
        entries={statement.unseen}
      />
    </>
  );
}

/** What the bank took back, until the books say so too. */
function StillPaid({ cheques }: { cheques: readonly ChequeEntry[] }) {
  const { bounce, question } = useChequeMarks();
  return (
    <>
      {cheques.length > 0 && (
        <Card as="section" pad="none">
          <SectionHead
            title={`Bounced, but still paid in your books (${cheques.length})`}
            sub="Mark a cheque as bounced, and its due comes back."
          />
          {cheques.map((entry) => (
            <ChequeRow key={entry.key} entry={entry} onBounce={bounce} />
          ))}
        </Card>
      )}
      {question}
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
        title={<PartyName of={entry.buyer}>{entry.party}</PartyName>}
        sub={unseenFacts(entry)}
        end={<SignedMoney amount={entry.amount} />}
      />
    </li>
  );
});
