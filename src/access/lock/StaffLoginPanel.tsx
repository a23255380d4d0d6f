/*
 * Takes an e-mail address and a PIN and opens the business they belong to. The pair goes to
 * staffAuth first; if that finds nothing, the cloud login is tried, and after its success
 * staffAuth is asked again. One match opens at once, while several turn the panel into a list to
 * choose from. Logging in and choosing both go through run, which supplies the busy flag and the
 * error.
 */
import { useState } from "react";
import { isEmail } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { Field, fieldCls } from "@/kit/Field";
import { Row } from "@/kit/Row";
import { TextInput } from "@/kit/TextField";
import { lockText } from "@/language/lockTexts";
import { platform, useBiz } from "@/store/useBiz";
import { readStaffLoginIndex, type StaffMatch } from "@/vault/shared/staffLoginIndex";
import type { AccessServices } from "../accessServices";
import { cleanPin } from "@/vault/shared/ownerSecret";
import { DoorForm, ErrorLine } from "../DoorParts";
import { onEnter } from "../typing";
import { useAttempt } from "../useAttempt";

/**
 * 4 to 12 digits and nothing else: "0042" passes, "123" and "12a4" do not.
 */
const PIN = /^\d{4,12}$/;

/** Where staff open a business with the e-mail and the PIN that its owner gave them. */
export function StaffLoginPanel({ services }: { services: AccessServices }) {
  const lang = useBiz((state) => state.lang);
  // Needed only to name the matches in the list; one without a known name is shown as "Business".
  const businesses = useBiz((state) => state.businesses);
  // Read without subscribing, as these are functions that are called later and not values to draw.
  const { staffAuth, enterAsStaff, isForStaffAlone, setUser } = useBiz.getState();
  const [email, setEmail] = useState("");
  const [pin, setPin] = useState("");
  // What is given to run resolves to an error, as a text or a key of one, or to "" when there is
  // nothing to complain of.
  const { isBusy, error, run } = useAttempt();
  /** The phone has changed hands: it is signed in for the one who had it before, or for nobody. */
  const [isOthers, setIsOthers] = useState(false);
  // Null shows the form, a list shows the choice. It is filled only with two or more matches;
  // going back sets null again, and the e-mail and PIN are still in their fields.
  const [matches, setMatches] = useState<StaffMatch[] | null>(null);
  const text = (key: string) => lockText(lang, key);

  const enter = async ({ bizId, staffId }: StaffMatch) =>
    (await enterAsStaff(bizId, staffId)) ? "" : "Could not open. Try again.";

  const logIn = () =>
    run(async () => {
      // Trimmed before the check, so a space left by autocompletion does not refuse a good
      // address.
      const address = email.trim();
      if (!isEmail(address) || !PIN.test(pin)) return "err_staff_req";
      let found = await staffAuth(address, pin);
      if (found.length === 0) {
        const brought = await services.staffCloudLogin(address, pin);
        // The user is read afresh, because the store may have changed during the wait. Somebody
        // signed in can be signed out without a network; with nobody signed in the button reloads
        // the page, so it is offered only online.
        const canSignIn = useBiz.getState().user !== null || platform.network.online();
        setIsOthers(!brought.ok && brought.needSignIn === true && canSignIn && isForStaffAlone());
        // The cloud login's success opens nothing by itself; the second staffAuth decides.
        if (brought.ok) found = await staffAuth(address, pin);
        else if (brought.needSignIn && !isKnownHere(address))
          return "This business is not on this device. Sign in to the app with this email first.";
      }
      // Also reached when the cloud asks for a sign-in but the login is known on this device: then
      // the PIN is the likely fault, and advice to sign in would mislead.
      if (found.length === 0) return "err_no_access";
      if (found.length === 1) return enter(found[0]);
      setMatches(found);
      return "";
    });

  // Made once, because the form and the list both show it.
  const wrong = <ErrorLine>{error && text(error)}</ErrorLine>;

  // The key of a row joins both ids, so two matches within one business stay apart.
  if (matches)
    return (
      <>
        <h2 className="title">{text("choose_biz")}</h2>
        <ul className="rows w-full border-y">
          {matches.map((match) => (
            <li key={match.bizId + match.staffId}>
              <Row
                as="button"
                title={businesses.find(({ id }) => id === match.bizId)?.name || "Business"}
                sub={`as ${match.name}`}
                disabled={isBusy}
                onClick={() => void run(() => enter(match))}
              />
            </li>
          ))}
        </ul>
        {wrong}
        <Btn tone="ghost" className="btn-wide" onClick={() => setMatches(null)}>
          {text("back")}
        </Btn>
      </>
    );

  // In the PIN field's clean function, text is what was typed and hides the translating function
  // of the same name.
  return (
    <DoorForm onSubmit={logIn}>
      <Field label={text("login_email")}>
        <input
          className={fieldCls}
          type="email"
          inputMode="email"
          autoComplete="off"
          placeholder="name@example.com"
          value={email}
          onChange={(event) => setEmail(event.target.value)}
        />
      </Field>
      <Field label={text("staff_pin")}>
        <TextInput
          secret="hidden"
          inputMode="numeric"
          placeholder="••••"
          value={pin}
          onChange={setPin}
          clean={(text) => cleanPin(text, false)}
          onKeyDown={onEnter(logIn)}
        />
      </Field>
      {wrong}
      <Btn type="submit" className="btn-big btn-wide" disabled={isBusy}>
        {text(isBusy ? "unlocking" : "unlock")}
      </Btn>
      {isOthers && (
        <Btn tone="quiet" onClick={() => (useBiz.getState().user ? setUser(null) : platform.page.reload())}>
          Sign in with this email
        </Btn>
      )}
      <p className="small">
        Ask the business owner for login access.
        <br />
        Owner sets your email, PIN &amp; permissions.
      </p>
    </DoorForm>
  );
}

/** A login that is on this device was refused for its PIN, not for being elsewhere. */
const isKnownHere = (email: string) =>
  readStaffLoginIndex(platform.storage).some(
    (entry) => entry.status === "active" && entry.loginEmail === email.toLowerCase(),
  );
