import { RotateCcw, ShoppingCart, Trash2 } from "lucide-react";
import { memo, useMemo, useState } from "react";
import { inOneLine } from "@/base/dotted";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { DebitNoteModal } from "@/billing/shared/DebitNoteModal";
import { NoteList } from "@/billing/shared/NoteList";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import type { PurchaseBill } from "@/store/records/parties";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { useBiz } from "@/store/useBiz";
import { billFacts } from "./purchaseTexts";

/** All purchase bills, the newest first, and below them the goods that went back. */
export function BillList({ onNew }: { onNew: () => void }) {
  const bills = useBiz((state) => state.purchaseBills);
  const suppliers = useBiz((state) => state.suppliers);
  const names = useMemo(() => new Map(suppliers.map(({ id, name }) => [id, name])), [suppliers]);
  const seesAll = useSeesCosts();
  const [returning, setReturning] = useState("");
  const [leaving, setLeaving] = useState("");

  const noBills = (
    <Empty
      icon={<ShoppingCart />}
      title={seesAll ? "No purchase bills yet" : "No bills to show"}
      sub="Enter the supplier's bill: stock goes up and the amount owed lands in their khata."
      action={
        <Btn tone="ghost" onClick={onNew}>
          First purchase bill
        </Btn>
      }
    />
  );
  return (
    <>
      <PageList items={bills} keyOf={idOf} label="Purchase bills" empty={noBills} rowHeights={[87, 65]}>
        {(bill) => (
          <BillRow
            bill={bill}
            supplier={names.get(bill.supplierId ?? "")}
            onReturn={setReturning}
            onDelete={setLeaving}
          />
        )}
      </PageList>
      {bills.length > 0 && <NoteList kind="debit" />}
      {returning && <DebitNoteModal billId={returning} onClose={() => setReturning("")} />}
      {leaving && <DeleteBill billId={leaving} onClose={() => setLeaving("")} />}
    </>
  );
}

interface BillRowProps {
  bill: PurchaseBill;
  supplier?: string;
  onReturn: (billId: string) => void;
  onDelete: (billId: string) => void;
}

/** While the list scrolls, only the lines that come into view are drawn. */
const BillRow = memo(function BillRow({ bill, supplier, onReturn, onDelete }: BillRowProps) {
  const t = useT();
  const godowns = useBiz((state) => state.godowns);
  return (
    <RecordRow
      title={
        <>
          {supplier ?? t("dt_supplier")}{" "}
          <span className="muted">
            · <span className="inline-block">{bill.billNo || "no bill no."}</span>
          </span>
        </>
      }
      facts={inOneLine(billFacts(bill, godowns), bill.note)}
      figure={<Badge>{inr(bill.total)}</Badge>}
      end={
        <>
          <Btn
            tone="icon"
            title="Return goods to supplier (debit note)"
            aria-label={`Return goods from bill ${bill.billNo ?? ""}`}
            onClick={() => onReturn(bill.id)}
          >
            <RotateCcw />
          </Btn>
          <Btn tone="icon" aria-label={`Delete bill ${bill.billNo ?? ""}`} onClick={() => onDelete(bill.id)}>
            <Trash2 />
          </Btn>
        </>
      }
    />
  );
});

function DeleteBill({ billId, onClose }: { billId: string; onClose: () => void }) {
  const { book, busy } = useBooking();
  const hasReturns = useBiz((state) => state.debitNotes.some((note) => note.billId === billId));
  const paid = useHeld(useBiz((state) => state.purchaseBills.find(({ id }) => id === billId)?.paidNow) ?? 0, busy);
  const payment = paid > 0 ? ` The ${inr(paid)} paid with it leaves the khata too.` : "";
  const returns = hasReturns ? " Its debit notes stay listed, but no longer count." : "";
  const write = () => {
    useBiz.getState().deletePurchaseBill(billId);
    return true;
  };
  return (
    <ConfirmDialog
      open
      danger
      title="Delete this purchase bill?"
      body={`Its items come back out of stock and the supplier's khata drops by the bill amount.${payment}${returns}`}
      confirmLabel="Delete bill"
      busy={busy}
      onConfirm={() => book({ write, close: onClose })}
      onClose={onClose}
    />
  );
}
