import { TOPICS } from "./answers.ts";

export interface Question {
  text: string;
  /** The summary of the business, as JSON text; empty without consent. */
  data: string;
  /** What the device found for the last look-up; undefined before the first. */
  found?: string;
  /** The caller is the assistant, which streams; the support chat knows no tags and sends no books. */
  isAssistant: boolean;
}

export type Step = { reply: string } | { calls: { id: string; name: string; args?: Record<string, string> }[] };

/** Stands first, so that also an answer that breaks off says what it is. */
const SCRIPTED = "Scripted answer of the test website:";
const CUT_OFF = "The result of the look-up is too long for this script to read.";
const WHAT_IT_KNOWS = [
  "This script knows the example questions, and these:",
  "- Khata of Sharma Stores",
  "- Bill for Sharma Stores: Sugar 5; Tea 2",
  "- Purchase from Agro Mills: Sugar 50 @ 38",
  "- Expense 250 for Transport: tempo",
];

const DRAFTS: [words: RegExp, tag: string][] = [
  [/^bill for ([^:]+):\s*(.+)$/i, "[[bill:$1|$2]]"],
  [/^purchase from ([^:]+):\s*(.+)$/i, "[[purchase:$1|$2]]"],
  [/^expense (.+?) for ([^:]+):?\s*(.*)$/i, "[[expense:$1|$2|$3]]"],
];

const say = (...lines: string[]): Step => ({ reply: [SCRIPTED, ...lines].join("\n") });

/** What the stand-in does next about a question. It follows fixed rules and understands nothing. */
export function nextStep({ text, data, found, isAssistant }: Question): Step {
  if (!isAssistant) return say("The maker's website answers such questions; this one only shows that yours arrived.");

  const draft = DRAFTS.find(([words]) => words.test(text));
  if (draft) return say("Here is the draft. Check it before you save.", text.replace(...draft));

  const topic = TOPICS.find(({ words }) => words.test(text));
  if (!topic) return say(...WHAT_IT_KNOWS);
  if (!data) return say("[[NEED_DATA]]");
  if (found === undefined) {
    const today = /"asOf":"(.{10})/.exec(data)?.[1] ?? "";
    return { calls: [{ id: "call-1", ...topic.lookUp({ today, match: topic.words.exec(text)! }) }] };
  }
  const result = parsed(found);
  if (!result) return say(CUT_OFF);
  return result.error ? say(result.error) : say(...topic.answer(result as never));
}

function parsed(json: string): { error?: string } | undefined {
  try {
    return JSON.parse(json) as object;
  } catch {
    return undefined;
  }
}
