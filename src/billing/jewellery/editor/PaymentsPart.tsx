import { Plus, Trash2 } from "lucide-react";
import { type MouseEvent, useRef } from "react";
import { flushSync } from "react-dom";
import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { dropById, patchById } from "@/base/lists";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { TextField } from "@/kit/TextField";
import { focusForKeys } from "@/kit/useDialog";
import { useT } from "@/language/useT";
import { Figure, JEWELLERY_PAY_MODES, WordField } from "../parts";
import type { JewelleryDraft } from "./jewelleryDraft";

interface PaymentsPartProps {
  draft: JewelleryDraft;
  change: (fields: Partial<JewelleryDraft>) => void;
  due: number;
}

/** What the buyer pays now, in one mode or several. */
export function PaymentsPart({ draft: { payments }, change, due }: PaymentsPartProps) {
  const t = useT();
  const newest = useRef<HTMLInputElement>(null);
  const add = ({ detail }: MouseEvent) => {
    const payment = { id: uid("jpay"), date: todayISO(), amount: due, mode: "Cash" };
    // The second half of a double click would add one of 0, and takes the cursor out of the amount.
    if (detail < 2) flushSync(() => change({ payments: [...payments, payment] }));
    focusForKeys(newest.current);
  };
  const patch = (id: string, fields: Partial<(typeof payments)[number]>) =>
    change({ payments: patchById(payments, id, fields) });
  return (
    <section className="bill-pay">
      <SectionHead
        title="Payments"
        action={
          <Btn tone="ghost" onClick={add}>
            <Plus />
            Add payment
          </Btn>
        }
      />
      {payments.length === 0 && (
        <p className="small">
          No payment yet. “Add payment” fills the remaining {inr(due)} — edit if the customer pays less.
        </p>
      )}
      {payments.map(({ id, amount, mode, ref }) => (
        <div
          key={id}
          className="grid grid-cols-[1fr_1fr_auto] items-start gap-2 py-1 *:min-w-0 sm:grid-cols-[1fr_1fr_1fr_auto]"
        >
          <Figure
            ref={newest}
            label={t("amount")}
            value={amount}
            onChange={(typed) => patch(id, { amount: typed })}
            // The second half of a double press of the space bar on "Add payment" would empty it.
            onKeyDown={(press) => press.key === " " && press.preventDefault()}
          />
          <WordField
            label={t("mode_word")}
            words={JEWELLERY_PAY_MODES}
            value={mode}
            onChange={(word) => patch(id, { mode: word })}
          />
          <TextField
            label="Ref"
            className="max-sm:order-last max-sm:col-span-2"
            autoComplete="off"
            value={ref}
            onChange={(text) => patch(id, { ref: text })}
          />
          <Btn
            tone="icon"
            className="self-end"
            aria-label="Remove payment"
            onClick={() => change({ payments: dropById(payments, id) })}
          >
            <Trash2 />
          </Btn>
        </div>
      ))}
    </section>
  );
}
