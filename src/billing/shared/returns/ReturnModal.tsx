import { useCallback, useMemo, useRef, useState } from "react";
import { todayISO } from "@/base/dates";
import { faultIn, numberOf, type Typed } from "@/base/figures";
import { inr } from "@/base/money";
import { billDays, dateFault } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { DateField } from "@/kit/DateField";
import { FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Money } from "@/kit/Money";
import { Select } from "@/kit/Select";
import { Check } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { noteWorth } from "@/store/parties/dues";
import type { Product } from "@/store/records/stock";
import type { SaleReturn } from "@/store/sales/creditNoteActions";
import { priceReturn, type ReturnableBill, returnRows } from "@/store/sales/returns";
import { meantByCode } from "@/store/stock/inventory";
import { lineFactor } from "@/store/stock/units";
import { PAY_MODE_OPTIONS, type PayMode } from "../payModes";
import { ReturnLines } from "./ReturnLines";

interface ReturnModalProps {
  title: string;
  /** The customer or the supplier. */
  who: string;
  bill: ReturnableBill;
  billDate?: string;
  balanceLabel: string;
  refundLabel: string;
  offersRestock?: boolean;
  /** Books the return. Answers the note's id, or "" when the store made none. */
  makeNote: (wanted: Omit<SaleReturn, "invoiceId" | "saleId">) => string;
  onClose: (noteId?: string) => void;
}

/** Which goods of a bill go back, and what that does to the money. */
export function ReturnModal(props: ReturnModalProps) {
  const { title, who, billDate: min, balanceLabel, refundLabel, makeNote, onClose } = props;
  const t = useT();
  const { book, busy } = useBooking();
  const bill = useHeld(props.bill, busy);
  const [countsPieces, setCountsPieces] = useState(false);
  const rows = useMemo(() => returnRows(countsPieces ? { ...bill, inPieces: true } : bill), [bill, countsPieces]);
  const [asked, setAsked] = useState<readonly Typed[]>([]);
  const [reason, setReason] = useState("");
  const [date, setDate] = useState(todayISO);
  const [restock, setRestock] = useState(true);
  const [refundMode, setRefundMode] = useState<PayMode>("cash");
  const reasonField = useRef<HTMLInputElement>(null);

  // Cut line by line: the store would take an excess from another line of the same item.
  const items = rows.map(({ line, left }, at) => ({ ...line, qty: Math.min(numberOf(asked[at]), left) }));
  const note = priceReturn(bill, items);
  const { max } = billDays();
  const fault = faultIn(asked) || dateFault(date, { min, max });
  const ask = useCallback((at: number, qty: Typed) => setAsked((all) => Object.assign([...all], { [at]: qty })), []);

  const form = useRef<HTMLDivElement>(null);
  const placeOf = (code: string) => {
    const hasCode = ({ barcode, sku }: Product) => [barcode?.trim(), sku?.trim()].includes(code);
    const id = meantByCode([...bill.products.values()].filter(hasCode)).at(0)?.id;
    const isItem = ({ line, left }: (typeof rows)[number], at: number) =>
      id !== undefined && line.productId === id && left > numberOf(asked[at]);
    return rows.findIndex(isItem);
  };
  // Also codes with nothing left here: in the field of a quantity, the digits of a short one are more than that.
  useScans(form, {
    onCode(code) {
      const at = placeOf(code);
      if (at < 0) return toast(`Nothing of this bill can be returned for the code ${code}.`, "err");
      // One scanned piece is no whole box.
      if (lineFactor(rows[at].line) === 1) ask(at, numberOf(asked[at]) + 1);
      form.current?.querySelectorAll<HTMLInputElement>("tbody input")[at].focus();
    },
  });

  function save() {
    if (fault || note.items.length === 0) return;
    book({
      write() {
        const id = makeNote({ date, items, restock, refundMode, reason });
        if (!id) {
          onClose();
          toast("Nothing is left to return.", "err");
        }
        return id;
      },
      close: onClose,
    });
  }
  useShortcut("form.save", save);

  return (
    <Modal open size="lg" title={title} onClose={() => onClose()}>
      <Unsaved draft={{ asked, reason, date, restock, refundMode }} busy={busy} question="Discard this return?" />
      <div ref={form} className="form">
        <p className="small line-clamp-4 wrap-anywhere">
          {who} · type the quantity coming back.{" "}
          <span className="only-mouse max-sm:hidden">Enter = next line, Ctrl+S = save.</span>
        </p>
        <ReturnLines
          rows={rows}
          products={bill.products}
          asked={asked}
          onAsk={ask}
          onPastLast={() => reasonField.current?.focus()}
        />
        <div className="-mt-2 flex flex-wrap items-center justify-between gap-2">
          <Btn
            tone="quiet"
            className="-ms-2 font-semibold text-accent"
            onClick={() => setAsked(rows.map(({ left }) => left || undefined))}
          >
            Return everything left
          </Btn>
          {rows.some(({ left }, at) => numberOf(asked[at]) > left) && (
            <p className="error" role="alert">
              More than can be returned; only the allowed qty will be taken.
            </p>
          )}
        </div>
        {rows.some(({ line }) => lineFactor(line) > 1) && (
          <p className="small">
            Only some pieces out of a pack?{" "}
            <button
              type="button"
              className="link"
              onClick={() => {
                setAsked([]);
                setCountsPieces(true);
              }}
            >
              Return loose pieces
            </button>
          </p>
        )}
        <FormGrid columns={3} onPhone={1}>
          <TextField
            ref={reasonField}
            className="span-most"
            label="Reason (optional)"
            placeholder="Damaged, wrong item, excess…"
            value={reason}
            onChange={setReason}
          />
          <DateField label={t("date")} value={date} min={min} max={max} onChange={setDate} />
        </FormGrid>
        {props.offersRestock && (
          <Check on={restock} onChange={setRestock}>
            <span>
              Put the goods back in stock <span className="muted">(untick for damaged goods)</span>
            </span>
          </Check>
        )}
        <div className="sums sm:ms-auto sm:w-96">
          <div className="total">
            <span>Return value (incl. GST)</span>
            <Money value={noteWorth(note)} size="lg" />
          </div>
          {note.offBalance > 0 && (
            <div>
              <span className="wrap-anywhere">{balanceLabel}</span>
              <Money value={note.offBalance} />
            </div>
          )}
          {note.refund > 0 && (
            <div className="items-center">
              <span className="flex-1">{refundLabel}</span>
              <Select
                className="w-28"
                aria-label="Refund mode"
                options={PAY_MODE_OPTIONS}
                value={refundMode}
                onChange={setRefundMode}
              />
              <Money value={note.refund} />
            </div>
          )}
        </div>
        <FormFoot
          onCancel={() => onClose()}
          label={`Save return · ${inr(noteWorth(note))}`}
          title="Save (Ctrl+S)"
          error={fault}
          disabled={Boolean(fault) || note.items.length === 0}
          busy={busy}
          onSave={save}
        />
      </div>
    </Modal>
  );
}
