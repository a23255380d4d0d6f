import type { SignIn } from "@/platform/platform";

const refuse = () => Promise.reject(new Error("Firebase not configured"));

/** The sign-in of a build without a sign-in project: nobody is signed in, and nobody can. */
export const noSignIn = (): SignIn => ({
  configured: false,
  currentUser: () => null,
  waitForUser: async () => null,
  watchAuth(listener) {
    listener(null);
    return () => {};
  },
  idToken: async () => null,
  emailLogin: refuse,
  emailSignup: refuse,
  passwordReset: refuse,
  googleLogin: refuse,
  isRedirectLanding: () => false,
  consumeRedirectResult: async () => ({ ok: false, user: null }),
  LAST_REDIRECT: { error: null },
  deleteAccount: refuse,
  async logout() {},
});
