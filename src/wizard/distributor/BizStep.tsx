/*
 * Shows two fields of the setup form and keeps no state of its own. Values come from `form`, and
 * each edit goes back through `change` as an object with just the edited field.
 */
import { PressChoice } from "@/kit/Choice";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { isNameMissing } from "./form";
import type { Setup } from "./setup";

/** What the business is called, and how many work in it. */
export function BizStep({ step, form, refused, change }: Setup) {
  // An empty name is not marked at first: the error needs `refused` as well as a missing name.
  const t = useT();
  return (
    <>
      <TextField
        label={t("ob_biz_name")}
        placeholder={t("ob_biz_ph")}
        value={form.businessName}
        onChange={(businessName) => change({ businessName })}
        error={refused && isNameMissing(step, form) && t("ob_name_need")}
        autoComplete="organization"
      />
      <PressChoice
        label={t("ob_staff")}
        value={form.staff}
        onChange={(staff) => change({ staff })}
        options={[
          { value: "individual", label: t("ob_staff_solo") },
          { value: "small", label: t("ob_staff_small") },
          { value: "team", label: t("ob_staff_team") },
        ]}
        columns={3}
      />
    </>
  );
}
