import { wholeRupees } from "@/base/money";
import { CountUp } from "@/kit/CountUp";

/** An amount of the dashboard, which counts up to its whole rupees. */
export const Rupees = ({ value }: { value: number }) => <CountUp anew value={value} format={wholeRupees} />;
