import { Choice } from "@/kit/Choice";
import { Check } from "@/kit/Switch";
import type { Question } from "./questions";

interface QuestionFieldProps {
  question: Question;
  picked: readonly string[];
  onPick: (picked: readonly string[]) => void;
}

/** A question about the file: one of its answers, or a tick for each that holds. */
export function QuestionField({ question: { text, options, isMany }, picked, onPick }: QuestionFieldProps) {
  return (
    <div className="grid grid-cols-1 gap-2 p-(--card-pad)">
      <p className="font-semibold wrap-anywhere" aria-hidden>
        {text}
      </p>
      {isMany ? (
        <fieldset aria-label={text} className="grid justify-items-start">
          {options.map(({ value, label }) => (
            <Check
              key={value}
              on={picked.includes(value)}
              onChange={(on) => onPick(on ? [...picked, value] : picked.filter((one) => one !== value))}
            >
              {label}
            </Check>
          ))}
        </fieldset>
      ) : (
        <Choice
          label={text}
          columns={1}
          value={picked[0] ?? ""}
          onChange={(value) => onPick([value])}
          options={options}
        />
      )}
    </div>
  );
}
