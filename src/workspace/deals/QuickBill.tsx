import { clockTime, todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { billDays } from "@/base/typed";
import { BuyerQuestion } from "@/billing/shared/BuyerQuestion";
import { useNamedBuyer } from "@/billing/shared/useNamedBuyer";
import { BillTotal } from "@/kit/BillSheet";
import { ChoiceField } from "@/kit/Choice";
import { DateField } from "@/kit/DateField";
import { ListField } from "@/kit/fields";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useNewDay } from "@/kit/useNewDay";
import { named } from "@/language/named";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { useBiz } from "@/store/useBiz";
import { missingIn, NEW_QUICK_BILL, type QuickBillDraft, quickSale } from "./services";

interface QuickBillProps {
  start: QuickBillDraft;
  services: readonly Product[];
  /** Gets the draft with which the next quick bill starts. */
  onClose: (kept: QuickBillDraft) => void;
}

const MODES = [
  { value: "cash", label: "CASH" },
  { value: "upi", label: "UPI" },
  { value: "credit", label: "credit" },
] as const;

/** Bills a service, or any amount, as a counter sale. Place it only while it is open. */
export function QuickBill({ start, services, onClose }: QuickBillProps) {
  const t = useT();
  const { draft, field, change } = useDraft({ ...start, date: todayISO(), time: clockTime() });
  const isBegun = draft.client.trim() !== "" || draft.amount !== undefined;
  useNewDay({ date: draft.date, isBegun }, (date) => change({ date, time: clockTime() }));
  const { book, busy } = useBooking();
  const service = services.find(({ id }) => id === draft.serviceId);
  const { asked, customer, noted, ...who } = useNamedBuyer(draft.client, draft.mode === "credit");
  const sale = { ...quickSale(draft, service), customer };
  const options = services.map(({ id, name, price, duration }) => ({
    value: id,
    label: inOneLine(name, inr(price), duration),
  }));

  const bill = () => {
    if (asked.isOpen) return asked.ask();
    book({
      write: () => useBiz.getState().addSale({ ...sale, ...noted() }),
      close: () => onClose(NEW_QUICK_BILL),
      stored: () => toast(`${inr(sale.amount)} billed · ${sale.customer}`),
    });
  };

  return (
    <Modal open keepsTyped title={t("dl_quick_bill")} onClose={() => onClose(busy ? NEW_QUICK_BILL : draft)}>
      <Form onSave={bill}>
        <Unsaved draft={draft} busy={busy} question="Discard this quick bill?" />
        <FormGrid>
          <DateField label={t("date")} {...billDays()} {...field("date")} />
          <TextField label={t("time")} type="time" {...field("time")} />
        </FormGrid>
        <TextField label={t("pj_client")} placeholder={t("dl_client_name")} data-autofocus {...field("client")} />
        <ListField
          label={t("service")}
          options={[{ value: "", label: t("ap_manual_entry") }, ...options]}
          {...field("serviceId")}
        />
        {!service && <NumberField label={t("amount")} placeholder="0" {...field("amount")} />}
        <ChoiceField
          className="bill-pay"
          label={t("payment_word")}
          columns={3}
          options={named(MODES, t)}
          {...field("mode")}
        />
        <BuyerQuestion asked={asked} {...who} />
        <FormFoot label={`Bill ${inr(sale.amount)}`} reason={missingIn(sale)} disabled={sale.amount <= 0} busy={busy}>
          <BillTotal label={t("payment_word")} pay={t(draft.mode)} />
        </FormFoot>
      </Form>
    </Modal>
  );
}
