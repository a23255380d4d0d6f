import { createStore } from "zustand/vanilla";
import type { Account, Platform } from "@/platform/platform";
import type { BizState } from "@/store/bizState";
import { deviceTrusted, forgetDeviceTrust } from "@/vault/shared/deviceTrust";
import type { GateState } from "./gate";

/** A sign-in service that does not answer holds up the start no longer than this. */
const PATIENCE = 1500;

interface Standing {
  /** It is not known yet who is signed in. */
  authPending: boolean;
  /** The user goes on without an account, until the page is loaded again. */
  signInSkipped: boolean;
  /**
   * The account that goes on in this run of the program: it has passed the check, or its user puts the code off. Our
   * server serves it only after that.
   */
  letIn: string | null;
}

/** The two gates of the cloud account: signing in, and proving this device. */
export function createAccountGate({ signIn, storage }: Platform, get: () => BizState) {
  const standing = createStore<Standing>(() => ({
    authPending: signIn.configured,
    signInSkipped: false,
    letIn: null,
  }));
  const letIn = (uid: string) => standing.setState({ letIn: uid });
  const settled = () => standing.setState({ authPending: false });

  function take({ uid, displayName, email }: Account) {
    const user = { uid, name: displayName || "Owner", email: email ?? "" };
    // If the server asks for another code, that does not break off his work.
    if (deviceTrusted(storage, uid)) letIn(uid);
    // The service has answered late. The next one who has this phone must find the way to sign in.
    standing.setState({ signInSkipped: false });
    if (JSON.stringify(user) !== JSON.stringify(get().user)) get().setUser(user);
  }

  return {
    standing,
    skip: () => standing.setState({ signInSkipped: true }),
    letIn,

    /** Goes back to the check, for a code that the server wants from this device. */
    askForCode() {
      const { user } = get();
      if (user) forgetDeviceTrust(storage, user.uid);
      standing.setState({ letIn: null });
    },

    /** Where the sign-in of this user stands. */
    accountOf({ authPending, signInSkipped, letIn: current }: Standing, uid?: string): GateState["account"] {
      if (!signIn.configured) return "none";
      if (authPending) return "checking";
      if (!uid) return signInSkipped ? "none" : "missing";
      return current === uid || deviceTrusted(storage, uid) ? "signedIn" : "unproven";
    },

    /** Finds out who is signed in, and follows that until the result is called. */
    follow(): () => void {
      if (!signIn.configured) return () => {};
      let isFollowing = true;
      void signIn.consumeRedirectResult().then((result) => {
        if (!isFollowing) return;
        if (result.ok) take(result.user);
        else if (result.error) console.warn("[auth] redirect result not applied:", result.error);
        settled();
      });
      const stopWatching = signIn.watchAuth((user) => {
        if (user) take(user);
        // Back from Google, the service first says "nobody".
        if (user || !signIn.isRedirectLanding()) settled();
      });
      const timer = setTimeout(settled, PATIENCE);
      return () => {
        isFollowing = false;
        clearTimeout(timer);
        stopWatching();
      };
    },
  };
}
