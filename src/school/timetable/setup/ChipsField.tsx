import { cn } from "@/base/classNames";
import { Chip } from "@/kit/Chip";
import { FormField } from "@/kit/Field";
import { DAY_NAMES } from "@/store/school/week";

interface ChipsFieldProps<Id> {
  label: string;
  options: readonly { id: Id; name: string }[];
  /** In the order of picking. */
  value: Id[];
  onChange: (picked: Id[]) => void;
  /** Said in place of the chips when there are none. */
  none?: string;
  /** For a list that can be long. */
  scrolls?: boolean;
}

export const DAY_CHIPS = DAY_NAMES.map((name, id) => ({ id, name }));

/** Any number out of a list, each a chip. */
export function ChipsField<Id extends string | number>(props: ChipsFieldProps<Id>) {
  const { label, options, value, onChange, none, scrolls } = props;
  const flip = (id: Id) => onChange(value.includes(id) ? value.filter((other) => other !== id) : [...value, id]);

  return (
    <FormField label={label} hint={options.length === 0 && none}>
      {options.length > 0 && (
        <div className={cn("flex flex-wrap gap-2", scrolls && "-m-1 max-h-36 overflow-y-auto p-1")}>
          {options.map(({ id, name }) => (
            <Chip key={id} className="max-w-full" active={value.includes(id)} onClick={() => flip(id)}>
              <span className="cut">{name}</span>
            </Chip>
          ))}
        </div>
      )}
    </FormField>
  );
}
