import { todayISO } from "@/base/dates";
import { DateField } from "@/kit/DateField";
import { ListField, NotesField } from "@/kit/fields";
import { Form, FormFoot, FormGrid, FormSection } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { usePeople } from "../team/usePeople";
import { newTaskDraft, taskDetailsOf } from "./drafts";
import { assigneeOptions, projectOptions } from "./options";
import { TASK_PRIORITIES } from "./tasks";

/** The form for a new task. Closed, it keeps what was typed, but opens again with the first project. */
export function TaskForm({ open, onClose }: { open: boolean; onClose: () => void }) {
  const projects = useBiz((state) => state.projects);
  const people = usePeople();
  const { draft, change, field } = useDraft(newTaskDraft(todayISO()));
  const { book, busy } = useBooking();
  const projectId = (projects.find(({ id }) => id === draft.projectId) ?? projects[0])?.id ?? "";

  function close() {
    change({ projectId: undefined });
    onClose();
  }

  const save = () =>
    book({
      write() {
        const assignee = people.memberInfo(draft.assigneeId).name;
        useBiz.getState().addTask(projectId, draft.title.trim(), assignee, taskDetailsOf(draft));
        return true;
      },
      reset() {
        change(newTaskDraft(todayISO()));
        onClose();
      },
    });

  return (
    <>
      <Unsaved draft={draft} busy={busy} question="Discard this task?" />
      <Modal open={open} title="Add Task" onClose={close}>
        <Form onSave={save}>
          <ListField
            label="Select Project *"
            options={projectOptions(projects)}
            value={projectId}
            onChange={(id) => change({ projectId: id })}
          />
          <TextField
            label="Task Title *"
            placeholder="e.g. Design homepage hero banner"
            data-autofocus
            {...field("title")}
          />
          <FormSection title="Assignment & Urgency">
            <FormGrid>
              <ListField
                className="span-all"
                label="Assign To"
                options={[{ value: "", label: "Unassigned" }, ...assigneeOptions(people)]}
                {...field("assigneeId")}
              />
              <ListField label="Priority Level" options={TASK_PRIORITIES} {...field("priority")} />
              <DateField label="Target Due Date" optional {...field("deadline")} />
            </FormGrid>
          </FormSection>
          <NotesField
            label="Description & Checklist (Optional)"
            placeholder="Checklist, reference links, specifications..."
            {...field("description")}
          />
          <FormFoot label="Add Task" disabled={!draft.title.trim() || !projectId} busy={busy} />
        </Form>
      </Modal>
    </>
  );
}
