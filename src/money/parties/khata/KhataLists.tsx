/*
 * Draws khata rows in two forms: a list of parties with what they owe, and a round of collections
 * with a reminder beside each line. Both lists page their rows through PageList, keyed by rowKey,
 * and pass a pressed row back through onOpen; no state is kept here. KhataView finds the buttons
 * by their data-party mark to move the cursor, open a party or start the next name, so that mark
 * has to stay on them. The lines are memoized, which pays off as long as the caller hands in an
 * onOpen that stays the same.
 */
import { BookUser, CalendarClock, Check, MessageCircle, Search } from "lucide-react";
import { memo } from "react";
import { cn } from "@/base/classNames";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { Money } from "@/kit/Money";
import { PageList } from "@/kit/PageList";
import { PartyName } from "@/kit/PartyName";
import { Row } from "@/kit/Row";
import { useT } from "@/language/useT";
import { sendReminder } from "./khataPapers";
import { type KhataRow, rowKey } from "./khataRows";
import { collectionStatus, collectionSummary, dueAndReminded, partyFacts } from "./khataTexts";

interface ListProps {
  rows: readonly KhataRow[];
  onOpen: (row: KhataRow) => void;
}

/**
 * Renames the party's fields to those by which a bill names its customer, the shape that PartyName
 * takes.
 */
const named = ({ party: { id, phone } }: KhataRow) => ({ custId: id, custPhone: phone });

type LineProps = Pick<ListProps, "onOpen"> & { row: KhataRow };

const NO_PARTIES = (
  <Empty
    icon={<BookUser />}
    title="No parties yet"
    sub="Save a customer, or bill one on credit, and their khata shows up here."
  />
);

const NO_COLLECTIONS = (
  <Empty
    icon={<CalendarClock />}
    title="Nothing to collect this week"
    sub="Parties whose udhar is late, due today or due in the next 7 days show up here. Set credit days in a party's khata to get due dates."
  />
);

/** Every party that the search finds, with what it owes. */
export const PartyList = memo(function PartyList({ rows, search, onOpen }: ListProps & { search: string }) {
  // A search of blanks alone counts as none: an empty list then says that there are no parties
  // yet, not that nothing matches.
  const noMatch = <Empty icon={<Search />} title="No matches found" sub={`No party matching "${search}"`} />;
  return (
    <PageList label="Parties" items={rows} keyOf={rowKey} empty={search.trim() ? noMatch : NO_PARTIES}>
      {(row) => <PartyLine row={row} onOpen={onOpen} />}
    </PageList>
  );
});

/**
 * The figure is owed, not due, so a party with jewellery bills alone still shows an amount. Zero
 * or less reads as settled.
 */
const PartyLine = memo(function PartyLine({ row, onOpen }: LineProps) {
  return (
    <Row
      as="button"
      data-party
      title={
        <PartyName of={named(row)} shown={row.party.phone}>
          {row.party.name}
        </PartyName>
      }
      sub={<span className="whitespace-normal">{partyFacts(row)}</span>}
      end={row.owed > 0 ? <Money value={row.owed} className="neg" /> : <span className="muted">Settled</span>}
      onClick={() => onOpen(row)}
    />
  );
});

/** Those to be asked for money this week, each with its reminder under the thumb. */
export const CollectionList = memo(function CollectionList({ rows, today, onOpen }: ListProps & { today: string }) {
  // With no rows the summary is left out, and the empty notice speaks alone.
  return (
    <>
      {rows.length > 0 && <p className="font-semibold">{collectionSummary(rows)}</p>}
      <PageList label="Collections" items={rows} keyOf={rowKey} rowHeights={[75, 75]} empty={NO_COLLECTIONS}>
        {(row) => <CollectionLine row={row} today={today} onOpen={onOpen} />}
      </PageList>
    </>
  );
});

/**
 * Two buttons stand side by side because a button may not hold another. Late money decides the
 * colour before money due today: a row with both is "neg", and one with neither gets no colour.
 * Without a phone there is nobody to message, so the second button opens the khata instead.
 */
const CollectionLine = memo(function CollectionLine({ row, today, onOpen }: LineProps & { today: string }) {
  return (
    <div className="flex items-center pe-3 wrap-anywhere">
      <button type="button" className="row grid min-w-0 grid-cols-1 gap-0 pe-2" data-party onClick={() => onOpen(row)}>
        <b>
          <PartyName of={named(row)}>{row.party.name}</PartyName>
        </b>
        <span className={cn("text-sm font-semibold", row.overdue > 0 ? "neg" : row.dueToday > 0 && "warn")}>
          {collectionStatus(row)}
        </span>
        <span className="small">{dueAndReminded(row, today)}</span>
      </button>
      {row.party.phone ? (
        <RemindButton row={row} isSent={row.party.remindedAt === today} />
      ) : (
        <Btn tone="ghost" className="ms-1 flex-none px-3" onClick={() => onOpen(row)}>
          Add phone
        </Btn>
      )}
    </div>
  );
});

/**
 * The sent state changes the look and not the action: another press calls sendReminder again. It
 * compares remindedAt with today, so the tick goes when the day changes.
 */
function RemindButton({ row, isSent }: { row: KhataRow; isSent: boolean }) {
  const t = useT();
  return (
    <Btn
      tone={isSent ? "quiet" : "ghost"}
      className="ms-1 min-h-(--control) min-w-26 flex-none px-3"
      onClick={() => sendReminder(row)}
    >
      {isSent ? <Check /> : <MessageCircle />}
      {isSent ? "Sent" : t("remind")}
    </Btn>
  );
}
