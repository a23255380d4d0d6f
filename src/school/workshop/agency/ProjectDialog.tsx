import { todayISO } from "@/base/dates";
import { phoneDigits } from "@/base/phones";
import { DateField } from "@/kit/DateField";
import { ListField } from "@/kit/fields";
import { PhoneField } from "@/kit/PhoneInput";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { AddDialog, type Opening } from "../parts/AddDialog";
import { byName, stillOffered } from "../parts/wording";
import { isActive } from "./agency";

const BLANK = { title: "", client: "", clientPhone: "", assigneeId: "", deadline: "", notes: "" };

/** The form for a client's new project. */
export function ProjectDialog(opening: Opening) {
  const t = useT();
  const editors = useBiz((state) => state.team).filter(isActive);
  const projectOf = (draft: typeof BLANK) => ({
    ...draft,
    title: draft.title.trim(),
    client: draft.client.trim(),
    assigneeId: stillOffered(draft.assigneeId, editors),
    status: "new",
    notes: draft.notes.trim(),
    createdDate: todayISO(),
  });

  return (
    <AddDialog
      {...opening}
      title={t("pj_new")}
      saveLabel="Save project"
      blank={BLANK}
      recordOf={(draft) => (draft.title.trim() ? projectOf(draft) : undefined)}
      onAdd={useBiz.getState().addAgencyProject}
    >
      {({ field }) => (
        <>
          <TextField
            label="Title"
            placeholder="e.g. Diwali ad film"
            className="span-all"
            data-autofocus
            {...field("title")}
          />
          <TextField label={t("pj_client")} placeholder={t("dl_client_name")} {...field("client")} />
          <PhoneField label="Client phone" placeholder={t("optional")} reads={phoneDigits} {...field("clientPhone")} />
          <ListField label="Assign to" options={byName("Later", editors)} {...field("assigneeId")} />
          <DateField label="Deadline" optional {...field("deadline")} />
          <TextField label="Notes" placeholder={t("optional")} className="span-all" {...field("notes")} />
        </>
      )}
    </AddDialog>
  );
}
