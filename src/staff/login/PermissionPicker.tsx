import { FormField } from "@/kit/Field";
import { Check } from "@/kit/Switch";
import { MODULES } from "@/store/records/modules";
import { textOr } from "../language/translate";
import { useStaffT } from "../language/useStaffT";

/** What a member may open. The list keeps the order in which things were ticked. */
export function PermissionPicker({ value, onChange }: { value: string[]; onChange: (perms: string[]) => void }) {
  const t = useStaffT();
  const tick = (key: string, on: boolean) => onChange(on ? [...value, key] : value.filter((other) => other !== key));
  return (
    <FormField label={t("permissions")}>
      <div className="choices grid-cols-2 sm:grid-cols-3">
        {MODULES.map(({ key, label }) => (
          <Check
            key={key}
            className="choice justify-start text-start"
            on={value.includes(key)}
            onChange={(on) => tick(key, on)}
          >
            {textOr(t, `mod_${key}`, label)}
          </Check>
        ))}
      </div>
    </FormField>
  );
}
