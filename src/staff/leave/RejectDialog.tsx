import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { FormField, inputCls } from "@/kit/Field";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { askToClose } from "@/kit/useDialog";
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
    <Modal open closesBy="escape" onClose={onClose} title={t("reject_title")}>
      <Unsaved draft={{ reason }} question="Discard this reason?" />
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
          <Btn tone="ghost" onClick={() => askToClose()}>
            {t("cancel")}
          </Btn>
        </FormFoot>
      </Form>
    </Modal>
  );
}
