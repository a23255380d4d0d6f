import { phoneWithCode } from "@/base/address";
import { WEBSITE_BASE } from "@/base/config";
import type { Platform } from "@/platform/platform";
import type { Business } from "@/store/records/business";

/**
 * Makes the call that tells the maker's website who runs a business. It needs the cloud account, and answers false when
 * there is none, or no website, or no connection. It never fails.
 */
export function createProfileRegistration({ network, signIn }: Platform, website = WEBSITE_BASE) {
  return async (bizId: string, profile: Business): Promise<boolean> => {
    const token = bizId && website ? await signIn.idToken().catch(() => null) : null;
    if (!token) return false;
    const { name, email, phone, dialCode, website: page = "" } = profile;
    try {
      const response = await network.request(`${website}/api/connect/register`, {
        method: "POST",
        headers: { "Content-Type": "application/json", Authorization: `Bearer ${token}` },
        body: JSON.stringify({
          bizId,
          name,
          email,
          phone: phoneWithCode({ dialCode: dialCode || "+91", phone }),
          website: page,
        }),
      });
      const reply = (await response.json()) as { ok?: unknown } | null;
      return response.ok && reply?.ok === true;
    } catch {
      return false;
    }
  };
}
