import { Users } from "lucide-react";
import { inOneLine } from "@/base/dotted";
import { telLink } from "@/base/links";
import { idOf } from "@/base/lists";
import { phoneDigits } from "@/base/phones";
import { asOptions } from "@/kit/asOptions";
import { Badge } from "@/kit/Badge";
import { Chip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { FormField } from "@/kit/Field";
import { ListField } from "@/kit/fields";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { TextField } from "@/kit/TextField";
import { onFirstClick } from "@/kit/onFirstClick";
import { PhoneField } from "@/kit/PhoneInput";
import { useT } from "@/language/useT";
import type { BusinessTemplate } from "@/store/profile/templates";
import type { TeamMember } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { AddDialog, type Opening } from "../parts/AddDialog";
import { DeleteButton } from "../parts/buttons";
import { choicesOf, isActive, workloadOf } from "./agency";

/** The editors, each with skills and work in hand. */
export function TeamList() {
  const team = useBiz((state) => state.team);
  const workload = workloadOf(useBiz((state) => state.agencyProjects));
  return (
    <PageList
      label="Team"
      items={team}
      keyOf={idOf}
      rowHeights={[125, 75]}
      empty={<Empty icon={<Users />} title="No team yet" sub="Editors with software, skill and type." />}
    >
      {(member) => <MemberRow member={member} live={workload(member)} />}
    </PageList>
  );
}

function MemberRow({ member, live }: { member: TeamMember; live: number }) {
  const t = useT();
  const { id, name, editorType, skill, softwares, phone, email } = member;
  const { updateTeamMember, deleteTeamMember } = useBiz.getState();
  const active = isActive(member);
  return (
    <RecordRow
      title={
        <>
          {name} <span className="muted">· {editorType || "Editor"}</span>
        </>
      }
      facts={
        <>
          {inOneLine(skill, softwares?.join(", "))}
          <span className="block">{inOneLine(phone, email)}</span>
        </>
      }
      end={<DeleteButton label="Delete member" onClick={() => deleteTeamMember(id)} />}
    >
      <div className="flex flex-wrap items-center gap-2">
        <Chip
          active={active}
          onClick={onFirstClick(() => updateTeamMember(id, { status: active ? "inactive" : "active" }))}
        >
          {active ? t("active") : t("inactive")}
        </Chip>
        <Badge>{live} live projects</Badge>
        {phone && (
          <a className="btn btn-quiet" href={telLink(phone)}>
            Call
          </a>
        )}
      </div>
    </RecordRow>
  );
}

const BLANK = { name: "", phone: "", email: "", softwares: [] as string[], skill: "Intermediate", editorType: "" };

const memberOf = (draft: typeof BLANK) =>
  draft.name.trim() ? { ...draft, name: draft.name.trim(), email: draft.email.trim(), status: "active" } : undefined;

const toggled = (names: string[], name: string) =>
  names.includes(name) ? names.filter((other) => other !== name) : [...names, name];

/** The form for a new editor. */
export function MemberDialog({ template, ...opening }: Opening & { template: BusinessTemplate }) {
  const t = useT();
  const { softwares, skillLevels, editorTypes } = choicesOf(template);
  return (
    <AddDialog
      {...opening}
      title="Add team member"
      saveLabel="Save member"
      blank={BLANK}
      recordOf={memberOf}
      onAdd={useBiz.getState().addTeamMember}
    >
      {({ draft, field, change }) => (
        <>
          <TextField
            label={t("name")}
            placeholder="Editor name"
            className="span-all"
            data-autofocus
            {...field("name")}
          />
          <PhoneField label={t("phone")} placeholder={t("optional")} reads={phoneDigits} {...field("phone")} />
          <TextField label={t("email")} placeholder={t("optional")} type="email" {...field("email")} />
          <FormField label="Software" className="span-all">
            <div className="flex flex-wrap gap-2">
              {softwares.map((name) => (
                <Chip
                  key={name}
                  active={draft.softwares.includes(name)}
                  onClick={() => change({ softwares: toggled(draft.softwares, name) })}
                >
                  {name}
                </Chip>
              ))}
            </div>
          </FormField>
          {/* A downloaded template may lack the level that the form starts with. */}
          <ListField
            label="Skill level"
            options={asOptions([...new Set([...skillLevels, draft.skill])])}
            {...field("skill")}
          />
          <ListField
            label="Editor type"
            options={[{ value: "", label: "Pick…" }, ...asOptions(editorTypes)]}
            {...field("editorType")}
          />
        </>
      )}
    </AddDialog>
  );
}
