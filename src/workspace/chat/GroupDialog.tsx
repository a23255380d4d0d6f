/*
 * Collects the draft of a new group in local state and hands it to the chat on saving. Whether the
 * dialog is open is a flag in the chat's view store, which the button in the conversation panel
 * sets and close takes back.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Check } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { StaffAvatar } from "@/staff/shared/StaffAvatar";
import { usePeople } from "../team/usePeople";
import type { TeamChat } from "./teamChat";

/** Asks for the title and the members of a new group. What was entered stays until it is used. */
export function GroupDialog({ chat }: { chat: TeamChat }) {
  const isOpen = useStore(chat.view, (view) => view.isAddingGroup);
  const { staff, memberInfo } = usePeople();
  const [title, setTitle] = useState("");
  // Holds staff ids only. The owner is added by groupConversation, so a group may be created with
  // nobody ticked; only a title is required.
  const [ticked, setTicked] = useState<string[]>([]);
  const close = () => chat.view.setState({ isAddingGroup: false });

  // Adds and selects the conversation first, then empties the draft. Closing alone does not empty
  // it.
  function create() {
    chat.createGroup(title, ticked);
    setTitle("");
    setTicked([]);
    close();
  }

  return (
    <>
      <Unsaved draft={{ title, ticked }} question="Discard this group?" />
      <Modal open={isOpen} onClose={close} title="Create Team Group Chat">
        <Form onSave={create}>
          <TextField
            label="Group Title *"
            placeholder="e.g. Sales Team / Store Operations"
            value={title}
            onChange={setTitle}
            data-autofocus
          />
          <fieldset className="field">
            <legend className="cap">Select Group Members</legend>
            {staff.map(({ id }) => {
              const member = memberInfo(id);
              // Makes a new array either way, as React ignores a state set to the same one.
              // Ticking st1 after st2 gives st2, st1, and the group keeps that order behind the
              // owner.
              const tick = (on: boolean) => setTicked(on ? [...ticked, id] : ticked.filter((other) => other !== id));
              return (
                <Check key={id} className="min-h-(--control)" on={ticked.includes(id)} onChange={tick}>
                  <span aria-hidden className="flex-none">
                    <StaffAvatar {...member} size={28} />
                  </span>
                  {member.name} <span className="muted">({member.post})</span>
                </Check>
              );
            })}
          </fieldset>
          <FormFoot label="Create Group" disabled={!title.trim()} />
        </Form>
      </Modal>
    </>
  );
}
