import { faultIn, numberOf, type Typed } from "@/base/figures";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Chip } from "@/kit/Chip";
import { FormField } from "@/kit/Field";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberInput } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { askToClose } from "@/kit/useDialog";
import { useDraft } from "@/kit/useDraft";
import type { Staff } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";
import { MemberField, useChosenMember, useStillHere } from "../screen/MemberField";

interface AdvanceDialogProps {
  /** Who gets it. Without one, the dialog asks, beginning with `suggestedId` or else the first on the list. */
  member?: Staff;
  suggestedId?: string;
  onClose: () => void;
}

const USUAL_AMOUNTS = [500, 1000, 2000, 5000];

/** Gives a member money ahead of the salary. Draw it only while it is open. */
export function AdvanceDialog({ member, suggestedId, onClose }: AdvanceDialogProps) {
  const t = useStaffT();
  const { book, busy } = useBooking();
  const firstId = useChosenMember(undefined);
  const { draft, change, field } = useDraft({ staffId: suggestedId ?? firstId, amount: undefined as Typed, note: "" });
  const chosenId = useStillHere(draft.staffId);
  const staffId = member?.id ?? chosenId;
  const amount = numberOf(draft.amount);

  const give = () =>
    book({
      write() {
        const { advances, addAdvance } = useBiz.getState();
        addAdvance(staffId, amount, draft.note.trim());
        return useBiz.getState().advances !== advances;
      },
      close: onClose,
      stored: () => toast(t("toast_advance", { amt: inr(amount) })),
    });

  return (
    <Modal
      open
      closesBy="escape"
      onClose={onClose}
      title={member ? t("advance_for", { name: member.name }) : t("give_advance")}
    >
      <Unsaved draft={draft} busy={busy} question="Discard this advance?" />
      <Form onSave={give}>
        {!member && <MemberField {...field("staffId")} value={chosenId} />}
        <FormField label={t("amount")} error={faultIn(draft)}>
          <span className="flex items-center gap-2">
            <b aria-hidden>₹</b>
            <NumberInput data-autofocus whole label={t("amount")} placeholder="5000" {...field("amount")} />
          </span>
        </FormField>
        <div className="flex flex-wrap gap-2">
          {USUAL_AMOUNTS.map((usual) => (
            <Chip key={usual} active={usual === amount} onClick={() => change({ amount: usual })}>
              {inr(usual)}
            </Chip>
          ))}
        </div>
        <TextField label={t("note_optional")} placeholder={t("advance_note_ph")} {...field("note")} />
        <p className="small">{t("advance_hint")}</p>
        <FormFoot label={t("confirm_advance")} tone="green" disabled={amount <= 0 || !staffId} busy={busy}>
          <Btn tone="ghost" onClick={() => askToClose()}>
            {t("cancel")}
          </Btn>
        </FormFoot>
      </Form>
    </Modal>
  );
}
