import { Users } from "lucide-react";
import { useMemo, useState } from "react";
import { todayISO, weekdayOf, WEEKDAYS } from "@/base/dates";
import { groupBy } from "@/base/lists";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { PartyName } from "@/kit/PartyName";
import { RecordRow } from "@/kit/RecordRow";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import { partyFinder } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { beatRoute, type RouteLine, stopFacts } from "./beatRoute";
import { type OrderBook, salesmanName, salesmanOptions } from "./orderBook";

const keyOf = (line: RouteLine) => ("party" in line ? line.party.id : line.heading);

/** The parties that are visited on a weekday, with what each owes and waits for. */
export function RouteTab({ book, onOrder }: { book: OrderBook; onOrder: (party: Contact) => void }) {
  const staff = useBiz((state) => state.staff);
  const contacts = useBiz((state) => state.contacts);
  const [day, setDay] = useState(() => weekdayOf(todayISO()));
  const [salesmanId, setSalesmanId] = useState("");
  const salesmen = book.scope ? [] : salesmanOptions(staff);
  const route = useMemo(() => beatRoute(book.parties, day, salesmanId), [book.parties, day, salesmanId]);
  const pendingOf = useMemo(() => groupBy(book.pending, partyFinder(contacts)), [book.pending, contacts]);

  return (
    <>
      <ListTools>
        <fieldset className="seg" aria-label="Visit day">
          {WEEKDAYS.map((name, each) => (
            <button key={name} type="button" aria-pressed={each === day} onClick={() => setDay(each)}>
              {name.slice(0, 3)}
            </button>
          ))}
        </fieldset>
        {salesmen.length > 0 && (
          <Select
            aria-label="Salesman"
            className="w-full lg:w-56"
            value={salesmanId}
            onChange={setSalesmanId}
            options={[{ value: "", label: "All salesmen" }, ...salesmen]}
          />
        )}
      </ListTools>
      <PageList items={route} keyOf={keyOf} label="Route" rowHeights={[95, 65]} empty={<NoVisits day={day} />}>
        {(line) =>
          "party" in line ? (
            <Stop party={line.party} pending={pendingOf.get(line.party)?.length ?? 0} onOrder={onOrder} />
          ) : (
            <h2 className="cap bg-paper px-(--card-pad) py-2 wrap-anywhere">{line.heading}</h2>
          )
        }
      </PageList>
    </>
  );
}

function Stop({ party, pending, onOrder }: { party: Contact; pending: number; onOrder: (party: Contact) => void }) {
  const t = useT();
  const salesman = useBiz((state) => salesmanName(state.staff, party.salesmanId));
  const due = useBiz(() => useBiz.books.due(party));
  return (
    <RecordRow
      title={
        <PartyName of={{ custId: party.id }} shown={party.phone}>
          {party.name}
        </PartyName>
      }
      facts={stopFacts(party, salesman, pending)}
      figure={
        <span className="flex flex-col items-end gap-x-4 gap-y-1 sm:flex-row sm:items-center">
          <span className={due > 0 ? "neg" : "pos"}>{due > 0 ? `Due ${inr(due)}` : "Settled"}</span>
          <Btn tone="ghost" onClick={() => onOrder(party)}>
            {t("or_single")}
          </Btn>
        </span>
      }
    />
  );
}

function NoVisits({ day }: { day: number }) {
  return (
    <Empty
      icon={<Users />}
      title={`No parties on ${WEEKDAYS[day]}'s route`}
      sub="Open a party in CRM → Khata, and under Salesman & route set its beat and visit day. It then shows up here on that day."
    />
  );
}
