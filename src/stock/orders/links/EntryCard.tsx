import { Check, X } from "lucide-react";
import { counted } from "@/base/counted";
import { fmtDate, todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { RecordRow } from "@/kit/RecordRow";
import { PartyName } from "@/kit/PartyName";
import { onFirstClick } from "@/kit/onFirstClick";
import { useT } from "@/language/useT";
import { orderValue } from "@/store/sales/orders";
import { entryToOrder, type LinkInboxEntry, type Lookup, orderedQty, partyNameOf } from "./inboxEntry";

interface EntryProps {
  entry: LinkInboxEntry;
  lookup: Lookup;
}

interface EntryCardProps extends EntryProps {
  onAdd: (entry: LinkInboxEntry) => void;
  onReject: (entry: LinkInboxEntry) => void;
}

/** One order or collection that waits: from whom, what, and the two answers. */
export function EntryCard({ entry, lookup, onAdd, onReject }: EntryCardProps) {
  const t = useT();
  const { type, via, note } = entry;
  const isOrder = type === "order";
  const at = new Date(entry.at);
  const time = at.toLocaleTimeString([], { hour: "2-digit", minute: "2-digit" });
  return (
    <RecordRow
      title={<PartyName of={{ custId: lookup.partyOf(entry)?.id }}>{partyNameOf(entry, lookup)}</PartyName>}
      facts={inOneLine(
        fmtDate(todayISO(at)),
        time,
        via?.kind === "salesman" ? `by ${via.label ?? ""}` : "by the party",
      )}
      figure={<Badge tone={isOrder ? "blue" : "green"}>{isOrder ? t("or_single") : "Collection"}</Badge>}
    >
      {isOrder ? <OrderedLines entry={entry} lookup={lookup} /> : <Collected entry={entry} />}
      {note && <p className="small mt-1 wrap-anywhere">“{note}”</p>}
      <footer className="mt-2 flex items-center justify-end gap-2">
        <Btn tone="quiet" onClick={() => onReject(entry)}>
          <X />
          {t("lv_reject")}
        </Btn>
        {/* The second half of a double click would meet the next entry, which has moved up. */}
        <Btn tone="ghost" onClick={onFirstClick(() => onAdd(entry))}>
          <Check />
          {isOrder ? "Add as order" : "Add to khata"}
        </Btn>
      </footer>
    </RecordRow>
  );
}

function OrderedLines({ entry, lookup }: EntryProps) {
  const { order, missing } = entryToOrder(entry, lookup);
  return (
    <>
      <ul className="max-w-md text-sm">
        {entry.items?.map((line) => {
          const product = lookup.products.get(line.id);
          return (
            <li key={line.id} className="flex justify-between gap-3">
              <span className="wrap-anywhere">{product?.name ?? "Item removed"}</span>
              <span className="whitespace-nowrap">× {orderedQty(line, product)}</span>
            </li>
          );
        })}
      </ul>
      <p className="small mt-1">
        About <b className="money">{inr(orderValue(order.items))}</b> with GST at today's rates
        {missing > 0 && ` · ${counted(missing, "item")} deleted since`}
      </p>
    </>
  );
}

function Collected({ entry: { amount, mode, ref } }: Pick<EntryProps, "entry">) {
  const isCheque = mode === "cheque";
  const paidBy = isCheque ? "Cheque" : mode === "upi" ? "UPI" : "Cash";
  return (
    <p className="wrap-anywhere">
      <b className="money">{inr(amount ?? 0)}</b> · {inOneLine(paidBy, ref && `${isCheque ? "Chq" : "Ref"} ${ref}`)}
    </p>
  );
}
