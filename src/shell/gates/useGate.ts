import { useBiz } from "@/store/useBiz";
import { isPlaceholder } from "@/vault/shared/placeholder";
import { type Gate, gateFor } from "./gate";
import { useAccount } from "./useAccount";

/** What this device shows now at this path. */
export function useGate(path: string, addingBusiness = false): Gate {
  const account = useAccount();
  return useBiz((state) => {
    const { hydrated, hasVault, locked, pickBiz, session } = state;
    const needsBusiness = state.businesses.length === 0 || isPlaceholder(state);
    return gateFor({ path, hydrated, account, hasVault, locked, addingBusiness, needsBusiness, pickBiz, session });
  });
}
