import { Plus } from "lucide-react";
import { useRef } from "react";
import { flushSync } from "react-dom";
import { addMonths, monthISO } from "@/base/dates";
import { PressChoice } from "@/kit/Choice";
import { FormField } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { Segmented } from "@/kit/Segmented";
import { Select } from "@/kit/Select";
import { TextInput } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { monthTitle, roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { POSTS } from "../shared/posts";
import { isListedPost, type StaffDraft } from "./staffDraft";

const OTHER = "";

/** The post: one of the list, or one that the owner types. */
export function RoleFields({ draft, change, field }: Drafting<StaffDraft>) {
  const t = useStaffT();
  const typed = useRef<HTMLInputElement>(null);
  const pick = (post: string) => {
    if (post !== OTHER) return change({ post, isCustom: false });
    flushSync(() => change({ post: isListedPost(draft.post) ? "" : draft.post, isCustom: true }));
    typed.current?.focus();
  };
  const options = [
    ...POSTS.map(({ name, icon: Icon }) => ({ value: name, label: roleLabel(t, name), icon: <Icon /> })),
    { value: OTHER, label: t("custom"), icon: <Plus /> },
  ];

  return (
    <>
      <PressChoice
        label={t("role")}
        className="sm:[&_.choices]:grid-cols-4"
        columns={3}
        options={options}
        value={draft.isCustom ? OTHER : draft.post}
        onChange={pick}
      />
      {draft.isCustom && (
        <TextInput ref={typed} aria-label={t("role")} placeholder={t("custom_role_ph")} {...field("post")} />
      )}
    </>
  );
}

/** How much the member gets, from which month on (where some days may be paid already), and where it goes. */
export function PayFields({
  draft,
  change,
  field,
  from,
  isPaid,
  error,
}: Drafting<StaffDraft> & { from: string; isPaid: boolean; error?: string }) {
  const t = useStaffT();
  const lang = useBiz((state) => state.lang);
  const method = draft.payMethod === "upi" || draft.payMethod === "bank" ? draft.payMethod : "other";
  const periods = (["monthly", "daily"] as const).map((value) => ({ value, label: t(value) }));
  const methods = [
    { value: "upi", label: "UPI" },
    { value: "bank", label: t("bank") },
    { value: "other", label: t("cash_other") },
  ];
  const amount = t(draft.salaryType === "monthly" ? "monthly_salary" : "daily_wage");

  return (
    <section className="border-t pt-3">
      <h3 className="mb-3 font-bold">{t("pay")}</h3>
      <FormGrid>
        <FormField label={t("salary_type")}>
          <Segmented
            label={t("salary_type")}
            className="seg-wide seg-light"
            options={periods}
            {...field("salaryType")}
          />
        </FormField>
        <NumberField label={amount} caption={`${amount} (₹)`} placeholder="20000" error={error} {...field("salary")} />
        {from && (
          // The month before is often paid after a raise was typed.
          <FormField
            label={t("from")}
            className="span-all"
            hint={isPaid && "Days that are paid already stay as they were paid."}
          >
            <Select
              value={from}
              onChange={(payFrom) => change({ payFrom })}
              options={monthsAround(from).map((value) => ({ value, label: monthTitle(value, lang) }))}
            />
          </FormField>
        )}
        <FormField label={t("pay_method")} className="span-all">
          <Segmented
            label={t("pay_method")}
            className="seg-wide seg-light"
            options={methods}
            value={method}
            onChange={(payMethod) => change({ payMethod })}
          />
          <TextInput
            aria-label={t("pay_details")}
            className="mt-1"
            autoCapitalize="none"
            placeholder={t(`${method}_ph`)}
            {...field("payHandle")}
          />
        </FormField>
      </FormGrid>
    </section>
  );
}

/** The months from which a pay can hold, the latest first, with the one that is chosen. */
const monthsAround = (chosen: string) =>
  [...new Set([1, 0, -1, -2, -3].map((n) => addMonths(monthISO(), n)).concat(chosen))].sort().reverse();
