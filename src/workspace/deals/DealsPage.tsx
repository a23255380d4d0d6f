import { Handshake, Plus } from "lucide-react";
import { useMemo, useState } from "react";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { DealForm } from "./DealForm";
import { DealList } from "./DealList";
import { dealTotals } from "./deals";
import { QuickBill } from "./QuickBill";
import { ServiceCards } from "./ServiceCards";
import { NEW_QUICK_BILL } from "./services";

/** The page of a business that sells its work: its services, and the deals that are paid in parts. */
export function DealsPage() {
  const t = useT();
  const deals = useBiz((state) => state.deals);
  const products = useBiz((state) => state.products);
  const sellsServices = useBiz((state) => state.business.sells !== "products");
  const services = useMemo(() => products.filter(({ kind }) => kind === "service"), [products]);
  const { open, received, pending } = useMemo(() => dealTotals(deals), [deals]);
  const [dialog, setDialog] = useState<"deal" | "bill" | null>(null);
  const [bill, setBill] = useState(NEW_QUICK_BILL);

  return (
    <>
      <PageHead
        title={t("dl_title")}
        sub={`${inr(received)} received · ${inr(pending)} pending.`}
        action={
          <>
            <Btn tone="ghost" onClick={() => setDialog("bill")}>
              Quick bill
            </Btn>
            <Btn icon={<Plus />} onClick={() => setDialog("deal")}>
              New deal
            </Btn>
          </>
        }
      />
      {sellsServices && (
        <ServiceCards
          services={services}
          onBill={({ id }) => {
            setBill({ ...bill, serviceId: id });
            setDialog("bill");
          }}
        />
      )}
      <section>
        <SectionHead title={`Milestone deals ${open > 0 ? `(${open} open)` : ""}`} />
        {deals.length === 0 ? (
          <Empty
            icon={<Handshake />}
            title={t("dl_none")}
            sub="Big project? Set total + advance, then split the rest into milestones. Every rupee tracked."
            action={
              <Btn tone="ghost" onClick={() => setDialog("deal")}>
                + New deal
              </Btn>
            }
          />
        ) : (
          <DealList deals={deals} />
        )}
      </section>
      <DealForm open={dialog === "deal"} onClose={() => setDialog(null)} />
      <Unsaved draft={{ client: bill.client, amount: bill.amount }} question="Discard this quick bill?" />
      {dialog === "bill" && (
        <QuickBill
          start={bill}
          services={services}
          onClose={(kept) => {
            setBill(kept);
            setDialog(null);
          }}
        />
      )}
    </>
  );
}
