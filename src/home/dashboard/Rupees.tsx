import { inr } from "@/base/money";
import { CountUp } from "@/kit/CountUp";

// Adding 0 takes the sign off a negative amount that rounds to nothing.
export const wholeRupees = (amount: number) => inr(Math.round(amount) + 0);

/** An amount of the dashboard, which counts up to its whole rupees. */
export const Rupees = ({ value }: { value: number }) => <CountUp anew value={value} format={wholeRupees} />;
