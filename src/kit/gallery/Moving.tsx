import { Upload } from "lucide-react";
import { useState } from "react";
import { addDays } from "@/base/dates";
import { inr } from "@/base/money";
import { Btn } from "../Btn";
import { CountStat } from "../CountUp";
import { StackedBar } from "../StackedBar";
import { Figures } from "../Stat";
import { PeriodStepper } from "../Stepper";
import { TextInput } from "../TextField";
import type { Samples } from "./samples";
import { Line, Section } from "./Section";

const LAST_DAY = "2026-07-17";

/** What counts, grows, steps or spins. */
export function Moving({ say }: { say: Samples }) {
  const [inStock, setInStock] = useState(180);
  const [day, setDay] = useState(LAST_DAY);
  const [busy, setBusy] = useState(true);
  const parts = [
    { value: inStock, color: "var(--chart-1)" },
    { value: 7, color: "var(--chart-5)" },
  ];
  return (
    <Section title="Figures that move" sub="Press the first figure. With reduced motion everything stands still.">
      <Figures>
        <CountStat label={say.inStock} value={inStock} suffix="/ 248" onClick={() => setInStock(300 - inStock)}>
          <StackedBar parts={parts} total={248} />
        </CountStat>
        <CountStat label={say.stockAtCost} value={inStock * 7430} format={(amount) => inr(Math.round(amount))} />
      </Figures>
      <Line name="PeriodStepper">
        <PeriodStepper
          label="Date"
          previous="Previous"
          next="Next"
          nextDisabled={day >= LAST_DAY}
          onStep={(step) => setDay(addDays(day, step))}
        >
          <TextInput type="date" aria-label="Date" value={day} onChange={(typed) => setDay(typed || day)} />
        </PeriodStepper>
      </Line>
      <Line name="Btn icon busy">
        <Btn tone="ghost" icon={<Upload />} busy={busy} onClick={() => setBusy(!busy)}>
          Upload
        </Btn>
      </Line>
    </Section>
  );
}
