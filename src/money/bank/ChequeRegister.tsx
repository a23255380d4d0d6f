import { Landmark } from "lucide-react";
import { useMemo, useState } from "react";
import { inr } from "@/base/money";
import { Chip, ChipStrip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { Figures, Stat } from "@/kit/Stat";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { ChequeRow } from "./ChequeRow";
import { type ChequeEntry, type ChequeFilter, chequeTotals, listCheques } from "./cheques";
import { useChequeMarks } from "./useChequeMarks";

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
  const listed = useMemo(() => listCheques(cheques, filter), [cheques, filter]);
  const { toCollect, toPay, bounced } = useMemo(() => chequeTotals(cheques), [cheques]);
  const { clear, bounce, question } = useChequeMarks();

  if (cheques.length === 0 && !question) return <NoCheques />;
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
        {(entry) => <ChequeRow entry={entry} onClear={clear} onBounce={bounce} />}
      </PageList>
      {question}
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
