import type { ComponentProps } from "react";
import { wholeRupees } from "@/base/money";
import { CountStat } from "@/kit/CountUp";

/** A figure in whole rupees that counts up. */
export const MoneyStat = (stat: Omit<ComponentProps<typeof CountStat>, "format">) => (
  <CountStat {...stat} format={wholeRupees} />
);
