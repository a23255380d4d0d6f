/*
 * Holds one order draft in state and books it through the store. The head, the buyer question, the
 * line editor and the note all write into that draft, and the total, the missing-field reason and
 * the rates are worked out from it on each draw. Saving first checks for gaps, then for an open
 * question about the buyer, then settles who the party is, notes the party, and only then adds the
 * order. The dialog stays until the booking reports that it is done.
 */
import { useCallback, useMemo, useState } from "react";
import { BuyerQuestion } from "@/billing/shared/BuyerQuestion";
import { LineItemsEditor } from "@/billing/shared/LineItemsEditor";
import { linesToSave } from "@/billing/shared/lines/draftLine";
import { partyNoted } from "@/billing/shared/keepBuyer";
import { usePartyHolder } from "@/billing/shared/usePartyHolder";
import { useBuyerQuestion } from "@/billing/shared/useBuyerQuestion";
import { numbered, soldTo, whoOwes } from "@/billing/shared/whoBuys";
import { BillSheet, BillTotal } from "@/kit/BillSheet";
import { FormFoot } from "@/kit/Form";
import { Sums } from "@/kit/Ledger";
import { Modal } from "@/kit/Modal";
import { Money } from "@/kit/Money";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { Unsaved } from "@/kit/Unsaved";
import { useNewDay } from "@/kit/useNewDay";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { showGstOnDocs } from "@/store/gst/gst";
import { nameKey } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem } from "@/store/records/sales";
import { orderValue } from "@/store/sales/orders";
import { useBiz } from "@/store/useBiz";
import {
  emptyOrder,
  type OrderDraft,
  orderOf,
  type PartyChoice,
  salesmanOf,
  whatIsMissing,
  withParty,
} from "./orderDraft";
import { OrderHead } from "./OrderHead";
import { ratesText } from "./orderTexts";

interface OrderFormProps {
  /** Those to choose from. */
  parties: readonly Contact[];
  /** The salesman at the keys, who books only for himself. */
  scope?: string;
  /** The party that is chosen from the start. */
  party?: Contact;
  /**
   * Called when the dialog is closed by hand and after a booking went through.
   */
  onClose: () => void;
}

