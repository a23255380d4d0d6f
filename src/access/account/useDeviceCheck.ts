/*
 * Confirms an account on this device with a mailed code. `start` asks the server whether a code is
 * required: if not, the check passes at once, otherwise the challenge is kept for `verify`. Server
 * work goes through `run`, which clears the old message, holds the busy flag and turns a failure
 * into text.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { digitsUpTo } from "@/base/typed";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { isFreshSignup, markDeviceTrusted, setFreshSignup } from "@/vault/shared/deviceTrust";
import { securityServer } from "@/vault/shared/securityServer";

type Said = { error?: string; info?: string };

/** The check of one account on this device: a code goes to its address, and is typed here. */
export function useDeviceCheck(uid: string, onDone: () => void) {
  const t = useT();
  const { signIn, session, storage } = platform;
  const [server] = useState(() => securityServer(platform));
  const [challenge, setChallenge] = useState<{ otpId: string; to: string } | null>(null);
  const [code, setCode] = useState("");
  // Busy from the first render, because the effect below starts a check on mounting.
  const [isBusy, setBusy] = useState(true);
  const [said, say] = useState<Said>({});

  async function run(task: () => Promise<Said>) {
    say({});
    setBusy(true);
    say(await task().catch((failure: unknown) => ({ error: (failure as Error).message || t("au_signin_failed") })));
    setBusy(false);
  }

  // The fresh mark is dropped only here or in `changeEmail`, since `start2fa` is told of it at
  // each start, resends included.
  function pass(): Said {
    markDeviceTrusted(storage, uid);
    setFreshSignup(session, null);
    onDone();
    return {};
  }

  const start = (info?: string) =>
    run(async () => {
      const { required, otpId = "", to = "" } = await server.start2fa(isFreshSignup(session, uid));
      if (!required) return pass();
      // The typed code belonged to the former challenge, so it is emptied along with it.
      setChallenge({ otpId, to });
      setCode("");
      return { info };
    });

  // Each start costs a mail, of which an account has few.
  const startedFor = useRef("");
  const begin = useEffectEvent(() => void start());
  useEffect(() => {
    // The ref outlives a repeated effect, as in React's Strict Mode, so one account gets one
    // automatic start.
    if (startedFor.current === uid) return;
    startedFor.current = uid;
    begin();
  }, [uid]);

  return {
    ...said,
    challenge,
    code,
    isBusy,
    type: (text: string) => setCode(digitsUpTo(6)(text)),
    resend: () => void start(challenge ? t("au_code_sent") : undefined),

    verify() {
      if (isBusy) return;
      const wrong = { error: t("au_err_code") };
      if (!challenge || code.length !== 6) return say(wrong);
      void run(async () => ((await server.verify2fa(challenge.otpId, code)) ? pass() : wrong));
    },

    /** An account that was made a moment ago, with a mistyped address, is not left behind. */
    changeEmail: () =>
      void run(async () => {
        // Both must hold before deleting: the signed-in account is the one being checked, and it
        // is still marked fresh. This has to be read before the mark is cleared and the account
        // logged out.
        const isUnused = signIn.currentUser()?.uid === uid && isFreshSignup(session, uid);
        // A failed deletion is passed over so that signing out still happens.
        if (isUnused) await signIn.deleteAccount().catch(() => undefined);
        setFreshSignup(session, null);
        await signIn.logout();
        await useBiz.getState().signOutAccount();
        return {};
      }),
  };
}
