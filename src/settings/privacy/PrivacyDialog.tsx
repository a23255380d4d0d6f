import { CircleCheck, CloudOff, Trash2 } from "lucide-react";
import { useEffect, useEffectEvent, useState } from "react";
import { cn } from "@/base/classNames";
import { Btn } from "@/kit/Btn";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { takeFocus } from "@/kit/takeFocus";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { PIN_OPEN } from "@/vault/shared/ownerSecret";
import { SecretField } from "../shared/SecretField";

const FLOWS = {
  stop: {
    title: "pr_stop_sync",
    Icon: CloudOff,
    tone: "note-warn",
    warning: "pr_sync_stays_off",
    text: "No more automatic backups or uploads from this device — cloud backup and sync with your other devices switch off. Your local data is untouched.",
    yes: "pr_yes_stop",
    doneTitle: "pr_sync_stopped",
    done: "Cloud sync stopped.",
  },
  delete: {
    title: "pr_delete_cloud",
    Icon: Trash2,
    tone: "note-error",
    warning: "pr_cannot_undo",
    text: "Every encrypted backup, business index and profile row stored on our server for your account will be erased permanently. Your data on this device is not touched.",
    yes: "pr_yes_delete",
    doneTitle: "pr_deleted",
    done: "Cloud data deleted.",
  },
} as const;

export type Flow = keyof typeof FLOWS;

/** Stops the sync or deletes what the cloud has, after the owner's PIN and one more question. */
export function PrivacyDialog({ flow, onClose }: { flow: Flow; onClose: () => void }) {
  const t = useT();
  const [step, setStep] = useState<"pin" | "confirm" | "done">("pin");
  const [secret, setSecret] = useState("");
  const [error, setError] = useState("");
  const [isWorking, setWorking] = useState(false);
  const { title, Icon, tone, warning, text, yes, doneTitle, done } = FLOWS[flow];
  // A device that was just restored has the copy, but not yet the bills after it: those may be in the cloud alone.
  const mayLackBills = useBiz(({ liveSync }) => !["synced", "off"].includes(liveSync.state));
  const { verifyOwnerPin, stopCloudSync, deleteCloudData } = useBiz.getState();

  /** The task answers with what went wrong, or with nothing. */
  async function goOn(to: typeof step, task: () => Promise<string>) {
    setWorking(true);
    setError("");
    const failure = await task().catch(() => t("pr_sync_failed"));
    setWorking(false);
    setError(failure);
    if (failure) return;
    setSecret("");
    setStep(to);
  }

  function checkPin() {
    if (!PIN_OPEN.test(secret)) return setError("Enter your owner PIN.");
    void goOn("confirm", async () => ((await verifyOwnerPin(secret)) ? "" : t("pr_wrong_pin")));
  }

  async function carryOut() {
    const outcome = flow === "delete" ? await deleteCloudData() : { ok: await stopCloudSync(), error: "" };
    return outcome.ok ? "" : outcome.error || t("pr_sync_failed");
  }

  const cancel = (
    <Btn
      tone="ghost"
      className="btn-big"
      ref={step === "confirm" ? takeFocus : undefined}
      disabled={isWorking}
      onClick={onClose}
    >
      {t("cancel")}
    </Btn>
  );

  return (
    <Modal open title={t(step === "done" ? doneTitle : title)} onClose={() => isWorking || onClose()}>
      {step === "pin" && (
        <Form onSave={checkPin}>
          <p>Enter your owner PIN to continue. This protects your data if the phone is handed over.</p>
          <SecretField
            label={t("pr_owner_pin")}
            placeholder="••••"
            value={secret}
            onChange={setSecret}
            data-autofocus
          />
          <FormFoot label={t(isWorking ? "upd_checking_now" : "continue")} error={error} disabled={isWorking}>
            {cancel}
          </FormFoot>
        </Form>
      )}
      {step === "confirm" && (
        <Form onSave={() => void goOn("done", carryOut)}>
          <p className={cn("note", tone)}>
            <Icon />
            <b>{t(warning)}</b>
          </p>
          <p>{text}</p>
          {flow === "delete" && mayLackBills && (
            <b className="neg">
              This device is not in step with the cloud, which may have bills that nobody else has. Wait for “Synced”
              first.
            </b>
          )}
          <FormFoot tone="danger" label={t(isWorking ? "upd_working" : yes)} error={error} disabled={isWorking}>
            {cancel}
          </FormFoot>
        </Form>
      )}
      {step === "done" && <Done text={done} onRead={onClose} />}
    </Modal>
  );
}

function Done({ text, onRead }: { text: string; onRead: () => void }) {
  const read = useEffectEvent(onRead);
  useEffect(() => {
    const timer = setTimeout(() => read(), 1400);
    return () => clearTimeout(timer);
  }, []);

  return (
    <output className="grid justify-items-center gap-1 py-6 text-center">
      <CircleCheck className="size-8 text-pos" />
      <b>{text}</b>
      <span className="small">Your device data is safe.</span>
    </output>
  );
}
