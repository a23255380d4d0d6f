import { todayISO } from "@/base/dates";
import { DateField } from "@/kit/DateField";
import { ListField, NotesField } from "@/kit/fields";
import { Form, FormFoot, FormGrid, FormSection } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { Check } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { StaffAvatar } from "@/staff/shared/StaffAvatar";
import { useBiz } from "@/store/useBiz";
import { usePeople } from "../team/usePeople";
import { newProjectDraft, projectOf } from "./drafts";
import { TASK_PRIORITIES } from "./tasks";

/** The form for a new project. Closed, it keeps what was typed. */
export function ProjectForm({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { draft, change, field } = useDraft(newProjectDraft(todayISO()));
  const { book, busy } = useBooking();

  const save = () =>
    book({
      write() {
        useBiz.getState().addProject(projectOf(draft, todayISO()));
        return true;
      },
      reset() {
        change(newProjectDraft(todayISO()));
        onClose();
      },
    });

  return (
    <>
      <Unsaved draft={draft} busy={busy} question="Discard this project?" />
      <Modal open={open} size="lg" title="New Team Project" onClose={onClose}>
        <Form onSave={save}>
          <FormSection title="Project Overview">
            <FormGrid onPhone={1}>
              <TextField
                className="span-all"
                label="Project Name *"
                placeholder="e.g. Website Redesign / Branch Launch"
                {...field("name")}
              />
              <TextField label="Client / Stakeholder" placeholder="Client or department" {...field("client")} />
              <TextField label="Category / Tag" placeholder="e.g. Operations, Marketing" {...field("category")} />
            </FormGrid>
          </FormSection>
          <FormSection title="Timeline & Financials">
            <FormGrid columns={4}>
              <DateField label="Deadline Target" optional {...field("deadline")} />
              <ListField label="Priority Level" options={TASK_PRIORITIES} {...field("priority")} />
              <NumberField label="Target Budget (₹)" placeholder="0" {...field("budget")} />
              <NumberField label="Initial Spent (₹)" placeholder="0" {...field("spent")} />
            </FormGrid>
          </FormSection>
          <MemberTiles {...field("memberStaffIds")} />
          <NotesField
            label="Scope & Deliverables (Optional)"
            placeholder="Key project goals, milestones, or technical guidelines..."
            {...field("note")}
          />
          <FormFoot label="Create Project" disabled={!draft.name.trim()} busy={busy} />
        </Form>
      </Modal>
    </>
  );
}

function MemberTiles({ value: chosen, onChange }: { value: string[]; onChange: (ids: string[]) => void }) {
  const { staff, memberInfo } = usePeople();
  return (
    <FormSection title="Assign Team Members" aside={`${chosen.length} selected`}>
      {staff.length === 0 ? (
        <p className="small">No staff registered yet in Staff Management. You can still assign tasks to yourself.</p>
      ) : (
        <div className="grid grid-cols-1 gap-2 sm:grid-cols-3">
          {staff.map(({ id }) => {
            const member = memberInfo(id);
            return (
              <Check
                key={id}
                className="choice justify-start py-1 text-start"
                on={chosen.includes(id)}
                onChange={(on) => onChange(on ? [...chosen, id] : chosen.filter((other) => other !== id))}
              >
                <StaffAvatar {...member} size={28} />
                <span className="min-w-0">
                  <span className="cut block">{member.name}</span>
                  <span className="small cut block">{member.post}</span>
                </span>
              </Check>
            );
          })}
        </div>
      )}
    </FormSection>
  );
}
