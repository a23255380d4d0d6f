import { memo, useMemo, useState } from "react";
import { cn } from "@/base/classNames";
import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { WarnNote } from "@/kit/Note";
import { Select } from "@/kit/Select";
import { VirtualList } from "@/kit/VirtualList";
import { useT } from "@/language/useT";
import { markOf } from "@/store/parties/whose";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { useBiz } from "@/store/useBiz";
import type { BankBookEntry } from "./bankBook";
import { choiceText } from "./reconciling";
import { SignedMoney } from "./SignedMoney";
import type { OpenStatement } from "./useStatement";

/** Thousands of receipts may be of ₹5,000. More choices than these are drawn only for the list in use. */
const FEW_CHOICES = 20;

/** The lines of a statement, each with its match, and the button that saves these. */
export function StatementLines({ statement }: { statement: OpenStatement }) {
  const t = useT();
  const { name, rows, doubt, note, returned, first, last, matches, save, busy } = statement;
  const places = useMemo(() => [...rows.keys()], [rows]);
  return (
    <Card as="section" pad="none">
      <div className="row flex-wrap border-b py-3">
        <h2 className="min-w-0 flex-[1_1_16rem] text-sm wrap-anywhere">
          {name} · {fmtDate(first)} to {fmtDate(last)} · {matches.size} of {rows.length} matched
        </h2>
        <Btn className="max-sm:w-full" disabled={matches.size === 0} busy={busy} onClick={save}>
          {t("save")} {counted(matches.size, "match", "matches")}
        </Btn>
      </div>
      {doubt && (
        <WarnNote className="m-3">
          {doubt} So no cheque is matched by itself. Check the dates and the amounts before you match one by hand.
        </WarnNote>
      )}
      {note && <WarnNote className="m-3">{note}</WarnNote>}
      {returned.size > 0 && (
        <WarnNote className="m-3">
          What the bank returned is not matched. Mark a bounced cheque under Cheques, also where it stands as cleared,
          and its due comes back.
        </WarnNote>
      )}
      <VirtualList items={places} keyOf={String} label="Lines of the statement">
        {(at) => <Line statement={statement} at={at} />}
      </VirtualList>
    </Card>
  );
}

const Line = memo(function Line({ statement, at }: { statement: OpenStatement; at: number }) {
  const { date, text, ref, amount, isUnsure } = statement.rows[at];
  // A party may have given several cheques of one amount. No cheque has a longer number.
  const [, number] = /(?<!\d)0*([1-9]\d{0,5})$/.exec(ref) ?? [];
  return (
    <div className="row max-sm:flex-wrap max-sm:gap-y-2">
      <span className="grow">
        <span className="line-clamp-2 wrap-anywhere sm:line-clamp-1" title={text}>
          {text || ref || "—"}
        </span>
        <span className="small block">
          {fmtDate(date)}
          {number && ` · No. ${number}`}
        </span>
      </span>
      {isUnsure ? <b className="money">{inr(Math.abs(amount))}</b> : <SignedMoney amount={amount} />}
      <InBooks statement={statement} at={at} />
    </div>
  );
});

/** A name in a sentence. Where two parties have it, the phone or place tells which is meant. */
function nameOf({ party: customer, buyer }: BankBookEntry): string {
  const mark = markOf(useBiz.books, { custId: buyer?.custId, customer, custPhone: buyer?.custPhone });
  return mark ? `${customer} · ${mark}` : customer;
}

/** Whose payment a line is in the books, to choose from all of its amount. */
function InBooks({ statement, at }: { statement: OpenStatement; at: number }) {
  const [isInUse, setIsInUse] = useState(false);
  const { date, text, amount, isUnsure } = statement.rows[at];
  const match = statement.matches.get(at) ?? "";
  const choices = statement.choicesFor(at);
  // Staff do not see what the owner has paid. Told that it is missing, they would enter it once more.
  const isHidden = !useSeesCosts() && (amount < 0 || isUnsure);
  const bounced = statement.chequeAt(at);

  function whyNone(): string {
    if (bounced)
      return `Returned by the bank: ${nameOf(bounced)}, cheque ${bounced.cheque.no}. Still paid in your books.`;
    if (statement.returned.has(at)) return "Returned by the bank";
    // Called missing, what an earlier statement had would be entered once more.
    if (statement.known.has(at)) return "Already in the books";
    if (choices.length > 0) return isUnsure ? "Money in or out?" : "Not matched";
    return isHidden ? "Only the owner sees this" : "Not in books";
  }
  if (statement.returned.has(at) && choices.length === 0)
    return <b className="small w-full text-neg sm:w-2/5">{whyNone()}</b>;

  const drawn = isInUse || choices.length <= FEW_CHOICES ? choices : choices.filter(({ key }) => key === match);
  return (
    <Select
      aria-label={`Match for ${text || fmtDate(date)}`}
      // On a phone the number of a cheque would be cut off.
      className={cn(
        "w-full *:first:h-auto *:first:min-h-(--control) *:first:py-1 *:first:whitespace-normal sm:w-2/5",
        match && "*:first:bg-pos-soft *:first:text-pos",
      )}
      value={match}
      onChange={(key) => statement.choose(at, key)}
      onPointerDown={() => setIsInUse(true)}
      onFocus={() => setIsInUse(true)}
      onBlur={() => setIsInUse(false)}
      options={[
        { value: "", label: whyNone() },
        ...drawn.map((entry) => ({ value: entry.key, label: choiceText(entry, nameOf(entry)) })),
      ]}
    />
  );
}
