/*
 * Draws the e-mail step in two stages, told apart by whether recovery has an otpId. Without one
 * there is only a button that sends a code; with one there is the field for the six digits and a
 * way to send another. The typed code is kept in recovery, whose checkCode decides whether the
 * owner moves on.
 */
import { digitsUpTo } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { Field, fieldCls } from "@/kit/Field";
import { takeFocus } from "@/kit/takeFocus";
import { onEnter } from "../typing";
import { StepForm } from "./StepForm";
import type { PinRecovery } from "./usePinRecovery";

/** Sends a code to the owner's e-mail address, and asks for it. */
export function CodeStep({ recovery }: { recovery: PinRecovery }) {
  // The resend button sleeps while resendIn is above 0. Sending a code sets it to 45, so the label
  // starts at "Resend code (45s)".
  const { code, error, isBusy, resendIn } = recovery;
  const address = (
    <div className="recovery-asked">
      <span className="cap">Recovery Email</span>
      <p>
        Verification code will be sent to: <b>{recovery.email}</b>
      </p>
    </div>
  );

  // A resend replaces one id with another, so the code field stays in place.
  if (!recovery.otpId)
    return (
      <StepForm
        error={error}
        action={isBusy ? "Sending Code..." : "Send Verification Code"}
        disabled={isBusy}
        onSubmit={recovery.sendCode}
      >
        {address}
        <p>Click below to generate and dispatch a 6-digit one-time code to your verified recovery email address.</p>
      </StepForm>
    );

  // The button needs exactly six characters, so "12345" leaves it disabled. Enter calls checkCode
  // without the button, which is why checkCode tests the format again.
  return (
    <StepForm
      error={error}
      action={isBusy ? "Verifying Code..." : "Verify Code & Continue"}
      disabled={isBusy || code.length !== 6}
      onSubmit={recovery.checkCode}
    >
      {address}
      <Field label="Enter 6-Digit OTP Code">
        <input
          ref={takeFocus}
          className={`${fieldCls} mailed-code`}
          inputMode="numeric"
          autoComplete="one-time-code"
          placeholder="000000"
          value={code}
          onChange={(event) => recovery.change({ code: digitsUpTo(6)(event.target.value) })}
          onKeyDown={onEnter(recovery.checkCode)}
        />
      </Field>
      <div className="recovery-resend">
        <span className="small">Code expires in 5 minutes</span>
        <Btn tone="quiet" disabled={isBusy || resendIn > 0} onClick={recovery.sendCode}>
          {resendIn > 0 ? `Resend code (${resendIn}s)` : "Resend code"}
        </Btn>
      </div>
    </StepForm>
  );
}
