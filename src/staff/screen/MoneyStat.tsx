import type { ComponentProps } from "react";
import { wholeRupees } from "@/base/money";
import { CountStat } from "@/kit/CountUp";
import { Stat } from "@/kit/Stat";
import { useOwnerView } from "./useTeam";

/** A figure of pay in whole rupees, which counts up. A staff device cannot open it, and shows a dash. */
export function MoneyStat({ value, ...stat }: Omit<ComponentProps<typeof CountStat>, "format">) {
  const { label, onClick } = stat;
  return useOwnerView() ? (
    <CountStat {...stat} value={value} format={wholeRupees} />
  ) : (
    <Stat label={label} value="—" onClick={onClick} />
  );
}
