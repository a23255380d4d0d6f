/*
 * Draws the two faces of sign-in by e-mail: entering an account, and asking for a reset mail.
 * Neither panel holds state; values, messages and the busy flag all come from the one `form`
 * object, and what is typed goes back through `form.change`. Submitting leads to `form.submit` or
 * `form.sendReset`, which check the input themselves, so the fields carry no validation of their
 * own.
 */
import { Btn } from "@/kit/Btn";
import { Field, fieldCls } from "@/kit/Field";
import { Segmented } from "@/kit/Segmented";
import { takeFocus } from "@/kit/takeFocus";
import { useT } from "@/language/useT";
import { DoorForm, ErrorLine } from "../DoorParts";
import { SecretInput } from "../shared/SecretInput";
import { keepFocus } from "../typing";
import type { SignInForm } from "./useSignIn";

/** Signing up or logging in, with Google or with an address and a password. */
export function SignInPanel({ form }: { form: SignInForm }) {
  // Without `disabled` on both buttons a second press could start another sign-in while one is
  // running.
  const t = useT();
  const { tab, isBusy } = form;
  // Changing the tab alters only `tab`, so address, password and even the hidden name stay typed.
  // A name left from signing up is still passed along when logging in, where it serves if the
  // account has none.
  const isSignup = tab === "signup";
  return (
    <>
      <Btn tone="ghost" className="btn-big btn-wide" disabled={isBusy} onClick={form.enterByGoogle}>
        {t("au_continue_google")}
      </Btn>
      <p className="small door-or">or email</p>
      <Segmented
        className="seg-wide seg-light"
        value={tab}
        onChange={form.chooseTab}
        options={[
          { value: "signup", label: t("au_signup") },
          { value: "login", label: "Log in" },
        ]}
      />
      <DoorForm onSubmit={form.submit}>
        {isSignup && (
          <Field label={t("au_your_name")}>
            <input
              className={fieldCls}
              autoComplete="name"
              placeholder="Asha Navrangi"
              value={form.name}
              onChange={(event) => form.change({ name: event.target.value })}
            />
          </Field>
        )}
        <EmailField form={form} />
        <Field label="Password">
          <SecretInput
            what={{ show: t("au_show_pw"), hide: t("au_hide_pw") }}
            aria-label="Password"
            autoComplete={isSignup ? "new-password" : "current-password"}
            placeholder={t("au_min6")}
            value={form.password}
            onChange={(password) => form.change({ password })}
          />
        </Field>
        <ErrorLine>{form.error}</ErrorLine>
        {form.info && <output className="pos text-sm">{form.info}</output>}
        <Btn type="submit" className="btn-big btn-wide" disabled={isBusy} onMouseDown={keepFocus}>
          {t(isBusy ? "au_please_wait" : isSignup ? "au_create_account" : "au_log_in")}
        </Btn>
      </DoorForm>
      {!isSignup && (
        <Btn tone="quiet" onClick={() => form.showReset(true)}>
          {t("au_forgot")}
        </Btn>
      )}
    </>
  );
}

/** Asks for the mail with which a new password is set. */
export function ResetPanel({ form }: { form: SignInForm }) {
  // Only `form.error` is shown here. After a sent mail `sendReset` sets `info` and clears
  // `isResetting` together, so the good news is left for the sign-in panel to show.
  const t = useT();
  return (
    <DoorForm onSubmit={form.sendReset}>
      <h2 className="title mt-2">{t("au_reset_pw")}</h2>
      <p className="small">{t("au_reset_sub")}</p>
      <EmailField form={form} isFirst />
      <ErrorLine>{form.error}</ErrorLine>
      <Btn type="submit" className="btn-big btn-wide" disabled={form.isBusy} onMouseDown={keepFocus}>
        {form.isBusy ? "Sending…" : t("au_send_reset")}
      </Btn>
      <Btn tone="quiet" onClick={() => form.showReset(false)}>
        {t("au_back_signin")}
      </Btn>
    </DoorForm>
  );
}

/**
 * Both panels bind this field to the same `form.email`, so an address typed for a failed login is
 * already there when a reset is asked for. The text is kept as typed; the spaces around it are
 * trimmed only when it is checked or sent.
 */
function EmailField({ form, isFirst }: { form: SignInForm; isFirst?: boolean }) {
  return (
    <Field label="Email">
      <input
        ref={isFirst ? takeFocus : undefined}
        className={fieldCls}
        type="email"
        autoComplete="email"
        placeholder="name@example.com"
        value={form.email}
        onChange={(event) => form.change({ email: event.target.value })}
      />
    </Field>
  );
}
