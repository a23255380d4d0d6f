import { PUBLIC_LOOKUPS } from "@/base/config";
import type { Network } from "./platform";

interface Place {
  city: string;
  state: string;
}

/** Tells the district and state of a PIN code; nothing when it is unknown or nobody answers. It never fails. */
export type PinLookup = (pin: string) => Promise<Place | undefined>;

const PATIENCE_MS = 8000;

/** Makes a look-up that asks the public PIN-code service once for each PIN code. */
export function createPinLookup(network: Network): PinLookup {
  const known = new Map<string, Place | undefined>();

  return async (pin) => {
    if (!/^\d{6}$/.test(pin)) return undefined;
    if (known.has(pin)) return known.get(pin);
    try {
      const response = await network.request(`${PUBLIC_LOOKUPS.pinCodes}/pincode/${pin}`, { timeout: PATIENCE_MS });
      if (!response.ok) return undefined;
      const place = firstPlace(await response.json());
      known.set(pin, place);
      return place;
    } catch {
      // No connection, no time or no answer of the kind: the next one who asks may have more luck.
      return undefined;
    }
  };
}

type Reply = { PostOffice?: { District?: string; State?: string }[] | null }[] | null;

function firstPlace(reply: Reply): Place | undefined {
  const office = reply?.[0]?.PostOffice?.[0];
  return office?.State ? { city: String(office.District ?? ""), state: String(office.State) } : undefined;
}
