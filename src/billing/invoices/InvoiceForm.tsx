/*
 * Shows the dialog in which a GST invoice is filled in, previewed and saved. The draft and what is
 * worked out from it come from one form state, which the parts read and change through its patch
 * and setItems, so sums, warnings and preview follow each change. The next number is worked out
 * apart from it, from the store and the user's habits. Saving runs through the booking, which
 * writes the bill and then closes the form; until that is done, both the form state and the number
 * are held still.
 */
import { ArrowLeft, Eye } from "lucide-react";
import { type MouseEvent, useRef, useState } from "react";
import { BillSheet, BillTotal } from "@/kit/BillSheet";
import { Btn } from "@/kit/Btn";
import { fieldCls, FormField } from "@/kit/Field";
import { FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useIsWide } from "@/kit/useIsWide";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { nextInvoiceNo } from "@/store/sales/numbering";
import { useBiz } from "@/store/useBiz";
import { tierName } from "../shared/buyerPrices";
import { LineItemsEditor } from "../shared/LineItemsEditor";
import { UnpricedNote } from "../shared/UnpricedNote";
import { BuyerPart } from "./BuyerPart";
import { HeadPart } from "./HeadPart";
import { INVOICE_PAY_OPTIONS, type InvoiceDraft } from "./invoiceDraft";
import { BillWarnings, InvoiceSums } from "./InvoiceSums";
import { LivePreview } from "./print/LivePreview";
import { QuickPrintSettings } from "./print/QuickPrintSettings";
import type { useFormHabits } from "./useFormHabits";
import { type InvoiceFormState, useInvoiceForm } from "./useInvoiceForm";
import "./invoiceForm.css";
import "./print/print.css";

interface InvoiceFormProps {
  /** What another page has filled in. */
  start?: Partial<InvoiceDraft>;
  /** What was scanned to open it. */
  firstCode?: string;
  /**
   * Supplies the prefix, pad and series for the number, and is passed on to the parts for the
   * head, the buyer and the sums.
   */
  habits: ReturnType<typeof useFormHabits>;
  /** Closes the form and forgets what was typed. */
  onClose: () => void;
  /** The same, with the bill in the list. */
  onSaved: () => void;
}

/** The dialog that makes a GST invoice. */
export function InvoiceForm({ start, firstCode, habits, onClose, onSaved }: InvoiceFormProps) {
  const { book, busy } = useBooking();
  // Held while busy, because the bill enters the store before it is safely stored. Without this
  // the form would react to its own bill, for instance by finding that the sale is billed already.
  const form = useHeld(useInvoiceForm(start, habits), busy);
  // Once INV-0007 is in the store the next number is INV-0008. Holding it keeps the button and the
  // preview on the number that is being saved.
  const no = useHeld(useNextNumber(habits), busy);
  const bill = useRef<HTMLDivElement>(null);
  // The button and the shortcut share this one path, so both pass through the booking.
  const save = () => book({ write: form.save, close: onSaved });
  // The shortcut does not go through the button, so a disabled button alone does not stop a bill
  // that may not be saved; form.save has to refuse it too.
  useShortcut("form.save", save);

  /** With the buyer settled, an empty bill waits for its first item. */
  const goToItems = () => {
    // Looks the field up in the page, so it relies on the data-line and data-field marks of the
    // item rows. A first item that is filled in, as after converting a sale, keeps its field
    // unfocused, and a missing field is passed over.
    const first = bill.current?.querySelector<HTMLInputElement>('[data-line="0"] [data-field="name"]');
    if (first?.value === "") first.focus();
  };

  const { draft, patch, business, accounts, split, totals, makesSale, godownId } = form;
  const isWide = useIsWide();
  // On a narrow screen, the bill as it will print stands in place of its fields.
  const [showsPreview, setShowsPreview] = useState(false);
  // On a wide screen the fields and the preview stand side by side, so a preview left on hides
  // nothing once the window is widened.
  const hidesFields = showsPreview && !isWide;
  // Scrolls back up as well, since the place reached in the preview means nothing among the
  // fields.
  const showFields = () => {
    setShowsPreview(false);
    bill.current?.closest(".dialog")?.scrollTo({ top: 0 });
  };
  // False on a narrow screen until the preview is asked for, so the printed bill is not drawn
  // behind the fields.
  const print = (isWide || showsPreview) && (
    <>
      <QuickPrintSettings />
      <LivePreview draft={draft} no={no} />
    </>
  );
  // Closing has two meanings: while the preview hides the fields it only leads back to them, and
  // otherwise it closes the form. The preview button is left out on a wide screen, where the bill
  // is in view anyway.
  return (
    <Modal
      open
      size="xl"
      onClose={hidesFields ? showFields : onClose}
      keepsTyped={hidesFields}
      title={draft.order ? `Invoice for order ${draft.order.no}` : "New GST invoice"}
      sub={!isWide && <PreviewToggle on={showsPreview} onChange={setShowsPreview} />}
    >
      <Unsaved draft={draft} busy={busy} question="Discard this bill?" />
      <BillSheet
        ref={bill}
        print={print}
        sums={
          <>
            <InvoiceSums
              {...{ patch, split, totals, makesSale, godownId, habits }}
              isConverted={Boolean(draft.saleId)}
              pay={draft.pay}
              partAmount={draft.partAmount}
              partMode={draft.partMode}
              partCheque={draft.partCheque}
            />
            <BillWarnings form={form} />
          </>
        }
        foot={<SaveBar form={form} no={no} busy={busy} onSave={save} />}
      >
        <div className="parts">
          {draft.order && (
            // The buyer is known: the cursor does not open the list of parties over the bill.
            <p className="small" tabIndex={-1} data-autofocus>
              What is still pending on {draft.order.no} is filled in. Sending less? Lower the qty and the rest stays
              open on the order.
            </p>
          )}
          <HeadPart
            {...{ business, accounts, patch, habits, no }}
            convert={form.convert}
            date={draft.date}
            saleId={draft.saleId}
            bankAccountId={draft.bankAccountId}
          />
          <BuyerPart form={form} habits={habits} onSettled={goToItems} />
          <ItemsPart form={form} firstCode={firstCode} />
        </div>
      </BillSheet>
    </Modal>
  );
}

