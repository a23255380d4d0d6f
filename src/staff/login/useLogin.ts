import { useRef, useState } from "react";
import { editedFields } from "@/base/edited";
import { useDraft } from "@/kit/useDraft";
import type { Staff } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { LOGIN_FAILED, loginDraftOf, type LoginResult, removeLogin, saveLogin, upToDate } from "./loginDraft";

/** Whether a member can sign in on this device. */
export const useHasLogin = (staffId: string) => useBiz((state) => state.staffHasLogin(staffId));

export type Login = ReturnType<typeof useLogin>;

/** A member's login while a dialog is open: what is typed, saving and removing it, and how that went. */
export function useLogin(member: Staff, otherEmail?: string) {
  const { draft, change, field } = useDraft(loginDraftOf(member, otherEmail));
  const [stored, setStored] = useState(draft);
  const hasLogin = useHasLogin(member.id);
  const [result, setResult] = useState<LoginResult>();
  const [busy, setBusy] = useState(false);
  // A second press can come before the next drawing.
  const isTaken = useRef(false);

  async function run(work: () => Promise<LoginResult>, emptied: Partial<typeof draft>) {
    if (isTaken.current) return;
    isTaken.current = true;
    setResult(undefined);
    setBusy(true);
    const outcome = await work().catch(() => LOGIN_FAILED);
    if (outcome.ok) {
      change(emptied);
      setStored({ ...draft, ...emptied });
    }
    setResult(outcome);
    setBusy(false);
    isTaken.current = false;
  }

  return {
    field,
    hasLogin,
    result,
    busy,
    /** What "Save login" has not stored yet. */
    form: { draft, saved: stored, busy },
    save() {
      const biz = useBiz.getState();
      const login = upToDate(
        draft,
        stored,
        biz.staff.find(({ id }) => id === member.id),
      );
      return run(() => saveLogin(biz, member.id, login), editedFields(draft, { ...login, pin: "" }));
    },
    remove: () => run(() => removeLogin(useBiz.getState(), member.id), { email: "", pin: "" }),
  };
}