/** The dialog that books an order. */
export function OrderForm({ parties, scope, party, onClose }: OrderFormProps) {
  const t = useT();
  const products = useBiz((state) => state.products);
  const noGst = useBiz((state) => !showGstOnDocs(state.business));
  // The function runs on the first draw only, so a later change of party or noGst from outside
  // does not reset what was typed.
  const [draft, setDraft] = useState(() => emptyOrder(noGst, party));
  // Merges into the current draft, not into the one of the last draw, so two changes in a row both
  // survive. It keeps the same identity throughout, which setItems relies on.
  const patch = useCallback((fields: Partial<OrderDraft>) => setDraft((current) => ({ ...current, ...fields })), []);
  const setItems = useCallback((items: InvoiceItem[]) => patch({ items }), [patch]);
  const choose = useCallback(
    (chosen: PartyChoice) => setDraft((current) => withParty(current, chosen, { products, noGst })),
    [products, noGst],
  );
  // Keeps the chosen party in step with the list: one that was merged into another is replaced,
  // and one that was deleted leaves the order without a party.
  usePartyHolder(draft.party, parties, choose);
  const { partiesOf } = useBiz.books;
  /** The order for the party that a new one turns out to be. */
  const settled = (typed: OrderDraft): OrderDraft => {
    // Only a party typed as new is looked up; one chosen from the list is already settled.
    const meant = typed.isNew ? whoOwes(typed, partiesOf).party : undefined;
    // The register's match counts only if its name agrees with the typed one and this user may
    // choose it. So "om" becomes the known "Om", while a party outside the list leaves the draft
    // as it is. The same object is then returned, and React has nothing to redraw.
    const isKnown = meant && nameKey(meant.name) === nameKey(typed.billTo) && parties.some(({ id }) => id === meant.id);
    return isKnown ? withParty(typed, meant, { products, noGst }) : typed;
  };

  // Undefined for a new party, so the editor gets no price tier or discount and no rates are
  // shown.
  const buyer = draft.party;
  const rates = buyer && ratesText(buyer);
  // Valued from the lines as they would be saved, and only when they change: typing a note does
  // not add them up again.
  const value = useMemo(() => orderValue(linesToSave(draft.items)), [draft.items]);
  // It becomes a bill on credit, for the party that it notes.
  const asked = useBuyerQuestion(draft.isNew ? draft : undefined, true);
  const missing = whatIsMissing(draft);

  const { book, busy } = useBooking();
  // Returns the stored order, or undefined when nothing was booked. The checks belong here because
  // the keyboard shortcut reaches save without the button.
  const write = () => {
    if (missing) return undefined;
    // An unanswered question stops the booking. The user answers it and saves again.
    if (asked.isOpen) {
      asked.ask();
      return undefined;
    }
    // Settled once more, since the shortcut can save while the cursor is still in the name field
    // and no blur has happened. The draft follows because the form stays visible until the order
    // is stored.
    const order = settled(draft);
    setDraft(order);
    // Read from the settled order, whose party may differ from the typed one.
    const salesmanId = salesmanOf(order, scope);
    // The party is noted before the order is added. Its fields are spread last, so they win over
    // those that orderOf gives.
    const noted = partyNoted(useBiz.getState, order, salesmanId ? { salesmanId } : {});
    return useBiz.getState().addSalesOrder({ ...orderOf(order, salesmanId), ...noted });
  };
  const save = () =>
    book({ write, close: onClose, stored: ({ no, customer }) => toast(`Order ${no} booked for ${customer}`) });
  useShortcut("form.save", save);
  // One line with a name is enough; a name of blanks does not count.
  const isBegun = draft.items.some(({ name }) => name.trim());
  useNewDay({ date: draft.date, isBegun }, (date) => patch({ date }));

  return (
    <Modal open size="lg" title={t("db_new_order")} onClose={onClose}>
      <Unsaved draft={draft} busy={busy} question="Discard this order?" />
      <BillSheet
        sums={
          <div className="grid gap-1">
            <Sums lines={[]} total={["Order value", <Money key="value" value={value} size="lg" />]} />
            {!noGst && <p className="small text-end">incl. GST</p>}
          </div>
        }
        foot={
          <FormFoot label="Book order" title="Save (Ctrl+S)" reason={missing} busy={busy} onSave={save}>
            <BillTotal label="Order value" value={value} />
          </FormFoot>
        }
      >
        <OrderHead
          draft={draft}
          parties={parties}
          scope={scope}
          onChoose={choose}
          onChange={patch}
          onPhone={(phone) => patch(numbered(draft, phone, partiesOf))}
          onName={(billTo) => setDraft((current) => soldTo(current, { billTo }, { products, noGst }))}
          onLeave={() => setDraft(settled)}
        />
        <BuyerQuestion
          asked={asked}
          buyer={draft}
          sellTo={(answer) => {
            // An answer that names nobody in the list takes the second branch, which clears the
            // party but keeps the answer's fields.
            const known = parties.find(({ id }) => id === answer.custId);
            if (known) choose(known);
            // A salesman cannot choose the party of another one, only say that the order is for it.
            else patch({ ...answer, party: undefined });
          }}
          isOrder
        />
        <section className="grid grid-cols-1 gap-2">
          <header className="flex flex-wrap items-baseline justify-between gap-x-3">
            <h3 className="cap">{t("items")}</h3>
            {rates && <p className="text-sm font-semibold text-accent">{rates}</p>}
          </header>
          <LineItemsEditor
            items={draft.items}
            products={products}
            taxType="cgst-sgst"
            onChange={setItems}
            noGst={noGst}
            tier={buyer?.priceTier}
            discPct={buyer?.extraDiscount}
          />
          <p className="small">Booking an order does not touch stock. Stock goes out when you make the invoice.</p>
        </section>
        <TextField
          label={t("note")}
          placeholder="e.g. send with Monday's van"
          data-codes="other"
          value={draft.note}
          onChange={(note) => patch({ note })}
        />
      </BillSheet>
    </Modal>
  );
}
