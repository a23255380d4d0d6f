import { createStore } from "zustand/vanilla";
import type { BizStore } from "@/store/createBiz";
import type { ChatConversation, Project } from "@/store/records/workspace";
import { peopleOf } from "../team/people";
import { chatPoll, isSameSeat, offer } from "./chatPoll";
import {
  GENERAL_ID,
  directConversation,
  generalConversation,
  groupConversation,
  projectConversation,
} from "./conversations";

/** What the chat remembers as long as the workspace is open. */
interface ChatView {
  /** The stored chat has been looked for. */
  isOpen: boolean;
  selectedId: string;
  /** A phone has room for one of the two. */
  onPhone: "list" | "messages";
  text: string;
  isPolling: boolean;
  isAddingGroup: boolean;
}

export type TeamChat = ReturnType<typeof createTeamChat>;

/** Everything that the chat's screen does, without drawing. */
export function createTeamChat(biz: BizStore) {
  const { getState } = biz;
  const view = createStore<ChatView>(() => ({
    isOpen: false,
    selectedId: "",
    onPhone: "list",
    text: "",
    isPolling: false,
    isAddingGroup: false,
  }));
  const people = () => peopleOf(getState().business.owner, getState().staff, getState().session);
  const find = (id: string) => getState().chatConversations.find((conversation) => conversation.id === id);
  const select = (selectedId: string) => view.setState({ selectedId, onPhone: "messages" });

  /** Adds a conversation whose participants follow from its id, or brings them up to date. */
  function renew(conversation: ChatConversation): string {
    const { id, participantStaffIds } = conversation;
    const known = find(id);
    if (!known) return getState().addChatConversation(conversation);
    if (String(known.participantStaffIds) !== String(participantStaffIds))
      getState().updateChatConversation(id, conversation);
    return id;
  }

  async function load() {
    const before = getState();
    await before.readChat();
    const { locked, projects } = getState();
    if (locked || !isSameSeat(getState(), before)) return;
    renew(generalConversation(people()));
    for (const conversation of projects.map(projectConversation)) if (find(conversation.id)) renew(conversation);
    // Fixed now, so that a conversation which arrives later does not take its place.
    const selected = find(view.getState().selectedId) ?? getState().chatConversations[0];
    view.setState({ isOpen: true, selectedId: selected.id });
  }

  return {
    view,
    select,
    openDirect: (otherId: string) => select(renew(directConversation(people(), otherId))),
    openProject: (project: Project) => select(renew(projectConversation(project))),
    newGroup: () => view.setState({ isAddingGroup: true }),
    createGroup: (title: string, staffIds: string[]) =>
      select(getState().addChatConversation(groupConversation(title, staffIds))),

    /** Reads the stored chat now, and again whenever the store loads a business. The result ends that. */
    open(): () => void {
      void load();
      return biz.subscribe((now, before) => {
        const isEmptied = now.chatConversations.length === 0 && before.chatConversations.length > 0;
        if (isEmptied || !isSameSeat(now, before)) void load();
      });
    },

    /** Talks to the relay until the result is called. */
    poll: () => chatPoll(biz, (isPolling) => view.setState({ isPolling })),

    /** Sends what is typed into the selected conversation. What the relay does not take, the poll offers again. */
    async send(): Promise<void> {
      const { activeBizId, addChatMessage } = getState();
      const { selectedId, text } = view.getState();
      if (!text.trim() || !activeBizId) return;
      if (selectedId === GENERAL_ID && !find(GENERAL_ID)) renew(generalConversation(people()));
      const conversation = find(selectedId);
      if (!conversation) return;
      const { own } = people();
      const message = addChatMessage({
        conversationId: conversation.id,
        senderId: own.id,
        senderName: own.name,
        recipientIds: conversation.participantStaffIds?.filter((id) => id !== own.id),
        text: text.trim(),
      });
      view.setState({ text: "" });
      await offer(biz, activeBizId, message);
    },
  };
}
