import { useState } from "react";
import { fmtDate } from "@/base/dates";
import { DetailLine, DetailSheet, Facts } from "@/kit/DetailSheet";
import { ListField } from "@/kit/fields";
import { FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Unsaved } from "@/kit/Unsaved";
import { StaffAvatar } from "@/staff/shared/StaffAvatar";
import type { Task } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { usePeople } from "../team/usePeople";
import { LineForm } from "./LineForm";
import { priorityOf, type ProjectTask, statusOf, TASK_PRIORITIES, TASK_STATUSES } from "./tasks";

/** An open task with its discussion. It follows the store, so a teammate's comment shows as it arrives. */
export function TaskDialog({ opened, onClose }: { opened: ProjectTask; onClose: () => void }) {
  const projectId = opened.project.id;
  const task = useBiz((state) =>
    state.projects.find(({ id }) => id === projectId)?.tasks.find(({ id }) => id === opened.task.id),
  );
  const { memberInfo } = usePeople();
  if (!task) return null;
  const update = (patch: Partial<Task>) => useBiz.getState().updateTask(projectId, task.id, patch);

  return (
    <Modal open size="lg" title={task.title} onClose={onClose}>
      <DetailSheet past={<Discussion projectId={projectId} task={task} />}>
        <FormGrid>
          <ListField
            label="Status:"
            options={TASK_STATUSES}
            value={statusOf(task)}
            onChange={(status) => update({ status })}
          />
          <ListField
            label="Priority:"
            options={TASK_PRIORITIES}
            value={priorityOf(task)}
            onChange={(priority) => update({ priority })}
          />
        </FormGrid>
        <Facts
          lines={[
            ["Assignee:", memberInfo(task.assigneeId, task.assignee).name],
            ["Deadline:", task.deadline ? fmtDate(task.deadline) : "None"],
          ]}
        />
        {task.description && (
          <div>
            <h3 className="cap">Description</h3>
            <p className="mt-1 text-sm whitespace-pre-line">{task.description}</p>
          </div>
        )}
      </DetailSheet>
    </Modal>
  );
}

function Discussion({ projectId, task }: { projectId: string; task: Task }) {
  const { own, memberInfo } = usePeople();
  const [text, setText] = useState("");
  const { comments = [] } = task;
  return (
    <section className="grid grid-cols-1 gap-2">
      <h3 className="cap">{`Task Discussion (${comments.length})`}</h3>
      {comments.length === 0 && <p className="small py-2">No comments yet. Share your progress below.</p>}
      <ul className="rows">
        {comments.map((comment) => {
          const author = memberInfo(comment.authorId, comment.authorName);
          return (
            <DetailLine
              key={comment.id}
              start={<StaffAvatar {...author} size={28} className="self-start" />}
              title={
                <>
                  <b>{author.name}</b> <span className="small">{new Date(comment.createdAt).toLocaleDateString()}</span>
                  <p>{comment.text}</p>
                </>
              }
            />
          );
        })}
      </ul>
      <Unsaved draft={{ text }} question="Discard this comment?" />
      <LineForm
        placeholder="Post progress update or note..."
        label="Post"
        value={text}
        onChange={setText}
        onSend={(said) => useBiz.getState().addTaskComment(projectId, task.id, said, own.id, own.name)}
      />
    </section>
  );
}
