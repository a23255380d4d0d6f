/*
 * Changes how the open business can be recovered. Each action first has the owner's current PIN
 * checked, then tidies and checks what was typed, and hands `store` a patch of the business.
 * `store` lets `setUp` make the recovery keys and put the patch into the state, and only then
 * notes the method on the device and saves. A refusal before that leaves the business in the state
 * as it was.
 */
import { isEmail } from "@/base/typed";
import type { Business } from "@/store/records/business";
import { type Done, refused } from "../lock/ownerSecretActions";
import type { Saving } from "../record/saving";
import type { HeldKeys, Safe } from "../safe";
import type { Recovery } from "./recovery";
import type { Question, RecoveryActions } from "./recoveryActions";
import { recoveryMetaOf, writeRecoveryMeta } from "./recoveryMeta";

const METHODS = ["question", "otp", "both"];

const NOT_SENT =
  "Nothing was changed: the recovery server did not answer, and only it can mail a code. Check the internet and try again.";
const NOT_SAVED = "This device could not save it yet. Make room on it and try again.";

export type RecoverySetup = Pick<RecoveryActions, "setRecoveryConfig" | "setSecurityQuestion" | "setRecoveryEmail">;

/** What the owner does at work, so that it need not come with the lock screen. */
export function recoverySetup(safe: Safe, saving: Saving, recovery: Recovery): RecoverySetup {
  const { get } = safe;
  const { storage } = safe.platform;

  /**
   * Gives the open business another way of recovery. One that needs a mailed code counts only once the server has its key:
   * until then the former way stays. False when nothing was changed.
   */
  async function setUp(keys: HeldKeys, patch: Partial<Business>): Promise<boolean> {
    const { activeBizId, business } = safe.get();
    const wanted = { ...business, ...patch };
    // Judged by the wanted method, not the present one: a first setup would otherwise find no
    // method and make no keys. Null is no failure: a patch with only an email, where no method is
    // chosen, just goes into the state.
    const found = await safe.inTurn(() => recovery.recoverable(keys, { ...safe.get(), business: wanted }));
    const sent = found && recovery.push(found.bizId, wanted, found.keyPair, true);
    // Awaited outside the turn, so that other turns can run while the server answers. With
    // "question" nothing waits here, as no code has to be mailed.
    if (sent && wanted.recoveryMethod !== "question" && !(await sent.arrived)) return false;
    return safe.inTurn(async () => {
      // During that wait the app may have locked or opened another business, and the patch would
      // land in the wrong one.
      if (safe.keys !== keys || safe.get().activeBizId !== activeBizId) return false;
      safe.get().setBusiness(patch);
      // A failure on the device does not undo the change: the id goes into `renewed`, and
      // `renewWhenChanged` makes the keys anew after a save.
      if (found)
        await recovery.keepOnDevice(found.bizId, wanted, found.keyPair).catch(() => keys.renewed.add(found.bizId));
      return true;
    });
  }

  /** Why this may not be changed now; null when it may. */
  async function whyNot(current: string): Promise<Done | null> {
    if (get().session?.kind !== "owner") return refused("Owner session required.");
    return (await get().verifyOwnerPin(current)) ? null : refused("Current PIN is incorrect.");
  }

  async function store(patch: Partial<Business>): Promise<Done> {
    if (!safe.keys || !(await setUp(safe.keys, patch))) return refused(NOT_SENT);
    const meta = recoveryMetaOf(get().business);
    if (meta) writeRecoveryMeta(storage, { ...meta, keyOnly: false });
    safe.cancelSave();
    const [isSaved] = await Promise.all([saving.saveNow(), recovery.pushed()]);
    return isSaved ? { ok: true } : refused(NOT_SAVED);
  }

  return {
    async setRecoveryConfig(current, { method, securityQuestion, recoveryEmail }) {
      const why = await whyNot(current);
      if (why) return why;
      if (!METHODS.includes(method)) return refused("Invalid recovery method selected.");
      const { business } = get();
      const asked = securityQuestion ?? business.securityQuestion;
      const email = (recoveryEmail ?? business.recoveryEmail ?? "").trim().toLowerCase();
      const answer = asked?.answer?.trim() ?? "";
      if (method !== "otp") {
        if (!asked?.question.trim() || !answer)
          return refused("Security question and secret answer are required for this method.");
        // Counted after trimming: " a " has one character and is refused.
        if (answer.length < 2) return refused("Security answer must be at least 2 characters.");
      }
      if (method !== "question" && !isEmail(email))
        return refused("A valid recovery email address is required for this method.");
      return store({
        recoveryMethod: method,
        securityQuestion: asked?.question.trim() ? trimmed(asked) : business.securityQuestion,
        recoveryEmail: email || undefined,
      });
    },

    async setSecurityQuestion(current, question) {
      const why = await whyNot(current);
      if (why) return why;
      if (!question.question.trim() || !question.answer.trim()) return refused("Question and answer are required.");
      return store({ securityQuestion: trimmed(question) });
    },

    async setRecoveryEmail(current, typed) {
      const why = await whyNot(current);
      if (why) return why;
      const email = typed.trim().toLowerCase();
      // An empty text passes, and so takes the address away.
      if (email && !isEmail(email)) return refused("Please enter a valid email address.");
      return store({ recoveryEmail: email });
    },
  };
}

const trimmed = ({ id, question, answer }: Question) => ({
  id: id.trim() || "custom",
  question: question.trim(),
  answer: answer.trim(),
  updatedAt: new Date().toISOString(),
});
