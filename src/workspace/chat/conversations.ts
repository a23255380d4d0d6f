import { byText } from "@/base/lists";
import type { ChatConversation, ChatMessage, Project } from "@/store/records/workspace";
import { OWNER_ID, type People } from "../team/people";

// A conversation never travels; its id does, with each message. So the ids below are the same on every device.

export const GENERAL_ID = "general_team";
const DIRECT = "dm_";
const PROJECT = "proj_";

const eachOnce = (ids: (string | undefined)[]) => [...new Set(ids)].filter((id): id is string => Boolean(id));

/** The whole team, active or not. */
export const generalConversation = ({ staff }: People): ChatConversation => ({
  id: GENERAL_ID,
  type: "group",
  title: "General Workspace",
  participantStaffIds: [OWNER_ID, ...staff.map(({ id }) => id)],
});

/** Whoever is working, and one other person. */
export const directConversation = ({ own, memberInfo }: People, otherId: string): ChatConversation => ({
  id: DIRECT + [own.id, otherId].toSorted().join("_"),
  type: "direct",
  title: memberInfo(otherId).name,
  participantStaffIds: [own.id, otherId],
});

/** The owner, and the members and the lead of a project. */
export const projectConversation = ({ id, name, memberStaffIds = [], leadStaffId }: Project): ChatConversation => ({
  id: PROJECT + id,
  type: "project",
  title: `${name} (Discussion)`,
  participantStaffIds: eachOnce([OWNER_ID, ...memberStaffIds, leadStaffId]),
  projectId: id,
});

/** The owner and those who were ticked. The store gives it an id. */
export const groupConversation = (title: string, staffIds: string[]): Partial<ChatConversation> => ({
  type: "group",
  title: title.trim(),
  participantStaffIds: eachOnce([OWNER_ID, ...staffIds]),
});

/** The conversation that somebody else began, as far as his message tells of it. */
export function conversationOf(message: ChatMessage, people: People, projects: Project[]): ChatConversation {
  const { conversationId: id, senderId, senderName, recipientIds = [] } = message;
  const participantStaffIds = eachOnce([senderId, ...recipientIds]);
  const nameOf = (person?: string) => people.memberInfo(person, person === senderId ? senderName : undefined).name;
  const byNames = { id, participantStaffIds, title: participantStaffIds.map(nameOf).join(", ") };

  if (id === GENERAL_ID) return generalConversation(people);
  if (id.startsWith(DIRECT)) return { ...byNames, type: "direct", title: nameOf(senderId) };
  if (!id.startsWith(PROJECT)) return { ...byNames, type: "group" };
  const projectId = id.slice(PROJECT.length);
  const project = projects.find((one) => one.id === projectId);
  return project
    ? { ...projectConversation(project), participantStaffIds }
    : { ...byNames, type: "project", projectId };
}

/** The messages of one conversation, earliest first. */
export const messagesOf = (messages: ChatMessage[], conversationId: string): ChatMessage[] =>
  messages
    .filter((message) => message.conversationId === conversationId)
    .sort((a, b) => byText(a.createdAt, b.createdAt));
