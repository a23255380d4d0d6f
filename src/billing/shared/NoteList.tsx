import { Printer, Trash2 } from "lucide-react";
import { useMemo, useState } from "react";
import { fmtDate } from "@/base/dates";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { invoiceHTML } from "@/documents/invoice/invoiceHtml";
import { sellerOn } from "@/documents/invoice/sellerOn";
import { openPrint } from "@/documents/page/openPrint";
import { paymentQr } from "@/documents/page/paymentQr";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { PageList } from "@/kit/PageList";
import { PartyName } from "@/kit/PartyName";
import { RecordRow } from "@/kit/RecordRow";
import { useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import { noteWorth } from "@/store/parties/dues";
import { standingReturns } from "@/store/parties/ledger";
import type { DebitNote } from "@/store/records/parties";
import type { CreditNote } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { creditNotePaper, debitNotePaper } from "./returns/notePaper";
import { noteFacts } from "./returns/noteTexts";

type Note = CreditNote | DebitNote;

const KINDS = {
  credit: {
    notes: "creditNotes",
    undo: "deleteCreditNote",
    heading: "Credit notes (sales returns)",
    refundWord: "refunded",
    undone: "The return is undone: goods put back in stock come out again and the party's balance goes back up.",
  },
  debit: {
    notes: "debitNotes",
    undo: "deleteDebitNote",
    heading: "Debit notes (purchase returns)",
    refundWord: "to receive",
    undone: "The return is undone: the goods come back into stock and the supplier balance goes back up.",
  },
} as const;

const VOID = "Its bill was deleted, so it counts neither in the khata nor in stock.";

const isCredit = (note: Note): note is CreditNote => "customer" in note;

/** The returns of customers or those to suppliers, the newest first. Without any it shows nothing. */
export function NoteList({ kind }: { kind: keyof typeof KINDS }) {
  const t = useT();
  const { notes: field, undo, heading, refundWord, undone } = KINDS[kind];
  const notes = useBiz((state): readonly Note[] => state[field]);
  const suppliers = useBiz((state) => state.suppliers);
  const isVoid = useVoidReturns();
  const [leaving, setLeaving] = useState<Note | null>(null);
  const { book, busy } = useBooking();

  const partyOf = (note: Note) =>
    isCredit(note) ? note.customer : suppliers.find(({ id }) => id === note.supplierId)?.name || "Supplier";
  const remove = ({ id }: Note) =>
    book({
      write() {
        useBiz.getState()[undo](id);
        return true;
      },
      reset: () => setLeaving(null),
    });

  return (
    <>
      {notes.length > 0 && (
        <section>
          <SectionHead title={heading} />
          <PageList items={notes} keyOf={idOf} label={heading} rowHeights={[81, 65]}>
            {(note) => (
              <RecordRow
                title={
                  <>
                    <span className="muted">{note.no} · </span>
                    <PartyName of={isCredit(note) ? note : undefined}>{partyOf(note)}</PartyName>
                  </>
                }
                facts={isVoid(note) ? `${fmtDate(note.date)} · ${VOID}` : noteFacts(note, refundWord)}
                figure={<b className={isVoid(note) ? "muted line-through" : "neg"}>−{inr(noteWorth(note))}</b>}
                end={
                  <>
                    <Btn tone="icon" aria-label={`Print ${note.no}`} onClick={() => printNote(note)}>
                      <Printer />
                    </Btn>
                    <Btn tone="icon" aria-label={`Delete ${note.no}`} onClick={() => setLeaving(note)}>
                      <Trash2 />
                    </Btn>
                  </>
                }
              />
            )}
          </PageList>
        </section>
      )}
      {leaving && (
        <ConfirmDialog
          open
          danger
          title={`Delete ${leaving.no}?`}
          body={isVoid(leaving) ? VOID : undone}
          cancelLabel="Keep"
          confirmLabel={t("delete")}
          busy={busy}
          onConfirm={() => remove(leaving)}
          onClose={() => setLeaving(null)}
        />
      )}
    </>
  );
}

/** Tells the debit notes whose bill is gone. */
function useVoidReturns() {
  const notes = useBiz((state) => state.debitNotes);
  const bills = useBiz((state) => state.purchaseBills);
  const standing = useMemo(() => new Set(standingReturns(notes, bills)), [notes, bills]);
  return (note: Note) => !isCredit(note) && !standing.has(note);
}

function printNote(note: Note) {
  const state = useBiz.getState();
  const paper = isCredit(note) ? creditNotePaper(note, state) : debitNotePaper(note, state);
  const { business, receiptPrefs, lang } = state;
  openPrint(invoiceHTML(paper, sellerOn(paper, business), receiptPrefs, paymentQr(business), lang), true);
}
