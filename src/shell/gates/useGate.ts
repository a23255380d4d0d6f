import { useBiz } from "@/store/useBiz";
import { isPlaceholder } from "@/vault/shared/placeholder";
import { notConfigured } from "../services";
import { type Gate, gateFor } from "./gate";

/** What this device shows now at this path. */
export function useGate(path: string, addingBusiness = false): Gate {
  return useBiz((state) => {
    const { hydrated, hasVault, locked, pickBiz, session } = state;
    const needsBusiness = state.businesses.length === 0 || isPlaceholder(state);
    const { account } = notConfigured;
    return gateFor({ path, hydrated, account, hasVault, locked, addingBusiness, needsBusiness, pickBiz, session });
  });
}
