import { inr } from "@/base/money";
import { useSeesCosts } from "@/store/session/useSeesCosts";

/** A cost, or a gain in green and a loss in red. Staff know no costs and get a dash. */
export function OwnerMoney({ value, isGain }: { value: number; isGain?: boolean }) {
  if (!useSeesCosts()) return "—";
  return isGain ? <span className={value < 0 ? "neg" : "pos"}>{inr(value)}</span> : inr(value);
}
