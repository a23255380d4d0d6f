import type { Account, KeyValues, RedirectResult } from "@/platform/platform";

const PENDING = "ravelkit:googleRedirectPending";
const PENDING_MS = 900_000;
const LANDING = ["apiKey", "code", "error", "error_description", "error_uri", "scope", "nonce"];
const LEFT_BEHIND = [...LANDING, "authType", "providerId"];
const LOST =
  "Google sent you back to Ravelkit but the sign-in could not be completed — the callback was lost. Press Continue with Google again.";

/** The address bar of the page. */
export interface AddressBar {
  read(): string;
  /** Shows another address, without loading it and without a new step in the history. */
  replace(address: string): void;
}

/** A sign-in for which the page leaves and comes back. */
export function createRedirect(session: KeyValues, bar: AddressBar) {
  const LAST_REDIRECT: { error: string | null } = { error: null };
  const holdsAny = (names: string[]) => names.some((name) => new URL(bar.read()).searchParams.has(name));

  function isLanding() {
    const began = Number(session.get(PENDING) ?? NaN);
    return (Number.isFinite(began) && Date.now() - began < PENDING_MS) || holdsAny(LANDING);
  }

  function tidyAddress() {
    if (!holdsAny(LEFT_BEHIND)) return;
    const address = new URL(bar.read());
    for (const name of LEFT_BEHIND) address.searchParams.delete(name);
    bar.replace(address.pathname + address.search + address.hash);
  }

  async function consume(ask: () => Promise<Account | null>, current: () => Account | null): Promise<RedirectResult> {
    let failure: string | undefined;
    const answered = await ask().catch((error: unknown) => void (failure = (error as Error).message));
    setTimeout(tidyAddress, 10_000);
    const user = answered ?? current();
    const error = user ? undefined : (failure ?? (isLanding() ? LOST : undefined));
    LAST_REDIRECT.error = error ?? null;
    session.remove(PENDING);
    if (!user) return { ok: false, user: null, error };
    tidyAddress();
    return { ok: true, user };
  }

  return { LAST_REDIRECT, isLanding, consume, begin: () => void session.set(PENDING, String(Date.now())) };
}
