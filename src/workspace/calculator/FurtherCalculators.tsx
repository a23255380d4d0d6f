import { memo, useState } from "react";
import { cn } from "@/base/classNames";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Chip } from "@/kit/Chip";
import { FormGrid } from "@/kit/Form";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { type CalculatorName, CALCULATORS, openingTexts } from "./further";

const NAMES = Object.keys(CALCULATORS) as CalculatorName[];

/** The small calculators, one at a time, folded away until they are asked for. */
export const FurtherCalculators = memo(function FurtherCalculators() {
  const [isShown, setShown] = useState(false);
  const [chosen, choose] = useState<CalculatorName>("Jewellery");
  return (
    <>
      <button
        type="button"
        className="more justify-self-start text-start"
        aria-expanded={isShown}
        onClick={() => setShown(!isShown)}
      >
        {isShown && "Hide "}EMI, SIP, margin, discount and breakeven
      </button>
      {isShown && (
        <>
          <div className="flex flex-wrap gap-2">
            {NAMES.map((name) => (
              <Chip key={name} active={name === chosen} onClick={() => choose(name)}>
                {name}
              </Chip>
            ))}
          </div>
          <CalculatorCard key={chosen} name={chosen} />
        </>
      )}
    </>
  );
});

function CalculatorCard({ name }: { name: CalculatorName }) {
  const t = useT();
  const calculator = CALCULATORS[name];
  const [typed, setTyped] = useState(() => openingTexts(calculator));
  return (
    <Card as="section" aria-label={name} className="grid items-start gap-x-10 gap-y-4 sm:grid-cols-2">
      <FormGrid className="items-end">
        {Object.entries(calculator.inputs).map(([field, input]) => (
          <TextField
            key={field}
            type="number"
            inputMode="decimal"
            step={input.step ?? "any"}
            label={"label" in input ? input.label : t(input.textKey)}
            value={typed[field]}
            onChange={(text) => setTyped({ ...typed, [field]: text })}
            // Scrolling down to the result would count the figure down.
            onWheel={({ currentTarget }) => currentTarget.blur()}
          />
        ))}
      </FormGrid>
      <div className="grid gap-3">
        <div className="sums">
          {calculator.rows(typed).map(({ label, value, main }) => (
            <div key={label} className={cn("flex-wrap items-baseline", main && "font-bold text-accent")}>
              <span>{label}</span> <span className={cn("money ms-auto", main && "money-lg")}>{value}</span>
            </div>
          ))}
        </div>
        {calculator.canReset && (
          <Btn tone="ghost" className="justify-self-end" onClick={() => setTyped(openingTexts(calculator))}>
            Reset
          </Btn>
        )}
      </div>
    </Card>
  );
}
