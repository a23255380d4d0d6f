import { uid } from "@/base/ids";
import type { KeyValues } from "@/platform/platform";

const KEY = "ravelkit.deviceId";

/** What the owner's bucket calls this device. It is made once. */
export function deviceIdOf(storage: KeyValues): string {
  const id = storage.get(KEY) || uid("dev");
  storage.set(KEY, id);
  return id;
}
