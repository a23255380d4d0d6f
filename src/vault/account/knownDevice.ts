import { MAKER_API_BASE } from "@/base/config";
import type { Network, Platform } from "@/platform/platform";
import { deviceTrusted, forgetDeviceTrust } from "../shared/deviceTrust";

/** Our server's refusal of a sign-in that has not passed the check of its device. */
const NEW_DEVICE = "NEW_DEVICE";

const refusalCode = async (reply: Response): Promise<unknown> =>
  reply
    .clone()
    .json()
    .then(({ code }) => code)
    .catch(() => undefined);

/**
 * The network of a device whose account is known there: after each new sign-in our server wants to hear that, and
 * refuses the first request. The device then tells it, and asks again.
 */
export function knownDevice(device: Platform): Network {
  const { network, signIn, storage } = device;
  let telling: Promise<boolean> | null = null;

  async function tell(): Promise<boolean> {
    const uid = signIn.currentUser()?.uid;
    // Without trust, the answer would be a mail that nobody waits for.
    if (!uid || !deviceTrusted(storage, uid)) return false;
    const { securityServer } = await import("../shared/securityServer");
    const { required } = await securityServer(device).start2fa();
    if (required) forgetDeviceTrust(storage, uid);
    return !required;
  }

  return {
    ...network,
    async request(url, options) {
      const reply = await network.request(url, options);
      const isRefused =
        reply.status === 403 && url.startsWith(MAKER_API_BASE) && (await refusalCode(reply)) === NEW_DEVICE;
      if (!isRefused) return reply;
      telling ??= tell().finally(() => (telling = null));
      return (await telling.catch(() => false)) ? network.request(url, options) : reply;
    },
  };
}
