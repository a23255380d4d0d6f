import type { PhoneShell } from "@/platform/device";

interface NativeSignIn {
  signInWithGoogle(): Promise<{ credential?: { idToken?: string } | null }>;
}

/** Has the phone itself ask for a Google account, and answers with Google's token for it. */
export async function googleTokenOfPhone(phone: PhoneShell): Promise<string> {
  const native = phone.plugin<NativeSignIn>("FirebaseAuthentication");
  if (!native) throw new Error(inPlainWords("no provider"));
  const { credential } = await native.signInWithGoogle().catch((error: unknown) => {
    throw new Error(inPlainWords((error as Error | undefined)?.message ?? String(error)));
  });
  if (!credential?.idToken) throw new Error("Google gave no token — try again or use email login.");
  return credential.idToken;
}

function inPlainWords(failure: string): string {
  if (/cancel|12501|12502/i.test(failure)) return "Sign-in cancelled. Try again.";
  if (/provider|configuration|12500/i.test(failure))
    return "Google sign-in not configured on this build — use email login, or update the app (Help → Check for updates).";
  return "Google sign-in failed — check internet, or use email login.";
}
