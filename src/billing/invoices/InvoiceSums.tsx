import { memo } from "react";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { Choice } from "@/kit/Choice";
import { FormField } from "@/kit/Field";
import { HelpTip } from "@/kit/HelpTip";
import { Sums } from "@/kit/Ledger";
import { Money } from "@/kit/Money";
import { WarnNote } from "@/kit/Note";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { named } from "@/language/named";
import { useT } from "@/language/useT";
import type { Contact } from "@/store/records/parties";
import type { TaxType } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { ChequeFields } from "../shared/ChequeFields";
import { ExpiredNote } from "../shared/ExpiredNote";
import { GodownSelect } from "../shared/GodownSelect";
import { SPLIT_NAMES, splitReason } from "../shared/taxSplit";
import { UdharNote } from "../shared/UdharNote";
import { INVOICE_PAY_OPTIONS, type InvoiceDraft } from "./invoiceDraft";
import type { useFormHabits } from "./useFormHabits";
import type { InvoiceFormState } from "./useInvoiceForm";

const SPLITS: readonly TaxType[] = ["cgst-sgst", "igst"];
const PART_MODES = ["cash", "upi", "bank", "Cheque"].map((label) => ({ value: label.toLowerCase(), label }));

interface InvoiceSumsProps
  extends
    Pick<InvoiceFormState, "patch" | "split" | "totals" | "makesSale" | "godownId">,
    Pick<InvoiceDraft, "pay" | "partAmount" | "partMode" | "partCheque"> {
  /** Whether a sale of the counter becomes this invoice. */
  isConverted: boolean;
  habits: ReturnType<typeof useFormHabits>;
}

/** What the bill comes to, where its goods leave from, and how it is paid. */
export const InvoiceSums = memo(function InvoiceSums(props: InvoiceSumsProps) {
  const t = useT();
  const { patch, split, totals, makesSale, isConverted, godownId, habits } = props;
  const { pay, partAmount, partMode, partCheque } = props;
  const { taxType, isAutomatic } = split;
  const tax = taxType === "igst" ? [["IGST", totals.igst]] : [["CGST", totals.cgst], ["SGST", totals.sgst]]; // prettier-ignore

  return (
    <>
      <FormField
        className="bill-split"
        label={
          <>
            {t("trl_tax")}
            <HelpTip
              text="Same state = CGST+SGST (half each). Different state = IGST (all together)."
              hi="आपके राज्य में बेचें तो CGST+SGST (आधा-आधा)। दूसरे राज्य में IGST (पूरा एक साथ)।"
            />
          </>
        }
        hint={isAutomatic && splitReason(split)}
      >
        <div className="seg seg-wide">
          {SPLITS.map((choice) => (
            <button
              key={choice}
              type="button"
              aria-pressed={choice === taxType}
              disabled={isAutomatic}
              onClick={() => patch({ ownSplit: choice })}
            >
              {SPLIT_NAMES[choice]}
            </button>
          ))}
        </div>
      </FormField>

      <Sums
        lines={[
          ...(totals.discount > 0 ? [[t("discount"), `−${inr(totals.discount)}`] as const] : []),
          [t("inv_taxable"), inr(totals.taxable)],
          ...tax.map(([name, amount]) => [name, inr(amount)] as const),
          ...(totals.charges > 0 ? [["Freight & other charges", inr(totals.charges)] as const] : []),
          ...(totals.roundOff === 0 ? [] : [["Round off", inr(totals.roundOff)] as const]),
        ]}
        total={[t("inv_total"), <Money key="total" value={totals.grandTotal} size="lg" />]}
      />

      {makesSale && (
        <GodownSelect
          label="Dispatch from"
          value={godownId}
          onChange={(chosen) => habits.change({ godownId: chosen })}
        />
      )}
      {makesSale && (
        <div className="field bill-pay">
          <span className="cap">{t("payment_word")}</span>
          <Choice
            label={t("payment_word")}
            value={pay}
            onChange={(chosen) => patch({ pay: chosen, isPayTyped: true })}
            options={INVOICE_PAY_OPTIONS}
          />
        </div>
      )}
      {makesSale && pay === "part" && (
        <div className="grid grid-cols-2 items-start gap-2">
          <NumberField
            label="Amount received now"
            caption="Received now"
            aria-label="Amount received now"
            value={partAmount}
            onChange={(typed) => patch({ partAmount: typed })}
            placeholder="Received now ₹"
          />
          <FormField label="Received by">
            <Select
              value={partMode}
              onChange={(chosen) => patch({ partMode: chosen })}
              options={named(PART_MODES, t)}
            />
          </FormField>
        </div>
      )}
      {makesSale && pay === "part" && partMode === "cheque" && (
        <ChequeFields value={partCheque} onChange={(cheque) => patch({ partCheque: cheque })} />
      )}
      {!makesSale && (
        <p className="small">
          {isConverted
            ? "Linked to the sale it came from. Stock and payment stay on that sale."
            : "This invoice books no sale and no udhar. Bill what you sell at the Jewellery Counter."}
        </p>
      )}
    </>
  );
});

/** The party of a khata, told from another one of its name. */
function khataName({ name, phone, address }: Contact): string {
  const isShared = useBiz.books.partiesOf({ customer: name }).length > 1;
  return inOneLine(name, isShared && (phone || address));
}

/** What the user should know before saving. None of it keeps the bill from being saved. */
export function BillWarnings({
  form: { draft, totals, udhar, unrecorded, dueAfter, party, short, expired },
}: {
  form: InvoiceFormState;
}) {
  const { salePaid = totals.grandTotal } = draft;
  return (
    <>
      {inr(salePaid) !== inr(totals.grandTotal) && (
        <WarnNote>
          The sale came to {inr(salePaid)} and stays so: this bill changes neither the khata nor what was paid.
        </WarnNote>
      )}
      {udhar > 0 && (
        <p className="bill-udhar">
          Goes to udhar: <b>{inr(udhar)}</b>
          {party && (
            <>
              {" "}
              · khata of {khataName(party)} after this <b>{inr(dueAfter)}</b>
            </>
          )}
        </p>
      )}
      <UdharNote custId={party?.id} name={draft.billTo} udhar={udhar} />
      {unrecorded > 0 && (
        <WarnNote>
          {inr(unrecorded)} is more than the bill and will not be recorded. Receive what is for older bills in the
          khata.
        </WarnNote>
      )}
      <ExpiredNote goods={expired} />
      {short.length > 0 && (
        <WarnNote>
          More than you have in stock:{" "}
          {short.map(({ name, have, want }) => `${name} (have ${have}, billing ${want})`).join(", ")}. Stock will go
          below zero.
        </WarnNote>
      )}
    </>
  );
}
