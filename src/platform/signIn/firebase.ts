import { _castAuth, FetchProvider } from "@firebase/auth/internal";
import { getApps, initializeApp } from "firebase/app";
import {
  browserLocalPersistence,
  browserPopupRedirectResolver,
  connectAuthEmulator,
  createUserWithEmailAndPassword,
  getRedirectResult,
  GoogleAuthProvider,
  indexedDBLocalPersistence,
  initializeAuth,
  onAuthStateChanged,
  sendPasswordResetEmail,
  signInWithCredential,
  signInWithEmailAndPassword,
  signInWithPopup,
  signInWithRedirect,
  updateProfile,
  type User,
  type UserCredential,
} from "firebase/auth";
import { SIGN_IN_EMULATOR, SIGN_IN_PROJECT } from "@/base/config";
import { nextTurn } from "@/platform/nextTurn";
import type { Account } from "@/platform/platform";

export type SignInService = Awaited<ReturnType<typeof firebaseService>>;

const accountOf = ({ uid, email, displayName }: User): Account => ({ uid, email, displayName });
const entered = ({ user }: UserCredential) => accountOf(user);

const HOUR = 3_600_000;
/** A start waits no longer than this to hear whether the stored account still stands. */
const PATIENCE = 700;

/** Signs out an account that has ended, and no other, however busy or silent the service is. */
async function checkAccount(user: User) {
  // By a clock that was put back an old token looks fresh, and the server takes it for that of an ended account.
  const { issuedAtTime } = await user.getIdTokenResult();
  await user.getIdToken(Math.abs(Date.now() - Date.parse(issuedAtTime)) > HOUR);
  await user.reload();
}

/** The only calls to Firebase Authentication. */
export async function firebaseService() {
  // Firebase asks its server before it names the stored account, and drops it after any answer but a good one. Without a
  // connection it keeps it. So it finds none at first.
  FetchProvider.initialize(() => Promise.reject(new TypeError("Not asked yet.")));
  // Google's frame is named only where it is needed; named here, a phone would wait for it at every start.
  const auth = initializeAuth(getApps()[0] ?? initializeApp(SIGN_IN_PROJECT), {
    persistence: [indexedDBLocalPersistence, browserLocalPersistence],
  });
  if (SIGN_IN_EMULATOR) connectAuthEmulator(auth, SIGN_IN_EMULATOR, { disableWarnings: true });
  // This fails where Firebase cannot write to its database.
  await _castAuth(auth)._initializationPromise?.catch(() => undefined);
  FetchProvider.initialize(fetch);
  const checked = auth.currentUser && checkAccount(auth.currentUser).catch(() => undefined);
  await Promise.race([checked, new Promise((resolve) => setTimeout(resolve, PATIENCE))]);
  // A new account is told of only when it has its name, and its maker has heard of it.
  let signingUp: Promise<unknown> = Promise.resolve();

  async function signUp(name: string, email: string, password: string) {
    const { user } = await createUserWithEmailAndPassword(auth, email, password);
    await updateProfile(user, { displayName: name });
    return accountOf(user);
  }

  return {
    currentUser: () => auth.currentUser && accountOf(auth.currentUser),
    watchAuth: (listener: (user: Account | null) => void): (() => void) =>
      onAuthStateChanged(auth, (user) => void signingUp.then(() => listener(user && accountOf(user)))),

    async idToken(forceRefresh?: boolean) {
      await auth.authStateReady();
      return (await auth.currentUser?.getIdToken(forceRefresh)) ?? null;
    },

    emailLogin: (email: string, password: string) => signInWithEmailAndPassword(auth, email, password).then(entered),
    emailSignup(name: string, email: string, password: string) {
      const made = signUp(name, email, password);
      signingUp = Promise.allSettled([made]).then(nextTurn);
      return made;
    },
    passwordReset: (email: string) => sendPasswordResetEmail(auth, email),

    googleByToken: (token: string) => signInWithCredential(auth, GoogleAuthProvider.credential(token)).then(entered),
    googleByPopup: () => signInWithPopup(auth, new GoogleAuthProvider(), browserPopupRedirectResolver).then(entered),
    googleByRedirect: () => signInWithRedirect(auth, new GoogleAuthProvider(), browserPopupRedirectResolver),
    async redirectResult() {
      const result = await getRedirectResult(auth, browserPopupRedirectResolver);
      return result && entered(result);
    },

    deleteAccount: async () => auth.currentUser?.delete(),
    logout: () => auth.signOut(),
  };
}
