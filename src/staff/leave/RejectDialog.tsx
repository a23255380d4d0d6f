import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { FormField, inputCls } from "@/kit/Field";
import { Form, FormFoot } from "@/kit/Form";
import { FormModal } from "@/kit/FormModal";
import { toast } from "@/kit/Toaster";
import { useBiz } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";

/** Asks why a leave is refused, and refuses it. Draw it only while it is open. */
export function RejectDialog({ requestId, onClose }: { requestId: string; onClose: () => void }) {
  const t = useStaffT();
  const [reason, setReason] = useState("");
  const reject = () => {
    // The member can withdraw it on another device while the reason is being typed.
    if (!useBiz.getState().decideLeaveRequest(requestId, "rejected", reason))
      toast("This request was withdrawn or answered meanwhile.", "err");
    onClose();
  };

  return (
    <FormModal open closesBy="escape" discards="Discard this reason?" onClose={onClose} title={t("reject_title")}>
      <Form onSave={reject}>
        <FormField label={t("reject_reason")} hint={t("reject_hint")}>
          <textarea
            data-autofocus
            className={inputCls}
            rows={3}
            placeholder={t("reject_ph")}
            value={reason}
            onChange={(event) => setReason(event.target.value)}
          />
        </FormField>
        <FormFoot label={t("reject")} tone="danger" disabled={!reason.trim()}>
          <Btn tone="ghost" onClick={onClose}>
            {t("cancel")}
          </Btn>
        </FormFoot>
      </Form>
    </FormModal>
  );
}
