/*
 * Holds the user at a door until the mailed code is confirmed. useDeviceCheck owns the challenge,
 * the typed code and the requests; this component draws what it reports and passes typing and
 * presses back to it. The way past without the cloud appears only when the caller gives one.
 */
import { Btn } from "@/kit/Btn";
import { fieldCls } from "@/kit/Field";
import { takeFocus } from "@/kit/takeFocus";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { useDeviceCheck } from "../account/useDeviceCheck";
import { DoorCard, DoorForm, ErrorLine } from "../DoorParts";
import { keepFocus, onEnter } from "../typing";

interface TwoFactorGateProps {
  uid: string;
  /**
   * Handed on to useDeviceCheck and not called from here, so no button on this screen finishes the
   * check directly.
   */
  onDone: () => void;
  /** Goes on without the cloud. */
  onLater?: () => void;
}

/** Asks once on each device for the code that was mailed to the account. */
export function TwoFactorGate({ uid, onDone, onLater }: TwoFactorGateProps) {
  const t = useT();
  const check = useDeviceCheck(uid, onDone);
  // Challenge and error together choose the view. With a challenge the code form shows, along with
  // any error; with neither, only the request to wait; with an error alone, the message and a
  // button to send again.
  const { challenge, code, error, isBusy } = check;

  // The submit button stays off below six characters, so 12345 cannot be pressed through, and also
  // while a request runs. The way to change the email is drawn in each view, so a mistyped address
  // can be left even when no challenge came.
  return (
    <DoorCard
      title={t("au_verify_title")}
      sub={challenge ? fill(t("au_verify_sub"), { email: challenge.to }) : !error && t("au_please_wait")}
    >
      {challenge ? (
        <DoorForm onSubmit={check.verify}>
          <input
            ref={takeFocus}
            className={`${fieldCls} mailed-code`}
            aria-label={t("au_verify_title")}
            inputMode="numeric"
            autoComplete="one-time-code"
            placeholder="••••••"
            value={code}
            onChange={(event) => check.type(event.target.value)}
            onKeyDown={onEnter(check.verify)}
          />
          <ErrorLine>{error}</ErrorLine>
          {check.info && <output className="pos text-sm">{check.info}</output>}
          <Btn type="submit" className="btn-big btn-wide" disabled={isBusy || code.length < 6} onMouseDown={keepFocus}>
            {t(isBusy ? "au_please_wait" : "au_verify")}
          </Btn>
          <Btn tone="quiet" disabled={isBusy} onClick={check.resend}>
            {t("au_resend")}
          </Btn>
          <p className="small">
            {t("au_code_expires")}
            <br />
            {t("au_check_spam")}
          </p>
        </DoorForm>
      ) : (
        error && (
          <>
            <ErrorLine>{error}</ErrorLine>
            <Btn className="btn-big btn-wide" onClick={check.resend}>
              {t("au_resend")}
            </Btn>
          </>
        )
      )}
      {onLater && (
        <Btn tone="quiet" onClick={onLater}>
          {t("shell_later")}
        </Btn>
      )}
      <Btn tone="quiet" disabled={isBusy} onClick={check.changeEmail}>
        {t("au_wrong_email")}
      </Btn>
    </DoorCard>
  );
}
