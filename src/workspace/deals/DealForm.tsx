import { numberOf } from "@/base/figures";
import { inr } from "@/base/money";
import { phoneDigits } from "@/base/phones";
import { NotesField } from "@/kit/fields";
import { Form, FormFoot, FormGrid, FormSection } from "@/kit/Form";
import { Sums } from "@/kit/Ledger";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { PhoneField } from "@/kit/PhoneInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { dealOf, NEW_DEAL } from "./deals";

/** The form for a new deal. Closed, it keeps what was typed. */
export function DealForm({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { draft, change, field } = useDraft(NEW_DEAL);
  const { book, busy } = useBooking();
  const deal = dealOf(draft);
  const hasTotal = deal.total > 0;

  const save = () =>
    book({
      write() {
        useBiz.getState().addDeal(deal);
        return deal;
      },
      reset() {
        change(NEW_DEAL);
        onClose();
      },
    });

  return (
    <>
      <Unsaved draft={draft} busy={busy} question="Discard this deal?" />
      <Modal open={open} title="New deal" onClose={onClose}>
        <Form onSave={save}>
          <FormSection title="Project & Client">
            <FormGrid onPhone={1}>
              <TextField className="span-all" label="Project / Service Title *" {...field("title")} />
              <TextField label="Client Name *" placeholder="e.g. Sri Traders" {...field("client")} />
              <PhoneField
                label="Phone (for WhatsApp)"
                placeholder="10-digit number"
                reads={phoneDigits}
                {...field("phone")}
              />
            </FormGrid>
          </FormSection>
          <FormSection title="Financials & Advance">
            <FormGrid>
              <NumberField label="Total Deal Value" caption="Total Deal Value *" placeholder="0" {...field("total")} />
              <NumberField label="Upfront Advance" placeholder="0" {...field("advance")} />
            </FormGrid>
            {hasTotal && (
              <Sums
                lines={[["Upfront Advance:", inr(numberOf(draft.advance))]]}
                total={["Remaining Milestone Balance:", inr(deal.total - deal.advance)]}
              />
            )}
          </FormSection>
          <NotesField
            label="Milestone Terms & Scope (Optional)"
            placeholder="e.g. 50% advance, balance split across milestone 1 & 2"
            {...field("note")}
          />
          <FormFoot
            label={`Create Deal ${hasTotal ? `· ${inr(deal.total)}` : ""}`}
            disabled={!deal.title || !deal.client || !hasTotal}
            busy={busy}
          />
        </Form>
      </Modal>
    </>
  );
}
