import { useEffect, useEffectEvent, useRef, useState } from "react";
import { lockText } from "@/language/lockTexts";
import { useFirstT } from "@/language/useFirstT";
import { platform, useBiz } from "@/store/useBiz";
import type { AccessServices } from "../accessServices";
import { useAttempt } from "../useAttempt";
import {
  cleanPin,
  PASS_KEY,
  PASS_RULE,
  PASS_RULE_MSG,
  PIN_OPEN,
  PIN_RULE,
  PIN_RULE_MSG,
  setUsesPass,
  STAFF_ALONE_MSG,
  usesPass,
} from "@/vault/shared/ownerSecret";

/** Milliseconds without a key after which the PIN may be whole. */
const TYPING_PAUSE = 120;

const DAMAGED = "It is not your PIN: the data of this business on this device is damaged or missing.";

export type OwnerForm = ReturnType<typeof useOwnerForm>;

/** What the owner types on the lock screen, and what comes of it. */
export function useOwnerForm(mode: "setup" | "unlock", { fingerprint }: AccessServices) {
  const t = useFirstT();
  const lang = useBiz((state) => state.lang);
  const hasVault = useBiz((state) => state.hasVault);
  const bizId = useBiz((state) => state.activeBizId);
  const { setupPin, unlock, unlockAhead } = useBiz.getState();
  const [isPassphrase, setPassphrase] = useState(() => usesPass(platform.storage));
  const [secret, setSecret] = useState("");
  const [confirmation, setConfirmation] = useState("");
  const [withDemo, setWithDemo] = useState(false);
  /** The business that the sensor has no PIN for. */
  const [forgotten, setForgotten] = useState<{ bizId: string | null }>();
  /** The error is a key of the lock screen's texts, or a text as it is. */
  const { isBusy, error, setError, run } = useAttempt();

  async function create() {
    const { user } = useBiz.getState();
    const isSignedIn = platform.signIn.configured && user !== null;
    const bizId = await setupPin(secret, isSignedIn ? { blank: true } : { demo: withDemo });
    // Without one, another window was quicker; its owner may have chosen the other kind.
    if (bizId) setUsesPass(platform.storage, isPassphrase);
    return "";
  }

  async function open() {
    fingerprint.markOfferAfterPin();
    if (await unlock(secret)) {
      setUsesPass(platform.storage, isPassphrase);
      return "";
    }
    fingerprint.takeOffer();
    if (useBiz.getState().isForStaffAlone()) return STAFF_ALONE_MSG;
    return useBiz.getState().isDamaged ? DAMAGED : "err_wrong";
  }

  function refusal(): string {
    if (mode === "unlock") return PIN_OPEN.test(secret) ? "" : "err_len";
    if (isPassphrase && !PASS_RULE.test(secret)) return PASS_RULE_MSG;
    if (!isPassphrase && !PIN_RULE.test(secret)) return PIN_RULE_MSG;
    return secret === confirmation ? "" : "err_match";
  }

  async function openWithFingerprint() {
    if (isBusy) return;
    setError("");
    const pin = await fingerprint.bioGetPin({ title: t("bio_prompt_title"), cancel: t("bio_use_pin") });
    // The sensor may have forgotten the PIN, as it does when a finger was added.
    if (pin === null) return setForgotten(fingerprint.bioOn() ? undefined : { bizId });
    await run(async () => {
      if (await unlock(pin)) return "";
      if (useBiz.getState().isDamaged) return DAMAGED;
      setForgotten({ bizId });
      // After a recovery the other businesses still have the former PIN, which nobody but the sensor may know.
      if (useBiz.getState().businesses.length > 1) return "err_wrong";
      await fingerprint.bioDisable();
      return t("bio_pin_changed");
    });
  }

  const hasFingerprint = mode === "unlock" && hasVault && forgotten?.bizId !== bizId && fingerprint.bioOn();
  const hasAsked = useRef(false);
  const askAtOnce = useEffectEvent(() => {
    if (hasAsked.current) return;
    hasAsked.current = true;
    void openWithFingerprint();
  });
  useEffect(() => {
    if (hasFingerprint) askAtOnce();
  }, [hasFingerprint]);

  useEffect(() => {
    if (mode !== "unlock") return;
    const pause = setTimeout(() => unlockAhead(secret), TYPING_PAUSE);
    return () => clearTimeout(pause);
  }, [mode, secret, unlockAhead]);
  useEffect(() => () => unlockAhead(""), [unlockAhead]);

  const clear = () => {
    setSecret("");
    setConfirmation("");
    setError("");
  };

  function changeKind(passphrase: boolean) {
    setPassphrase(passphrase);
    clear();
  }

  // The secret may be changed while this screen waits, here or in another window: the new one can be of the other kind.
  const followChange = useEffectEvent(() => usesPass(platform.storage) !== isPassphrase && changeKind(!isPassphrase));
  useEffect(() => useBiz.subscribe((now, before) => now.secretChanges !== before.secretChanges && followChange()), []);
  useEffect(() => platform.page.onStorage((key) => key === PASS_KEY && followChange()), []);

  return {
    isPassphrase,
    secret,
    setSecret: (text: string) => setSecret(cleanPin(text, isPassphrase)),
    confirmation,
    setConfirmation: (text: string) => setConfirmation(cleanPin(text, isPassphrase)),
    withDemo,
    setWithDemo,
    isBusy,
    /** The new secret is a good one, and waits to be typed a second time. */
    needsRepeat: confirmation === "" && refusal() === "err_match",
    error: lockText(lang, error),
    clearError: () => setError(""),
    clear,

    submit() {
      if (isBusy) return;
      const refused = refusal();
      if (refused) setError(refused);
      else void run(mode === "setup" ? create : open);
    },

    /** Changes between a PIN and a passphrase. */
    changeKind,

    openWithFingerprint: hasFingerprint ? () => void openWithFingerprint() : undefined,
  };
}
