import { useEffect, useLayoutEffect, useRef, useState } from "react";
import type { Session } from "@/store/session/sessionFields";
import { useBiz } from "@/store/useBiz";

const personOf = (session: Session | null) => (session?.kind === "staff" ? session.staffId : session?.kind);

/**
 * Keeps what is typed into a form when the vault is locked over it, as when the program is opened in another window.
 * Its page opens it again when `keptOverLock` has something.
 */
export function useKeptOverLock<Typed>(name: string, typed: Typed | undefined): void {
  const latest = useRef(typed);
  useLayoutEffect(() => {
    latest.current = typed;
  });
  useLayoutEffect(() => {
    // Behind the lock screen, neither is known any more.
    const { activeBizId: bizId, session } = useBiz.getState();
    return () => {
      const { locked, setKeptForm } = useBiz.getState();
      if (locked && latest.current !== undefined) setKeptForm({ name, bizId, session, typed: latest.current });
    };
  }, [name]);
}

/** What the same person had typed into a form of this name, in the same business, before the vault was locked. */
export function keptOverLock<Typed>(name: string): Typed | undefined {
  const { keptForm, activeBizId, session } = useBiz.getState();
  const isOwn = keptForm?.name === name && keptForm.bizId === activeBizId;
  return isOwn && personOf(keptForm.session) === personOf(session) ? (keptForm.typed as Typed) : undefined;
}

/** The same, for the form itself: it starts with that once. */
export function useKeptStart<Typed>(name: string): Typed | undefined {
  const [kept] = useState(() => keptOverLock<Typed>(name));
  useEffect(() => {
    const { keptForm, setKeptForm } = useBiz.getState();
    if (keptForm?.name === name) setKeptForm(null);
  }, [name]);
  return kept;
}
