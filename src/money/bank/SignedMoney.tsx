import { cn } from "@/base/classNames";
import { signedInr } from "./bankBook";

/** Money that came into the bank or went out of it. */
export function SignedMoney({ amount }: { amount: number }) {
  return <b className={cn("money", amount > 0 && "pos")}>{signedInr(amount)}</b>;
}
