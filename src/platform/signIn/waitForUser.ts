import type { Account, SignIn } from "@/platform/platform";

/** The account as soon as the service has one; null when the time is up without. */
export function waitForUser(
  { currentUser, watchAuth }: Pick<SignIn, "currentUser" | "watchAuth">,
  timeout = 10_000,
): Promise<Account | null> {
  const known = currentUser();
  if (known) return Promise.resolve(known);

  return new Promise((resolve) => {
    const timer = setTimeout(() => end(currentUser()), timeout);
    const stopWatching = watchAuth((user) => user && end(user));
    function end(user: Account | null) {
      clearTimeout(timer);
      stopWatching();
      resolve(user);
    }
  });
}
