import { phoneFinder } from "@/base/phones";
import { searchFor } from "@/base/typed";
import type { New } from "@/store/recordList";
import type { BusinessDocument } from "@/store/records/document";
import type { Contact, Lead } from "@/store/records/parties";

export const LEAD_STAGES = ["new", "contacted", "negotiating", "won", "lost"] as const;
export type LeadStage = (typeof LEAD_STAGES)[number];

/** A property that a business notes of its leads, such as their budget. */
type LeadField = BusinessDocument["leadCustom"][number];

export const LONGEST_LABEL = 30;

/** A lead while it is typed. */
type LeadDraft = Required<Omit<Lead, "id" | "status" | "createdDate">>;

export const BLANK_LEAD: LeadDraft = {
  name: "",
  phone: "",
  email: "",
  source: "",
  website: "",
  note: "",
  followUp: "",
  custom: {},
};

/** Whether a lead is neither won nor lost yet. */
export const isOpenLead = ({ status }: Lead) => status !== "won" && status !== "lost";

/** The leads of a stage that hold a text. */
export function findLeads(leads: readonly Lead[], stage: LeadStage | "all", search: string): Lead[] {
  const hasText = searchFor(search.trim());
  const hasPhone = phoneFinder(search);
  return leads.filter(
    ({ status, name, phone, email, source, note }) =>
      (stage === "all" || stage === status) &&
      (hasPhone(phone) || hasText([name, email, source, note].filter(Boolean).join(" "))),
  );
}

/** The property for a typed label; none when the label is empty or there is such a property already. */
export function newLeadField(typed: string, fields: readonly LeadField[]): LeadField | undefined {
  const label = typed.trim().slice(0, LONGEST_LABEL);
  if (!label) return undefined;
  const isTaken = (key: string) => fields.some((field) => field.key === key);
  const key = label
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, "_")
    .replace(/^_|_$/g, "")
    .slice(0, 24);
  if (key) return isTaken(key) ? undefined : { key, label };

  let number = fields.length + 1;
  while (isTaken(`field_${number}`)) number++;
  return { key: `field_${number}`, label };
}

/** What a lead has under a property. A property may be named "constructor", which every object seems to have. */
export const customValue = ({ custom }: Pick<Lead, "custom">, { key }: LeadField): string =>
  custom && Object.hasOwn(custom, key) ? custom[key] : "";

/** The lead to be stored for what was typed. */
export function leadOf(draft: LeadDraft, fields: readonly LeadField[], today: string): New<Lead> {
  const custom = fields.map((field) => [field.key, customValue(draft, field).trim()]).filter(([, value]) => value);
  return {
    name: draft.name.trim(),
    phone: draft.phone,
    email: draft.email.trim(),
    website: draft.website.trim(),
    source: draft.source.trim() || "Direct",
    status: "new",
    note: draft.note.trim(),
    createdDate: today,
    custom: Object.fromEntries(custom),
    ...(draft.followUp && { followUp: draft.followUp }),
  };
}

/** The party that a won lead becomes. */
export function customerOf({ name, phone = "", email = "", note = "" }: Lead, today: string): New<Contact> {
  return { name, phone, email, tags: "Converted", notes: note, createdDate: today };
}
