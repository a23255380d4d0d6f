/*
 * Drives one PIN recovery against the given server: an effect asks for the challenge, and the
 * returned actions carry the answer, the mailed code and the new PIN to the flow functions. They
 * all hand back a progress whose error goes to its own state, while the rest is merged into the
 * recovery state. The step found there decides when the success timer starts, and that timer
 * passes the new PIN to the caller.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { platform, useBiz } from "@/store/useBiz";
import type { RecoveryServer } from "../accessServices";
import { setUsesPass } from "@/vault/shared/ownerSecret";
import {
  begin,
  checkAnswer,
  checkCode,
  type Progress,
  type RecoveryState,
  resetPin,
  sendCode,
  START,
} from "./recoveryFlow";

export type PinRecovery = ReturnType<typeof usePinRecovery>;

/** How long the owner may read that it worked. */
const SUCCESS_SHOWN = 1500;

/** One recovery, from its challenge to the new PIN. It ends with the component, which drops whatever comes later. */
export function usePinRecovery(server: RecoveryServer, onSuccess: (pin: string) => void) {
  const [state, setState] = useState(START);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState("");
  const hasGivenUp = useRef(false);
  // Merges into the newest state rather than the one last drawn, so fields changed while a request
  // was out survive its answer.
  const change = (progress: Partial<RecoveryState>) => setState((now) => ({ ...now, ...progress }));

  async function run(failure: string, task: () => Promise<Progress>) {
    if (isBusy) return;
    setError("");
    setBusy(true);
    // A rejected task yields an error and no progress, so the step and the typed fields stay for
    // another try. A result without an error gives "" and clears the note.
    const { error: wrong = "", ...progress } = await task().catch((reason: unknown) => ({
      error: (reason as Error).message || failure,
    }));
    change(progress);
    setError(wrong);
    setBusy(false);
  }

  useEffect(() => {
    let isCurrent = true;
    hasGivenUp.current = false;
    void begin(server, useBiz.getState().getRecoveryPublicMeta()).then(({ error: wrong = "", ...progress }) => {
      if (!isCurrent) return;
      change(progress);
      setError(wrong);
    });
    return () => {
      isCurrent = false;
      hasGivenUp.current = true;
    };
  }, [server]);

  const { resendIn, step } = state;
  // Each tick changes resendIn and so starts the next one: 30 becomes 29 after a second, and at 0
  // no timer is set.
  useEffect(() => {
    if (resendIn === 0) return;
    const timer = setTimeout(() => change({ resendIn: resendIn - 1 }), 1000);
    return () => clearTimeout(timer);
  }, [resendIn]);

  // Reads the latest PIN and callback when the timer fires, so a new onSuccess from the parent
  // does not restart the wait.
  const succeed = useEffectEvent(() => onSuccess(state.pin));
  useEffect(() => {
    if (step !== "success") return;
    const timer = setTimeout(succeed, SUCCESS_SHOWN);
    return () => clearTimeout(timer);
  }, [step]);

  return {
    ...state,
    isBusy,
    error,
    change,
    checkAnswer: () => run("Failed to verify answer.", () => checkAnswer(server, useBiz.getState(), state)),
    sendCode: () => run("Failed to send recovery email OTP.", () => sendCode(server, state)),
    checkCode: () => run("Failed to verify code.", () => checkCode(server, state)),
    resetPin: () =>
      run("Reset failed.", async () => {
        // Passed as a function because the flag can turn true while resetPin is waiting; a plain
        // value would stay as it was at the start.
        const progress = await resetPin(server, useBiz.getState(), state, () => hasGivenUp.current);
        // At once: the open business has taken the place of this dialog by now.
        if (progress.step === "success") setUsesPass(platform.storage, false);
        return progress;
      }),
  };
}
