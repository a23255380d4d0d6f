import "./dashboard.css";
import { Plus, ReceiptIndianRupee } from "lucide-react";
import { IS_HATU } from "@/base/config";
import { Empty } from "@/kit/Empty";
import { ErrorNote } from "@/kit/Note";
import { PageHead } from "@/kit/PageHead";
import { Skeleton } from "@/kit/Skeleton";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { useBiz } from "@/store/useBiz";
import { AttentionCard } from "./AttentionCard";
import { FIRST_BILL, NEW_BILL } from "./edition";
import { Greeting } from "./Greeting";
import { DuesCard, ReorderCard } from "./MeterCards";
import { QuickLinks } from "./QuickLinks";
import { ReceivedGauge } from "./ReceivedGauge";
import { OrdersCard, RecentCard } from "./RowCards";
import { TileRow } from "./TileRow";
import { useDashboard } from "./useDashboard";
import { WebsiteCard } from "./WebsiteCard";
import { WeekBars } from "./WeekBars";

/** The home of a shop: how the week went, and what waits today. */
export function HomeDashboard() {
  const hydrated = useBiz((state) => state.hydrated);
  const storageFull = useBiz((state) => state.storageFull);
  const bizId = useBiz((state) => state.activeBizId);
  const { today, week, dues, recent, orders, reorder, team, roster, isEmpty } = useDashboard();
  if (!hydrated) return <Loading />;
  if (isEmpty) return <NothingYet />;

  const attention = <AttentionCard today={today} billsToday={week.billsToday} reorder={reorder} roster={roster} />;
  return (
    <>
      <Greeting today={today} billsToday={week.billsToday} team={team} />
      {storageFull && (
        <ErrorNote>
          This device is out of storage, so anything you add now may not save. Free up space or switch on cloud backup
          in Settings.
        </ErrorNote>
      )}
      <TileRow week={week} dues={dues} orders={orders} />
      <QuickLinks absent={roster.absent} />
      <div className="home-cards">
        <WeekBars days={week.days} />
        {IS_HATU ? <OrdersCard orders={orders} /> : attention}
      </div>
      <div className="home-cards home-three">
        <ReceivedGauge {...week.collections} />
        <DuesCard dues={dues} />
        <ReorderCard items={reorder} />
      </div>
      <div className="home-cards home-flipped">
        {IS_HATU && attention}
        <RecentCard sales={recent} />
      </div>
      {bizId && <WebsiteCard key={bizId} bizId={bizId} />}
    </>
  );
}

function Loading() {
  const t = useT();
  return (
    <section className="grid gap-5" aria-busy="true" aria-label={t("db_loading")}>
      <Skeleton className="h-12 w-64" />
      <div className="grid grid-cols-2 gap-3 sm:grid-cols-4">
        {[1, 2, 3, 4].map((tile) => (
          <Skeleton key={tile} className="h-22" />
        ))}
      </div>
      <div className="home-cards">
        <Skeleton className="h-70" />
        <Skeleton className="h-70" />
      </div>
    </section>
  );
}

function NothingYet() {
  const t = useT();
  return (
    <>
      <PageHead title={t("db_ready")} sub={t("db_nothing_yet")} />
      <Empty
        icon={<ReceiptIndianRupee />}
        title={t("db_add_first_sale")}
        action={
          <PermittedLink className="btn" {...NEW_BILL}>
            <Plus />
            {t(FIRST_BILL)}
          </PermittedLink>
        }
      />
    </>
  );
}
