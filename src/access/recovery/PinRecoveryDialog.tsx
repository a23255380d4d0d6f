/*
 * Shows the PIN recovery in a modal, one step at a time. The hook usePinRecovery holds the whole
 * state, and its step alone chooses what is drawn: a wait, a dead end, a success note, or one of
 * three forms under a numbered list of the way. The forms get the recovery object and call its
 * methods, so moving on is just a change of step.
 */
import { Check, CircleCheck, LoaderCircle } from "lucide-react";
import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { useBiz } from "@/store/useBiz";
import { STAFF_ALONE_MSG } from "@/vault/shared/ownerSecret";
import type { RecoveryServer } from "../accessServices";
import { CodeStep } from "./CodeStep";
import { NewPinStep } from "./NewPinStep";
import { QuestionStep } from "./QuestionStep";
import { type PinRecovery, usePinRecovery } from "./usePinRecovery";

interface PinRecoveryDialogProps {
  open: boolean;
  /**
   * Called when the modal is closed, from the dead end's button, and after a success.
   */
  onClose: () => void;
  /**
   * Gets the new PIN itself, before onClose is called.
   */
  onSuccess: (newPin: string) => void;
  server: RecoveryServer;
}

/** Lets an owner who forgot the PIN set a new one. Each opening starts anew. */
export function PinRecoveryDialog({ open, onClose, onSuccess, server }: PinRecoveryDialogProps) {
  // The state lives in Recovery, inside the modal. Held up here, it would last as long as this
  // component does, whether the dialog is open or not, and typed secrets with it.
  return (
    <Modal open={open} onClose={onClose} title="Account PIN Recovery">
      <Recovery
        server={server}
        onClose={onClose}
        onSuccess={(pin) => {
          // The PIN is handed over before the dialog closes, so the caller has it by the time
          // onClose runs.
          onSuccess(pin);
          onClose();
        }}
      />
    </Modal>
  );
}

/**
 * Keyed by the recovery method. The order of the steps gives their numbers and decides which count
 * as done, so it must agree with the order in which recoveryFlow moves. The literal types let each
 * step serve as a key of STEPS.
 */
const WAYS = {
  both: { title: "Two-Step Verification", steps: ["question", "otp", "new_pin"] },
  question: { title: "Security Question Recovery", steps: ["question", "new_pin"] },
  otp: { title: "Email OTP Recovery", steps: ["otp", "new_pin"] },
} as const;

const STEPS = { question: "Question", otp: "Email OTP", new_pin: "New PIN" };

function Recovery({ server, onClose, onSuccess }: Pick<PinRecoveryDialogProps, "server" | "onClose" | "onSuccess">) {
  const recovery = usePinRecovery(server, onSuccess);
  // There is no default, so a step added to RecoveryState needs its own case here.
  switch (recovery.step) {
    case "loading":
      return (
        <output className="recovery-wait">
          <LoaderCircle className="spin" />
          Loading recovery challenge…
        </output>
      );
    // The error carries the reason, such as codes by e-mail that need the server. It may be empty
    // when nothing was ever set up.
    case "unconfigured":
      return <Unconfigured why={recovery.error} onClose={onClose} />;
    case "success":
      return (
        <output className="recovery-wait">
          <CircleCheck className="pos" />
          <b className="title">PIN Reset Successfully</b>
          <p>Your vault has been re-encrypted with your new PIN. Unlocking your business…</p>
        </output>
      );
    case "question":
      return (
        <Way recovery={recovery}>
          <QuestionStep recovery={recovery} />
        </Way>
      );
    case "otp":
      return (
        <Way recovery={recovery}>
          <CodeStep recovery={recovery} />
        </Way>
      );
    case "new_pin":
      return (
        <Way recovery={recovery}>
          <NewPinStep recovery={recovery} />
        </Way>
      );
  }
}

/** The way to the new PIN, and the step that the owner is at. */
function Way({ recovery, children }: { recovery: PinRecovery; children: React.ReactNode }) {
  const { title, steps } = WAYS[recovery.method];
  // With the method "both" at the step "otp" this is 1: the question at 0 gets its check mark, the
  // code is current, and the new PIN is still ahead.
  const at = steps.findIndex((step) => step === recovery.step);
  return (
    <>
      <p className="muted">{title}</p>
      <ol className="recovery-way">
        {steps.map((step, index) => (
          <li key={step} aria-current={index === at ? "step" : undefined} data-done={index < at}>
            {index + 1}. {STEPS[step]}
            {index < at && <Check aria-label="done" />}
          </li>
        ))}
      </ol>
      {children}
    </>
  );
}

/**
 * The first reason that applies is shown: that the device is for staff alone, then the reason
 * given, then the general explanation.
 */
function Unconfigured({ why, onClose }: { why: string; onClose: () => void }) {
  const isForStaff = useBiz.getState().isForStaffAlone();
  return (
    <div className="recovery-step">
      {!isForStaff && <h3 className="title">No Recovery Method Configured</h3>}
      <p>
        {(isForStaff && STAFF_ALONE_MSG) ||
          why ||
          `A PIN recovery method (Security Question or Recovery Email) was not configured for this account. Because ${APP_NAME} uses zero-knowledge local encryption, PINs cannot be recovered without saved recovery settings.`}
      </p>
      <Btn className="btn-big btn-wide" onClick={onClose}>
        Return to Login
      </Btn>
    </div>
  );
}
