/*
 * Draws the form where the owner types a PIN or passphrase, once to open the vault or twice to
 * create it. The form object holds the typed texts, the error and the submit. Kept here is only
 * what concerns the screen: whether the secret is shown, which field the number pad writes to, and
 * whether there is a touch screen. Fields and pad write through the same setters, so both get the
 * same cleaning.
 */
import { Check } from "lucide-react";
import { type KeyboardEvent, useRef, useState } from "react";
import { IS_HATU } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Field } from "@/kit/Field";
import { takeFocus } from "@/kit/takeFocus";
import { lockText } from "@/language/lockTexts";
import { useFirstT } from "@/language/useFirstT";
import { platform, useBiz } from "@/store/useBiz";
import { DoorForm, ErrorLine } from "../DoorParts";
import { NumberPad } from "./NumberPad";
import { SecretInput } from "../shared/SecretInput";
import { keepFocus, onEnter } from "../typing";
import type { OwnerForm } from "./useOwnerForm";

interface OwnerPanelProps {
  mode: "setup" | "unlock";
  /**
   * Must be made with the same mode as this panel: the form chooses its rules and its create or
   * open by its own mode, while the panel's mode decides only fields and texts.
   */
  form: OwnerForm;
  onForgot: () => void;
}

/** Keys of the lock screen's texts, or texts that are the same in every language. */
const WORDS = {
  setup: {
    pin: { label: "choose_pin", placeholder: "6–12 digits" },
    password: { label: "Choose a password", placeholder: "8+ characters" },
    action: "create_vault",
    busy: "creating_vault",
  },
  unlock: {
    pin: { label: "owner_pin", placeholder: "••••" },
    password: { label: "Owner password", placeholder: "Password" },
    action: "unlock",
    busy: "unlocking",
  },
};

/**
 * Either sign is enough, so a laptop with a touch screen counts as touch too.
 */
const isTouch = () => "ontouchstart" in window || navigator.maxTouchPoints > 0;

/** Where the owner types his PIN or passphrase, the first time twice. */
export function OwnerPanel({ mode, form, onForgot }: OwnerPanelProps) {
  const t = useFirstT();
  const lang = useBiz((state) => state.lang);
  const user = useBiz((state) => state.user);
  // Both fields follow this one switch, though only the first has the control for it.
  const [isShown, setShown] = useState(false);
  // Follows the focus, so that the pad goes on writing to the field the owner touched last.
  const [padTarget, setPadTarget] = useState<"secret" | "confirmation">("secret");
  // The function itself is passed, not its result, so it runs for the first render only and the
  // keyboard does not change while somebody types.
  const [hasTouch] = useState(isTouch);
  const isSetup = mode === "setup";
  const { isPassphrase, isBusy, secret, confirmation } = form;
  const text = (key: string) => lockText(lang, key);

  // The text and its setter must be chosen by the same target. The pad builds a whole new value
  // from them, always at the end: with "12" typed, the digit 3 sets "123" and the back key sets
  // "1".
  const typed = padTarget === "secret" ? secret : confirmation;
  const type = padTarget === "secret" ? form.setSecret : form.setConfirmation;
  const words = WORDS[mode];
  const { label, placeholder } = isPassphrase ? words.password : words.pin;
  // On a touch screen the pad takes the place of the system's keyboard.
  const inputMode = isPassphrase ? "text" : hasTouch ? "none" : "numeric";
  // Stays null when unlocking, where no second field is drawn.
  const repeat = useRef<HTMLInputElement>(null);
  // In setup, a first Enter after a good secret moves to the second field instead of complaining
  // that the two differ. With "739154" and an empty confirmation the focus moves on; with "12"
  // nothing needs repeating yet, so submit runs and shows the PIN rule. When unlocking,
  // needsRepeat stays false and this submits at once.
  const goOn = () => {
    if (!form.needsRepeat) return form.submit();
    form.clearError();
    repeat.current?.focus();
  };
  const onKeyDown = (event: KeyboardEvent) => onEnter(goOn)(event);
  // Matches what the form's create does: a signed-in owner gets a blank business there and the
  // demo choice is not read, so it is not offered. A user counts only where sign-in is configured.
  const offersDemo = isSetup && !IS_HATU && !(platform.signIn.configured && user);

  // The first field takes the focus by itself only without a touch screen. The main button wakes
  // at 4 characters, which is no promise that the secret is accepted: the form applies its own
  // rule on submit.
  return (
    <DoorForm onSubmit={goOn}>
      <Field label={text(label)}>
        <SecretInput
          ref={hasTouch ? undefined : takeFocus}
          className={isPassphrase ? "" : "secret-pin"}
          what="PIN"
          aria-label={isPassphrase ? "Password" : "PIN"}
          placeholder={placeholder}
          value={secret}
          onChange={form.setSecret}
          shown={isShown}
          onShow={setShown}
          inputMode={inputMode}
          data-typing={hasTouch && !isPassphrase && padTarget === "secret"}
          onFocus={() => setPadTarget("secret")}
          onKeyDown={onKeyDown}
        />
      </Field>
      {isSetup && (
        <Field label={isPassphrase ? "Confirm password" : text("confirm_pin")}>
          <SecretInput
            ref={repeat}
            className={isPassphrase ? "" : "secret-pin"}
            what="PIN"
            aria-label={isPassphrase ? "Confirm password" : "Confirm PIN"}
            placeholder={isPassphrase ? "Repeat password" : "Repeat digits"}
            value={confirmation}
            onChange={form.setConfirmation}
            shown={isShown}
            end={confirmation && confirmation === secret ? <Check className="pos" aria-label="Matches" /> : null}
            inputMode={inputMode}
            data-typing={hasTouch && !isPassphrase && padTarget === "confirmation"}
            onFocus={() => setPadTarget("confirmation")}
            onKeyDown={onKeyDown}
          />
        </Field>
      )}
      {!isPassphrase && (
        <NumberPad
          disabled={isBusy}
          onDigit={(digit) => type(typed + digit)}
          onBack={() => type(typed.slice(0, -1))}
          onFingerprint={form.openWithFingerprint}
          fingerprintLabel={t("bio_unlock")}
        />
      )}
      {isPassphrase && form.openWithFingerprint && (
        <Btn tone="ghost" disabled={isBusy} onClick={form.openWithFingerprint}>
          {t("bio_unlock")}
        </Btn>
      )}
      {offersDemo && (
        <label className="check w-full text-start">
          <input type="checkbox" checked={form.withDemo} onChange={(event) => form.setWithDemo(event.target.checked)} />
          <span>
            {text("load_demo")}
            <span className="small block">{text("explore_sub")}</span>
          </span>
        </label>
      )}
      <ErrorLine>{form.error}</ErrorLine>
      <Btn type="submit" className="btn-big btn-wide" disabled={isBusy || secret.length < 4} onMouseDown={keepFocus}>
        {text(isBusy ? words.busy : words.action)}
      </Btn>
      <div className={isSetup ? "ways justify-center" : "ways"}>
        <Btn
          tone="quiet"
          disabled={isBusy}
          onClick={() => {
            // Also empties both fields and the error, since a text of one kind may not be valid as
            // the other.
            form.changeKind(!isPassphrase);
            // The confirmation may have been the pad's target; the next digit has to go to the
            // emptied first field.
            setPadTarget("secret");
          }}
        >
          {isPassphrase ? "Use a number PIN" : "Use a password instead"}
        </Btn>
        {!isSetup && (
          <Btn tone="quiet" disabled={isBusy} onClick={onForgot}>
            {text("forgot_pin")}
          </Btn>
        )}
      </div>
    </DoorForm>
  );
}
