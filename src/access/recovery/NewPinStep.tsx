/*
 * Asks for the new PIN twice and leaves the change itself to recovery.resetPin. Both texts live in
 * the recovery state, not here, so they survive when a wrong answer, found out only at the reset,
 * sends the owner back to the question.
 */
import { CircleCheck } from "lucide-react";
import { Field } from "@/kit/Field";
import { takeFocus } from "@/kit/takeFocus";
import { cleanPin } from "@/vault/shared/ownerSecret";
import { SecretInput } from "../shared/SecretInput";
import { onEnter } from "../typing";
import { StepForm } from "./StepForm";
import type { PinRecovery } from "./usePinRecovery";

/**
 * Stands alone offline, and follows the note of success when the server has confirmed the proofs.
 */
const CHOOSE = "Choose a new master PIN to re-encrypt your vault on this device.";

/** Asks for the new PIN, twice. */
export function NewPinStep({ recovery }: { recovery: PinRecovery }) {
  // The button compares the two texts, but resetPin has the last word: it tests the PIN rule and
  // the match again, also because Enter in the second field reaches it without the button.
  const { pin, confirmation, isBusy } = recovery;
  return (
    <StepForm
      error={recovery.error}
      action={isBusy ? "Re-encrypting Vault..." : "Reset PIN & Unlock"}
      disabled={isBusy || pin.length < 4 || pin !== confirmation}
      onSubmit={recovery.resetPin}
    >
      {recovery.isOffline ? (
        // Whether the answer is right shows only when it is used.
        <p>{CHOOSE}</p>
      ) : (
        <p className="note recovery-passed">
          <CircleCheck />
          <span>
            <b>Verification successful.</b> {CHOOSE}
          </span>
        </p>
      )}
      <Field label="New Master PIN (4–12 digits)">
        <SecretInput
          ref={takeFocus}
          what="new PIN"
          inputMode="numeric"
          placeholder="Enter new PIN"
          value={pin}
          onChange={(text) => recovery.change({ pin: cleanPin(text, false) })}
        />
      </Field>
      <Field label="Confirm New PIN">
        <SecretInput
          what="confirmation"
          inputMode="numeric"
          placeholder="Repeat new PIN"
          value={confirmation}
          onChange={(text) => recovery.change({ confirmation: cleanPin(text, false) })}
          onKeyDown={onEnter(recovery.resetPin)}
        />
      </Field>
    </StepForm>
  );
}