function PreviewToggle({ on, onChange }: { on: boolean; onChange: (on: boolean) => void }) {
  const t = useT();
  // The dialog is found from the button that was clicked, so the switch needs no ref to it.
  const toggle = ({ currentTarget }: MouseEvent) => {
    onChange(!on);
    currentTarget.closest(".dialog")?.scrollTo({ top: 0 });
  };
  return (
    <Btn tone="quiet" onClick={toggle}>
      {on ? <ArrowLeft /> : <Eye />}
      {t(on ? "trl_back_to_form" : "trl_preview")}
    </Btn>
  );
}

/**
 * Reads the sequence and the invoices from the store on each change, so a number set by another
 * device shows in an open form. Prefix and pad come from the caller: "27-28-" with pad 3 and
 * sequence 58 gives "27-28-058".
 */
function useNextNumber({ prefix, pad, series }: { prefix: string; pad: number; series: string }): string {
  const invoiceSeq = useBiz((state) => state.invoiceSeq);
  const invoiceSeqBy = useBiz((state) => state.invoiceSeqBy);
  const invoices = useBiz((state) => state.invoices);
  return nextInvoiceNo({ invoices, invoiceSeq, invoiceSeqBy, invoicePrefs: { prefix, pad } }, series).no;
}

/**
 * Joins the item rows to the buyer: the party in the draft sets the price tier and the discount
 * for new prices. With no party the tier is retail and there is no discount.
 */
function ItemsPart({ form, firstCode }: { form: InvoiceFormState; firstCode?: string }) {
  const t = useT();
  const { draft, patch, makesSale, godownId } = form;
  const { party } = draft;
  // Selects a yes or no instead of the list, so an edit to a godown does not draw the items again.
  const hasGodowns = useBiz((state) => state.godowns.length > 0);
  const tier = party?.priceTier ?? "retail";

  // The tier is named only when it is not retail, so that unusual prices are explained. A godown
  // is passed on only if the invoice books a sale and godowns exist, as otherwise no stock would
  // leave one.
  return (
    <section className="part part-items">
      <header>
        <h3>C · Items and services</h3>
        {party && tier !== "retail" && (
          <p className="text-sm font-semibold text-accent">
            Billing at {tierName(tier)} rates for {party.name}.
          </p>
        )}
      </header>
      <LineItemsEditor
        items={draft.items}
        products={form.products}
        taxType={form.split.taxType}
        onChange={form.setItems}
        isJewellery={form.isJewellery}
        noGst={form.noGst}
        tier={tier}
        discPct={party?.extraDiscount}
        godown={makesSale && hasGodowns ? godownId : undefined}
        remember={form.remember}
        firstCode={firstCode}
      />
      <p className="small only-mouse bill-keys">
        <kbd className="kbd">Enter</kbd> item, qty, rate, next item
        <kbd className="kbd">Ctrl</kbd>
        <kbd className="kbd">S</kbd> save
      </p>
      <FormField label={t("ex_note_optional")}>
        <input
          className={fieldCls}
          value={draft.note}
          onChange={(event) => patch({ note: event.target.value })}
          placeholder="Payment terms, warranty…"
          data-codes="other"
        />
      </FormField>
    </section>
  );
}

interface SaveBarProps {
  form: InvoiceFormState;
  no: string;
  /**
   * True from the click until the booking is done.
   */
  busy: boolean;
  onSave: () => void;
}

/** The total, how it is paid, and the one button that matters. On a phone they never leave the thumb. */
function SaveBar({ form, no, busy, onSave }: SaveBarProps) {
  const t = useT();
  const { draft, lines, missing, short, expired, crossesLimit, totals } = form;
  // Short or expired goods only turn the label into "Save anyway" and colour the total; what
  // blocks saving is the reason in missing.
  const lacksGoods = short.length > 0 || expired.length > 0;
  // An invoice that books no sale takes no payment, so no way of paying is shown beside its total.
  const pay = form.makesSale ? INVOICE_PAY_OPTIONS.find(({ value }) => value === draft.pay)?.label : undefined;
  // The number joins the label only when the bill can be saved: "Save invoice INV-0007", but plain
  // "Save invoice" while something is missing.
  return (
    <FormFoot
      label={`${lacksGoods ? "Save anyway" : "Save invoice"}${missing ? "" : ` ${no}`}`}
      title="Save (Ctrl+S)"
      reason={missing}
      busy={busy}
      onSave={onSave}
    >
      <UnpricedNote lines={lines.map(({ name, rate, free }) => ({ name, price: rate, free }))} />
      <BillTotal label={t("inv_total")} value={totals.grandTotal} pay={pay} warns={lacksGoods || crossesLimit} />
    </FormFoot>
  );
}
