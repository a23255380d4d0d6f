/*
 * Draws the side list of the chat: the stored conversations on top, then a row for everybody else
 * with whom whoever is working can talk. Conversations and people come from the business store,
 * the selection from the chat's view store, so nothing is kept here. A click only calls the chat,
 * which changes those stores, and the hooks bring the new state back.
 */
import { User, Users } from "lucide-react";
import { useStore } from "zustand";
import { cn } from "@/base/classNames";
import { Btn } from "@/kit/Btn";
import { InfoNote } from "@/kit/Note";
import { Row } from "@/kit/Row";
import { StaffAvatar } from "@/staff/shared/StaffAvatar";
import { useBiz } from "@/store/useBiz";
import { OWNER_ID } from "../team/people";
import { usePeople } from "../team/usePeople";
import type { TeamChat } from "./teamChat";

/** Every conversation of this device, and everybody with whom one can begin another. */
export function ConversationPanel({ chat, className }: { chat: TeamChat; className: string }) {
  const conversations = useBiz((state) => state.chatConversations);
  const selectedId = useStore(chat.view, (view) => view.selectedId);
  const { own, staff, memberInfo } = usePeople();
  // The owner is not among the staff, so that id is put in front by hand, and the filter then
  // takes out whoever is working. With staff st1 and st2, the owner gets st1 and st2, while st1
  // gets the owner and st2.
  const others = [OWNER_ID, ...staff.map(({ id }) => id)].filter((id) => id !== own.id);

  return (
    <div className={cn("flex flex-col overflow-y-auto", className)}>
      <div className="flex items-center justify-between py-2 ps-(--card-pad) pe-2">
        <h2 className="cap">Conversations</h2>
        <Btn tone="quiet" onClick={chat.newGroup}>
          + Group
        </Btn>
      </div>
      <ul aria-label="Conversations">
        {conversations.map(({ id, type, title, lastMessagePreview }) => (
          <li key={id}>
            <Row
              as="button"
              className={cn(id === selectedId && "bg-accent-soft")}
              aria-current={id === selectedId}
              start={type === "direct" ? <User className="muted" /> : <Users className="muted" />}
              title={title}
              sub={lastMessagePreview}
              onClick={() => chat.select(id)}
            />
          </li>
        ))}
      </ul>

      <h2 className="cap mt-2 border-t px-(--card-pad) pt-4 pb-2">Direct Message Staff</h2>
      <ul aria-label="Direct Message Staff">
        {others.map((id) => {
          const member = memberInfo(id);
          // A click needs no conversation to exist: openDirect adds it under an id made of both
          // people's ids, so a second click finds the first conversation again.
          return (
            <li key={id}>
              <Row
                as="button"
                start={
                  <span aria-hidden className="flex-none">
                    <StaffAvatar {...member} size={28} />
                  </span>
                }
                title={id === OWNER_ID ? `${member.name} (Business Owner)` : member.name}
                sub={id !== OWNER_ID && member.post}
                onClick={() => chat.openDirect(id)}
              />
            </li>
          );
        })}
      </ul>

      <div className="mt-auto p-3">
        <InfoNote>
          <b className="block">Zero Cloud Storage Policy</b>
          Messages stay on your devices and are delivered via temporary queue. Cloud copies are wiped immediately upon
          receipt.
        </InfoNote>
      </div>
    </div>
  );
}
