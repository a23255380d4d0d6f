/*
 * Holds what is typed for signing in and carries out the three ways on: by e-mail, by Google and
 * by reset mail. A successful sign-in hands its user to `onSignIn`; a failure ends as text in
 * `said`. `useEarlierSignIn` stands apart and looks for an account the service already holds.
 */
import { useEffect, useState } from "react";
import { isEmail } from "@/base/typed";
import { useT } from "@/language/useT";
import { platform } from "@/store/useBiz";
import { enterByEmail, failureText, faultOf, type Typed, type User, userOf } from "./signInFlow";

export type SignInForm = ReturnType<typeof useSignIn>;

/** A pop-up that never comes back holds the form no longer than this. */
const GOOGLE_PATIENCE = 45_000;

/** What is typed on the sign-in screen, and what comes of it. */
export function useSignIn(onSignIn: (user: User) => void) {
  const t = useT();
  const [typed, setTyped] = useState<Typed>({ tab: "signup", name: "", email: "", password: "" });
  const [isResetting, setResetting] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [said, say] = useState<{ error?: string; info?: string }>({});
  // Patches the latest state rather than the rendered one, so two changes in a row do not undo
  // each other.
  const change = (patch: Partial<Typed>) => setTyped((now) => ({ ...now, ...patch }));

  async function run(task: () => Promise<void>) {
    say({});
    setBusy(true);
    // The failure is caught here, so the line after it frees the form either way and `run` itself
    // does not reject.
    await task().catch((failure: unknown) => say({ error: failureText(failure, t) }));
    setBusy(false);
  }

  return {
    ...typed,
    ...said,
    isResetting,
    isBusy,
    change,

    chooseTab(tab: Typed["tab"]) {
      change({ tab });
      say({});
    },

    showReset(isShown: boolean) {
      setResetting(isShown);
      say({});
    },

    submit() {
      if (isBusy) return;
      const fault = faultOf(typed);
      if (fault) say({ error: t(fault) });
      else void run(async () => onSignIn(await enterByEmail(platform, typed)));
    },

    enterByGoogle() {
      // Only the form is released after 45 seconds; the Google login is not cancelled, and an
      // answer that comes later still reaches `onSignIn`.
      const watchdog = setTimeout(() => {
        setBusy(false);
        say({ error: t("au_google_failed") });
      }, GOOGLE_PATIENCE);
      // As `run` swallows failures, the timer is cleared after a refused login too, and cannot
      // overwrite its message.
      void run(async () => onSignIn(userOf(await platform.signIn.googleLogin()))).then(() => clearTimeout(watchdog));
    },

    sendReset() {
      if (isBusy) return;
      const email = typed.email.trim();
      if (!isEmail(email)) return say({ error: t("au_err_email") });
      void run(async () => {
        await platform.signIn.passwordReset(email);
        say({ info: t("au_reset_sent") });
        // Leaves `said` alone, unlike `showReset`, which would wipe the message just set.
        setResetting(false);
      });
    },
  };
}

/** An account that the service holds although nobody took it, or else why the way back from Google failed. */
export function useEarlierSignIn() {
  const [found, setFound] = useState<{ user?: User; error?: string | null }>({});
  useEffect(() => {
    const look = () => {
      const account = platform.signIn.currentUser();
      setFound(account ? { user: userOf(account) } : { error: platform.signIn.LAST_REDIRECT.error });
    };
    // The service may know its account only some time after the page loads, so it is asked at
    // once, after 1.2 and after 4 seconds. Each look replaces the whole finding: a user found late
    // removes an earlier error.
    const looks = [0, 1200, 4000].map((delay) => setTimeout(look, delay));
    return () => looks.forEach(clearTimeout);
  }, []);
  return found;
}
