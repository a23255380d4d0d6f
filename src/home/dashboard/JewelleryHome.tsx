import "./dashboard.css";
import { Gem, Plus } from "lucide-react";
import { useMemo } from "react";
import { Link } from "react-router";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { statusTone } from "@/billing/shared/jewelleryStatus";
import { Badge } from "@/kit/Badge";
import { Empty } from "@/kit/Empty";
import { Money } from "@/kit/Money";
import { PageHead } from "@/kit/PageHead";
import { PartyName } from "@/kit/PartyName";
import { Row } from "@/kit/Row";
import { Figures, Stat } from "@/kit/Stat";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { mayOpen } from "@/navigation/routePermissions";
import { billTotals } from "@/store/jewellery/billTotals";
import { configOf } from "@/store/jewellery/config";
import type { JewellerySale } from "@/store/records/jewellery";
import { useBiz } from "@/store/useBiz";
import { greetedName } from "./greetedName";
import { HomeCard } from "./HomeCard";
import { jewelleryFigures } from "./jewelleryFigures";

const COUNTER = "/jewellery";

/** The home of a jeweller: the counter's day and month, its latest bills, and the rates in force. */
export function JewelleryHome() {
  const t = useT();
  const business = useBiz((state) => state.business);
  const name = useBiz(greetedName);
  const bills = useBiz((state) => state.jewellerySales);
  const today = useToday();
  const figures = useMemo(() => jewelleryFigures(bills, today), [bills, today]);

  return (
    <>
      <PageHead
        title={`Namaste, ${name || "Owner"}`}
        sub={business.name && `${business.name} · jewellery counter`}
        action={<NewSale className="btn" />}
      />
      <Figures>
        <Stat label="Bills today" value={String(figures.billsToday)} />
        <Stat label="Today's sales" value={inr(figures.soldToday)} tone="pos" />
        <Stat label={t("this_month")} value={inr(figures.soldInMonth)} />
        <Stat label="Outstanding due" value={inr(figures.due)} tone={figures.due > 0 ? "neg" : "ink"} />
      </Figures>
      <div className="home-cards items-start">
        <RecentBills bills={bills.slice(0, 6)} />
        <RateBoard weight={figures.weightInMonth} />
      </div>
    </>
  );
}

function NewSale({ className }: { className: string }) {
  const t = useT();
  return (
    <PermittedLink className={className} to={COUNTER} starts="sale.new">
      <Plus />
      {t("new_sale")}
    </PermittedLink>
  );
}

function RecentBills({ bills }: { bills: JewellerySale[] }) {
  return (
    <HomeCard pad={bills.length > 0 ? "none" : "md"} title="Recent bills" more={{ label: "Open counter", to: COUNTER }}>
      {bills.length === 0 ? (
        <Empty
          icon={<Gem />}
          title="No bills yet"
          sub="Set your metal rate and record the first jewellery sale."
          action={<NewSale className="btn btn-ghost" />}
        />
      ) : (
        <ul className="rows">
          {bills.map((bill) => (
            <li key={bill.id}>
              <Row
                as={PermittedLink}
                keepsText
                to={COUNTER}
                title={<PartyName of={bill}>{bill.customer}</PartyName>}
                sub={`${fmtDate(bill.date)} · ${billTotals(bill).netWt} g · ${bill.invoiceNo || bill.id.slice(-6).toUpperCase()}`}
                end={
                  <>
                    <Money className="block" value={billTotals(bill).invoiceTotal} />
                    <Badge tone={statusTone(bill.status)}>{bill.status}</Badge>
                  </>
                }
              />
            </li>
          ))}
        </ul>
      )}
    </HomeCard>
  );
}

function RateBoard({ weight }: { weight: number }) {
  const rates = configOf(useBiz((state) => state.business.jewellery)).rates ?? [];
  const maySet = useBiz(({ session }) => mayOpen(session, COUNTER));
  return (
    <HomeCard title="Rate board">
      {rates.length === 0 && (
        <p className="muted">
          No rate set.{" "}
          {maySet && (
            <>
              <Link className="font-semibold text-accent underline" to={COUNTER}>
                Set today's rate
              </Link>{" "}
              to auto-price items.
            </>
          )}
        </p>
      )}
      {rates.map(({ metal, purity, rate }, place) => (
        <p key={place} className="flex justify-between gap-3 py-1.5">
          {purity ? `${metal} · ${purity}` : metal}
          <b className="money">{inr(rate)}/g</b>
        </p>
      ))}
      <p className="muted mt-3 border-t pt-3">
        Gold sold this month: <b className="text-ink">{weight} g</b>
      </p>
    </HomeCard>
  );
}
