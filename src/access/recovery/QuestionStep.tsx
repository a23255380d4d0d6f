/*
 * Shows the security question and passes the typed answer to recovery.checkAnswer, which decides
 * whether a code or the new PIN comes next. An offline reset with a wrong answer leads back here.
 */
import { Field } from "@/kit/Field";
import { takeFocus } from "@/kit/takeFocus";
import { SecretInput } from "../shared/SecretInput";
import { onEnter } from "../typing";
import { StepForm } from "./StepForm";
import type { PinRecovery } from "./usePinRecovery";

/** Asks the question whose answer only the owner knows. */
export function QuestionStep({ recovery }: { recovery: PinRecovery }) {
  const { answer, isBusy, method } = recovery;
  // With both proofs a code still follows, so the button promises to continue.
  const action = method === "both" ? "Verify & Continue" : "Verify Answer";
  // An answer of spaces alone keeps the button disabled, just as checkAnswer refuses it. The text
  // is stored as typed and trimmed only when used.
  return (
    <StepForm
      error={recovery.error}
      action={isBusy ? "Verifying Answer..." : action}
      disabled={isBusy || !answer.trim()}
      onSubmit={recovery.checkAnswer}
    >
      <div className="recovery-asked">
        <span className="cap">Security Question</span>
        <b className="title">{recovery.question}</b>
      </div>
      <Field label="Your Secret Answer">
        <SecretInput
          ref={takeFocus}
          what="answer"
          placeholder="Enter secret answer"
          value={answer}
          onChange={(text) => recovery.change({ answer: text })}
          onKeyDown={onEnter(recovery.checkAnswer)}
        />
      </Field>
    </StepForm>
  );
}
