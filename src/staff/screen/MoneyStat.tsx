import type { ComponentProps } from "react";
import { inr } from "@/base/money";
import { CountStat } from "@/kit/CountUp";

const wholeRupees = (amount: number) => inr(Math.round(amount));

/** A figure in whole rupees that counts up. */
export const MoneyStat = (stat: Omit<ComponentProps<typeof CountStat>, "format">) => (
  <CountStat {...stat} format={wholeRupees} />
);
