import { useStore } from "zustand";
import { platform, useBiz } from "@/store/useBiz";
import { createAccountGate } from "./accountGate";
import type { GateState } from "./gate";

/** The gates of this device's cloud account. */
export const accountGate = createAccountGate(platform, useBiz.getState);

/** Where the sign-in to the cloud account stands. */
export function useAccount(): GateState["account"] {
  const uid = useBiz((state) => state.user?.uid);
  return useStore(accountGate.standing, (standing) => accountGate.accountOf(standing, uid));
}
