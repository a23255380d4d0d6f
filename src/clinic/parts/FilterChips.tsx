import { Chip } from "@/kit/Chip";
import { ALL } from "./wording";

interface FilterChipsProps {
  label: string;
  /** The chips after "ALL". */
  options: readonly string[];
  /** Gives each chip a number in brackets. */
  countOf?: (option: string) => number;
  value: string;
  onChange: (value: string) => void;
}

/** A line of chips, of which exactly one narrows a list. */
export function FilterChips({ label, options, countOf, value, onChange }: FilterChipsProps) {
  return (
    <fieldset className="strip min-w-0" aria-label={label}>
      {[ALL, ...options].map((option) => (
        <Chip key={option} active={option === value} onClick={() => onChange(option)}>
          {countOf ? `${option} (${countOf(option)})` : option}
        </Chip>
      ))}
    </fieldset>
  );
}
