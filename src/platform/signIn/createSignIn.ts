import type { Platform, SignIn } from "@/platform/platform";
import type { SignInService } from "./firebase";
import { googleTokenOfPhone } from "./phoneGoogle";
import { type AddressBar, createRedirect } from "./redirect";
import { waitForUser } from "./waitForUser";

/** The cloud account of a build that has a sign-in project. The service's code is fetched when it is first asked. */
export function createSignIn(
  { session, phone, desktop }: Pick<Platform, "session" | "phone" | "desktop">,
  bar: AddressBar,
  load: () => Promise<SignInService>,
): SignIn {
  const redirect = createRedirect(session, bar);
  let loaded: SignInService | undefined;
  let loading: Promise<SignInService> | undefined;
  const service = () =>
    (loading ??= load().then(
      (arrived) => (loaded = arrived),
      () => {
        loading = undefined;
        // As the service itself words a lost connection.
        throw new Error("Firebase: Error (auth/network-request-failed).");
      },
    ));

  const signIn: SignIn = {
    configured: true,
    currentUser: () => loaded?.currentUser() ?? null,
    waitForUser: (timeout) => waitForUser(signIn, timeout),

    watchAuth(listener) {
      let isWatching = true;
      const tell: typeof listener = (user) => isWatching && listener(user);
      const watching = service().then(
        ({ watchAuth }) => watchAuth(tell),
        () => tell(null),
      );
      return () => {
        isWatching = false;
        void watching.then((stop) => stop && stop());
      };
    },

    idToken: (forceRefresh) =>
      service()
        .then(({ idToken }) => idToken(forceRefresh))
        .catch(() => null),
    emailLogin: async (email, password) => (await service()).emailLogin(email, password),
    emailSignup: async (name, email, password) => (await service()).emailSignup(name, email, password),
    passwordReset: async (email) => (await service()).passwordReset(email),

    async googleLogin() {
      const { googleByToken, googleByRedirect, googleByPopup } = await service();
      if (phone.isNativeAppNow()) return googleByToken(await googleTokenOfPhone(phone));
      if (!desktop.isDesktopApp) return googleByPopup();
      redirect.begin();
      return googleByRedirect();
    },

    isRedirectLanding: redirect.isLanding,
    consumeRedirectResult: () => redirect.consume(async () => (await service()).redirectResult(), signIn.currentUser),
    LAST_REDIRECT: redirect.LAST_REDIRECT,
    deleteAccount: async () => (await service()).deleteAccount(),
    logout: async () => (await service()).logout(),
  };
  return signIn;
}
