/**
 * Shapes of the records for appointments, deals, projects, chats, order links, agency work and
 * ingredients; these are types alone, so nothing here checks stored data at run time. Some records
 * nest: a deal holds its milestones, and a project its tasks with their comments, so changing one
 * of those means changing the record around it. Others point to each other by id, as a message to
 * its conversation or a recipe line to its ingredient, and the compiler cannot tell a stale id
 * from a good one.
 */
export interface Appointment {
  id: string;
  date: string;
  time?: string;
  client: string;
  phone?: string;
  email?: string;
  kind?: string;
  place?: string;
  serviceId?: string;
  serviceName?: string;
  amount?: number;
  status?: string;
  note?: string;
}

export interface DealMilestone {
  id: string;
  label: string;
  amount: number;
  dueDate?: string;
  paid: boolean;
  paidDate?: string;
  paidMode?: string;
}

export interface Deal {
  id: string;
  client: string;
  phone?: string;
  title: string;
  total: number;
  /**
   * The advance has its own fields for date, mode and payment, so a walk over `milestones` alone
   * misses it.
   */
  advance?: number;
  advancePaid?: boolean;
  advanceDate?: string;
  advanceMode?: string;
  note?: string;
  status: "open" | "closed";
  createdDate: string;
  milestones: DealMilestone[];
}

interface TaskComment {
  id: string;
  taskId: string;
  authorId?: string;
  authorName?: string;
  text: string;
  createdAt: string;
}

export interface Task {
  id: string;
  title: string;
  done: boolean;
  assignee?: string;
  assigneeId?: string;
  status?: string;
  priority?: "low" | "medium" | "high" | "urgent";
  deadline?: string;
  description?: string;
  comments?: TaskComment[];
  createdAt?: string;
  completedAt?: string;
}

export interface Project {
  id: string;
  name: string;
  client?: string;
  budget?: number;
  spent?: number;
  category?: string;
  note?: string;
  deadline?: string;
  priority?: string;
  memberStaffIds?: string[];
  leadStaffId?: string;
  status: string;
  createdDate: string;
  tasks: Task[];
}

export interface ChatConversation {
  id: string;
  type?: "group" | "direct" | "project";
  title?: string;
  /** Staff ids, and "owner" for the owner. */
  participantStaffIds?: string[];
  projectId?: string;
  createdDate?: string;
  lastMessageAt?: string;
  lastMessagePreview?: string;
  /**
   * Lets further fields through as `unknown`, so a misspelt optional name in an object literal
   * passes the type check too.
   */
  [field: string]: unknown;
}

export interface ChatMessage {
  id: string;
  conversationId: string;
  senderId?: string;
  senderName?: string;
  recipientIds?: string[];
  text: string;
  replyToId?: string;
  status: string;
  createdAt: string;
  deliveredTo?: string[];
  readBy?: string[];
  [field: string]: unknown;
}

/** A saved talk with the assistant. */
export interface AiChat {
  id: string;
  title: string;
  /**
   * Either form can occur, so bring both to one before sorting: comparing an ISO text with a
   * number is false both ways.
   */
  updatedAt: string | number;
  msgs: { role: string; text: string; kind?: string; contact?: unknown }[];
}

/** A published order link of a party or a salesman. */
export interface OrderLink {
  id: string;
  token: string;
  kind: "retailer" | "salesman";
  partyId?: string;
  staffId?: string;
  label: string;
  createdAt: string;
  pubHash?: string;
  pubAt?: string;
}

export interface TeamMember {
  id: string;
  name: string;
  phone?: string;
  email?: string;
  softwares?: string[];
  skill?: string;
  editorType?: string;
  status?: string;
}

export interface AgencyProject {
  id: string;
  title: string;
  client?: string;
  clientPhone?: string;
  assigneeId?: string;
  status?: string;
  deadline?: string;
  notes?: string;
  createdDate?: string;
}

export interface Ingredient {
  id: string;
  name: string;
  unit: string;
  /**
   * One total, without the godowns and batches that an item of the catalogue can have.
   */
  stock: number;
  lowAt?: number;
  /** As of an item. */
  voided?: string[];
}

export interface RecipeLine {
  ingredientId: string;
  /** For each unit sold. */
  qty: number;
}
