import { Landmark } from "lucide-react";
import { useMemo, useState } from "react";
import { todayISO } from "@/base/dates";
import { inr } from "@/base/money";
import { Chip, ChipStrip } from "@/kit/Chip";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { Figures, Stat } from "@/kit/Stat";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { useBiz } from "@/store/useBiz";
import { ChequeRow } from "./ChequeRow";
import { bounceWarning, type ChequeEntry, type ChequeFilter, chequeTotals, listCheques } from "./cheques";

const FILTERS: [ChequeFilter, string][] = [
  ["pending", "Not cleared"],
  ["cleared", "Cleared"],
  ["bounced", "Bounced"],
  ["all", "all"],
];
const keyOf = ({ key }: ChequeEntry) => key;

/** Every cheque received or given, followed until it clears or bounces. */
export function ChequeRegister({ cheques }: { cheques: readonly ChequeEntry[] }) {
  const t = useT();
  const [filter, setFilter] = useState<ChequeFilter>("pending");
  const [bouncing, setBouncing] = useState<ChequeEntry | null>(null);
  const listed = useMemo(() => listCheques(cheques, filter), [cheques, filter]);
  const { toCollect, toPay, bounced } = useMemo(() => chequeTotals(cheques), [cheques]);
  const { book, busy } = useBooking();

  function mark({ key, cheque }: ChequeEntry, status: "cleared" | "bounced") {
    book({
      write() {
        if (useBiz.getState().setChequeStatus(key, status, todayISO())) return true;
        setBouncing(null);
        toast("This cheque is gone or has bounced already.", "err");
        return false;
      },
      reset: () => status === "bounced" && setBouncing(null),
      stored: () => toast(`Cheque ${cheque.no} marked ${status}.`, status === "bounced" ? "err" : "ok"),
    });
  }

  const clear = (entry: ChequeEntry) => mark(entry, "cleared");

  if (cheques.length === 0 && !bouncing) return <NoCheques />;
  return (
    <>
      <Figures>
        <Stat label={t("db_to_collect")} value={inr(toCollect.amount)} sub={`${toCollect.count} received`} tone="pos" />
        <Stat label="To pay out" value={inr(toPay.amount)} sub={`${toPay.count} given`} />
        <Stat
          label="Bounced"
          value={bounced.count}
          sub={bounced.count > 0 ? inr(bounced.amount) : t("as_m_none")}
          tone={bounced.count > 0 ? "neg" : "ink"}
          className="max-sm:col-span-2"
        />
      </Figures>
      <ChipStrip>
        {FILTERS.map(([value, label]) => (
          <Chip key={value} active={value === filter} onClick={() => setFilter(value)}>
            {t(label)}
          </Chip>
        ))}
      </ChipStrip>
      <PageList
        items={listed}
        keyOf={keyOf}
        label="Cheques"
        rowHeights={[124, 65]}
        empty={<Empty title="Nothing here." />}
      >
        {(entry) => <ChequeRow entry={entry} onClear={clear} onBounce={setBouncing} />}
      </PageList>
      {bouncing && (
        <ConfirmDialog
          open
          danger
          title={`Cheque ${bouncing.cheque.no} bounced?`}
          body={bounceWarning(bouncing)}
          confirmLabel="Mark bounced"
          busy={busy}
          onConfirm={() => mark(bouncing, "bounced")}
          onClose={() => setBouncing(null)}
        />
      )}
    </>
  );
}

function NoCheques() {
  return (
    <Empty
      icon={<Landmark />}
      title="No cheques yet"
      sub="Pick Cheque as the mode when you take a payment in a party's khata, or pay a supplier. It shows up here until it clears."
      action={
        <PermittedLink className="btn" to="/crm">
          Open khata
        </PermittedLink>
      }
    />
  );
}
