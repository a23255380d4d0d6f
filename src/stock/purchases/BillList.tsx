import { RotateCcw, ShoppingCart, Trash2 } from "lucide-react";
import { useMemo, useState } from "react";
import { inr } from "@/base/money";
import { DebitNoteModal } from "@/billing/shared/DebitNoteModal";
import { NoteList } from "@/billing/shared/NoteList";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { useBooking } from "@/kit/useBooking";
import type { PurchaseBill } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { billFacts } from "./purchaseTexts";

const idOf = (bill: PurchaseBill) => bill.id;

/** All purchase bills, the newest first, and below them the goods that went back. */
export function BillList({ onNew }: { onNew: () => void }) {
  const bills = useBiz((state) => state.purchaseBills);
  const suppliers = useBiz((state) => state.suppliers);
  const godowns = useBiz((state) => state.godowns);
  const names = useMemo(() => new Map(suppliers.map(({ id, name }) => [id, name])), [suppliers]);
  const [returning, setReturning] = useState("");
  const [leaving, setLeaving] = useState("");

  const noBills = (
    <Empty
      icon={<ShoppingCart />}
      title="No purchase bills yet"
      sub="Enter the supplier's bill: stock goes up and the amount owed lands in their khata."
      action={<Btn onClick={onNew}>First purchase bill</Btn>}
    />
  );
  return (
    <>
      <PageList items={bills} keyOf={idOf} label="Purchase bills" empty={noBills} rowHeights={[87, 65]}>
        {(bill) => (
          <RecordRow
            title={
              <>
                {names.get(bill.supplierId ?? "") ?? "Supplier"}{" "}
                <span className="muted inline-block">· {bill.billNo || "no bill no."}</span>
              </>
            }
            facts={billFacts(bill, godowns)}
            figure={<Badge>{inr(bill.total)}</Badge>}
            end={
              <>
                <Btn
                  tone="icon"
                  title="Return goods to supplier (debit note)"
                  aria-label={`Return goods from bill ${bill.billNo ?? ""}`}
                  onClick={() => setReturning(bill.id)}
                >
                  <RotateCcw />
                </Btn>
                <Btn tone="icon" aria-label={`Delete bill ${bill.billNo ?? ""}`} onClick={() => setLeaving(bill.id)}>
                  <Trash2 />
                </Btn>
              </>
            }
          />
        )}
      </PageList>
      {bills.length > 0 && <NoteList kind="debit" />}
      {returning && <DebitNoteModal billId={returning} onClose={() => setReturning("")} />}
      {leaving && <DeleteBill billId={leaving} onClose={() => setLeaving("")} />}
    </>
  );
}

function DeleteBill({ billId, onClose }: { billId: string; onClose: () => void }) {
  const { book, busy } = useBooking();
  const write = () => {
    useBiz.getState().deletePurchaseBill(billId);
    return true;
  };
  return (
    <ConfirmDialog
      open
      danger
      title="Delete this purchase bill?"
      body="Its items come back out of stock and the supplier's khata drops by the bill amount."
      confirmLabel="Delete bill"
      busy={busy}
      onConfirm={() => book({ write, close: onClose })}
      onClose={onClose}
    />
  );
}
