import { Field } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { useBiz } from "@/store/useBiz";
import { godownOptions } from "./godownList";

interface GodownSelectProps {
  /** A godown's id; empty for the main one. */
  value: string;
  onChange: (godownId: string) => void;
  label: string;
}

/** Chooses a godown. A business that keeps all stock in one place never sees it. */
export function GodownSelect({ value, onChange, label }: GodownSelectProps) {
  const godowns = useBiz((state) => state.godowns);
  if (godowns.length === 0) return null;
  return (
    <Field label={label}>
      <Select value={value} onChange={onChange} options={godownOptions(godowns)} />
    </Field>
  );
}
