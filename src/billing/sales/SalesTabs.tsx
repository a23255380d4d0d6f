import { type ReactNode, useMemo, useState } from "react";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Empty } from "@/kit/Empty";
import { HelpTip } from "@/kit/HelpTip";
import { Money } from "@/kit/Money";
import { ListTools, PageList } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import { indexInvoices } from "@/store/gst/profit";
import { phoneOf } from "@/store/parties/whose";
import type { Sale } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { CreditNoteModal } from "../shared/CreditNoteModal";
import { CreditCollectDialog } from "./CreditCollectDialog";
import { CreditRow, SaleRow } from "./SaleRow";
import { hasReturn, type listSales, profitsWith } from "./salesList";
import { reminderLink } from "./saleTexts";

interface SalesTabsProps {
  list: ReturnType<typeof listSales>;
  /** Stands in place of the sales before the first one. */
  empty: ReactNode;
  onReceipt: (saleId: string) => void;
}

const ROW_HEIGHTS = [69, 53] as const;

/** All sales, or those that are still owed. One sale at a time is unfolded, in both lists the same. */
export function SalesTabs({ list, empty, onReceipt }: SalesTabsProps) {
  const t = useT();
  const invoices = useBiz((state) => state.invoices);
  const products = useBiz((state) => state.products);
  const business = useBiz((state) => state.business);
  const profitOf = useMemo(() => profitsWith({ invoices, products, business }), [invoices, products, business]);
  const [tab, setTab] = useState<"sales" | "credit">("sales");
  const [openId, setOpenId] = useState("");
  const [collectId, setCollectId] = useState("");
  const [returnId, setReturnId] = useState("");
  const [leaving, setLeaving] = useState<Sale>();
  const paper = leaving?.invoiceId && indexInvoices(invoices).get(leaving.invoiceId);
  const paperStays = paper ? ` Its invoice ${paper.no} stays in the books until you delete that too.` : "";
  const { book } = useBooking();

  const askToRemove = (sale: Sale) => {
    // A return has put goods back and money off already: deleting the sale would do both once more.
    if (hasReturn(sale, useBiz.getState().creditNotes)) return toast(t("und_why_returns"), "err");
    setLeaving(sale);
  };
  const remove = ({ id }: Sale) => {
    setLeaving(undefined);
    book({
      write() {
        useBiz.getState().deleteSale(id);
        return true;
      },
    });
  };
  const rowOf = (sale: Sale) => ({
    sale,
    profit: profitOf(sale),
    isOpen: sale.id === openId,
    onToggle: () => setOpenId(sale.id === openId ? "" : sale.id),
  });

  const salesWord = t("sales_word");
  return (
    <>
      <ListTools>
        <Segmented
          className="*:basis-0 lg:min-w-96"
          value={tab}
          onChange={setTab}
          options={[
            { value: "sales", label: salesWord.charAt(0).toUpperCase() + salesWord.slice(1) },
            { value: "credit", label: `${t("credit")} (${inr(list.owed)})` },
          ]}
        />
      </ListTools>
      {tab === "sales" ? (
        <PageList items={list.goods} keyOf={idOf} rowHeights={ROW_HEIGHTS} label={t("sales")} empty={empty}>
          {(sale) => (
            <SaleRow {...rowOf(sale)}>
              <Btn tone="quiet" onClick={() => onReceipt(sale.id)}>
                {t("receipt")}
              </Btn>
              <Btn tone="quiet" title="Goods came back: make a credit note" onClick={() => setReturnId(sale.id)}>
                Return
              </Btn>
              <Btn tone="quiet" className="ms-auto" onClick={() => askToRemove(sale)}>
                {t("delete")}
              </Btn>
            </SaleRow>
          )}
        </PageList>
      ) : (
        <>
          <Outstanding owed={list.owed} count={list.credits.length} />
          <PageList
            items={list.credits}
            keyOf={idOf}
            rowHeights={ROW_HEIGHTS}
            label={t("credit")}
            empty={<Empty title={t("no_data")} sub={t("collected_word")} />}
          >
            {(sale) => (
              <CreditRow {...rowOf(sale)}>
                <Remind sale={sale} />
                <Btn tone="quiet" onClick={() => setCollectId(sale.id)}>
                  {t("mark_collected")}
                </Btn>
              </CreditRow>
            )}
          </PageList>
        </>
      )}
      {returnId && <CreditNoteModal saleId={returnId} onClose={() => setReturnId("")} />}
      <ConfirmDialog
        open={leaving !== undefined}
        onClose={() => setLeaving(undefined)}
        onConfirm={() => leaving && remove(leaving)}
        title="Delete this sale?"
        body={
          leaving &&
          `${leaving.customer || "Walk-in"}, ${inr(leaving.amount)}. Its goods go back into stock, and its payments leave the books.${paperStays}`
        }
        confirmLabel={t("delete")}
        danger
      />
      {collectId && <CreditCollectDialog saleId={collectId} onClose={() => setCollectId("")} />}
    </>
  );
}

function Outstanding({ owed, count }: { owed: number; count: number }) {
  return (
    <Card pad="sm">
      <p>
        <Money value={owed} size="lg" /> outstanding across {count} credits.{" "}
        <HelpTip
          text="Credit = goods given without instant payment. When paid, press Mark collected — the entry clears and shows Paid in history."
          hi="उधार = बिना तुरंत भुगतान दिए गए सामान। पैसा मिलते ही वसूली दबाएं — एंट्री हट जाती है और इतिहास में Paid दिखता है।"
        />
      </p>
      <p className="small">Press Collected when paid — the entry clears automatically.</p>
    </Card>
  );
}

function Remind({ sale }: { sale: Sale }) {
  const t = useT();
  const toggleReminder = useBiz((state) => state.toggleReminder);
  const phone = useBiz(() => phoneOf(useBiz.books, sale));
  return (
    <a
      className="btn btn-quiet"
      href={reminderLink(sale, phone)}
      target="_blank"
      rel="noreferrer"
      onClick={() => !sale.reminderSent && toggleReminder(sale.id)}
    >
      {t("remind")}
    </a>
  );
}
