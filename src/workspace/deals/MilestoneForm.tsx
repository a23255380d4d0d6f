import { WandSparkles } from "lucide-react";
import { todayISO } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { DateField } from "@/kit/DateField";
import { Form, FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import type { Drafting } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Deal } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { type MilestoneDraft, milestoneOf, splitInThree } from "./deals";

/** Plans the payments of an open deal: one by one, or all that is left in three. */
export function MilestoneForm({ deal, draft, change, field }: { deal: Deal } & Drafting<MilestoneDraft>) {
  const t = useT();
  const { addMilestone } = useBiz.getState();
  const milestone = milestoneOf(draft);
  const thirds = splitInThree(deal, todayISO());

  function add() {
    addMilestone(deal.id, milestone);
    change({ label: "", amount: undefined });
  }

  function split() {
    for (const third of thirds) addMilestone(deal.id, third);
  }

  return (
    <Form className="gap-3" onSave={add}>
      <FormGrid columns={4}>
        <TextField className="span-half" label="Milestone" placeholder="e.g. Design ready" {...field("label")} />
        <NumberField label={t("amount")} placeholder="₹" {...field("amount")} />
        <DateField label={t("dl_due_date")} optional {...field("dueDate")} />
      </FormGrid>
      <div className="flex gap-2">
        <Btn type="submit" tone="ghost" disabled={!milestone.label || milestone.amount <= 0}>
          + Add milestone
        </Btn>
        <Btn
          tone="ghost"
          icon={<WandSparkles />}
          title={t("dl_split_three")}
          disabled={thirds.length === 0}
          onClick={split}
        >
          ÷3
        </Btn>
      </div>
    </Form>
  );
}
