import { changeEach } from "@/base/lists";
import { isNewerList } from "@/store/records/document";
import { type Fields, isFields } from "../journal/journalOps";
import { KINDS } from "../backup/file/fieldKinds";
import { FREE_FORM, type Kind } from "../backup/file/kindOf";

/** Lists whose records the table of kinds does not describe. */
const OTHERS: readonly string[] = [...FREE_FORM, "chatConversations", "chatMessages", "teachers"];

/**
 * What somebody else has written under a key of the business, each field of the kind that the pages count on: a date that
 * is a number, or a name that is a list, would stop every page that shows it. What else it holds stays, since a refused
 * bill is a lost bill. It follows from the value alone, so it is the same on every device.
 */
export function soundValue(key: string, value: unknown): unknown {
  if (OTHERS.includes(key) || isNewerList(key)) return value;
  const soundEach = key === "deletedRecords" ? soundNote : key === "staff" ? soundMember : soundRecord;
  return Array.isArray(value) ? changeEach(value, soundEach) : soundEach(value);
}

/** What is kept of a deleted record may come back: it is checked as that record, and so is what it was before. */
function soundNote(note: unknown): unknown {
  if (!isFields(note) || !isFields(note.seen)) return soundRecord(note);
  const { seen, ...item } = note;
  return { ...(soundRecord(item) as Fields), seen: soundRecord(seen) };
}

/** Unless the owner has set another, a member's status is "active": nobody is shut out by its being empty or gone. */
function soundMember(member: unknown): unknown {
  const sound = soundRecord(member);
  return isFields(sound) && !sound.status ? { ...sound, status: "active" } : sound;
}

function soundRecord(record: unknown): unknown {
  if (!isFields(record)) return record;
  const mended: Fields = {};
  for (const name in record) {
    const kind = KINDS.get(name);
    const value = record[name];
    const sound = kind && value !== undefined ? soundField(value, kind) : value;
    if (sound !== value) mended[name] = sound;
  }
  return Object.keys(mended).length > 0 ? { ...record, ...mended } : record;
}

/** What could not be worked out is written as null. */
const isCount = (value: unknown) => value === null || Number.isFinite(value);

function soundField(value: unknown, kind: Kind): unknown {
  switch (kind) {
    case "text":
      return typeof value === "string" ? value : typeof value === "number" ? String(value) : "";
    case "number":
      return Number.isFinite(value) ? value : 0;
    case "values":
      return Array.isArray(value) ? value : [];
    case "records":
      return Array.isArray(value)
        ? changeEach(value.every(isFields) ? value : value.filter(isFields), soundRecord)
        : [];
    case "record":
      return isFields(value) ? soundRecord(value) : {};
    case "numbers":
      return isFields(value) && Object.values(value).every(isCount) ? value : {};
    case "any":
      return value;
  }
}
