/** A reply that holds this says that it needs the summary of the business. */
export const NEED_DATA = "[[NEED_DATA]]";

export interface ActionTag {
  kind: "open" | "khata" | "remind";
  arg: string;
}

export interface DraftTag {
  kind: (typeof DRAFT_KINDS)[number];
  arg: string;
  /** The whole tag, as it stands in the reply. */
  raw: string;
}

const DRAFT_KINDS = ["bill", "purchase", "expense", "saved-expense"] as const;
const TAG = /\[\[(open|khata|remind|bill|purchase|expense|saved-expense):([^\]\n\r]{1,400})\]\]/g;
const UNFINISHED_TAG = /\[(\[[^\]]*\]?)?$/;
const MOST_ACTIONS = 3;
const MOST_DRAFTS = 2;

const isDraftKind = (kind: string): kind is DraftTag["kind"] => DRAFT_KINDS.some((known) => known === kind);

/** A reply taken apart: the text to show, and what it offers to do with one tap. */
export function parseReplyTags(text: string) {
  const acts: ActionTag[] = [];
  const drafts: DraftTag[] = [];
  for (const [raw, kind, written] of text.matchAll(TAG)) {
    const arg = written.trim();
    if (isDraftKind(kind)) {
      if (drafts.length < MOST_DRAFTS && !drafts.some((held) => held.raw === raw)) drafts.push({ kind, arg, raw });
    } else {
      const isRepeated = acts.some((held) => held.kind === kind && held.arg.toLowerCase() === arg.toLowerCase());
      if (acts.length < MOST_ACTIONS && !isRepeated) acts.push({ kind: kind as ActionTag["kind"], arg });
    }
  }
  const untagged = text.replace(TAG, "").replace(NEED_DATA, "");
  return { body: untagged.replace(/\n{3,}/g, "\n\n").trim(), acts, drafts };
}

/** The text to show of a reply that is still streaming, or broke off: never half a tag. */
export const displayBody = (text: string): string => parseReplyTags(text.replace(UNFINISHED_TAG, "")).body;

/** The reply once the expense of this tag is booked, so that it is not offered again. */
export const withExpenseSaved = (text: string, raw: string): string =>
  text.replaceAll(raw, () => raw.replace("[[expense:", "[[saved-expense:"));
