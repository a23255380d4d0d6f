import { newestLines } from "@/store/activity/newestLines";
import type { AuditEntry } from "@/store/records/activity";
import { type Fields, recordsIn } from "../journal/journalOps";
import { LOG, PAY, isUndo } from "./ownerOnly";

/** The owner's records, and behind them what the staff copy has besides. */
function withOthers(owners: unknown, staffs: unknown): Fields[] {
  const own = recordsIn(owners);
  const ids = new Set(own.map(({ id }) => id));
  return [...own, ...recordsIn(staffs).filter(({ id }) => !ids.has(id))];
}

/** A line as the owner has it, undone if staff have done that since. */
const withUndo = (line: Fields, staffs: Fields | undefined): Fields =>
  staffs?.undoneAt && !line.undoneAt
    ? { ...Object.fromEntries(Object.entries(line).filter(([field]) => !isUndo(field))), ...undoOf(staffs) }
    : line;
const undoOf = (line: Fields) => Object.fromEntries(Object.entries(line).filter(([field]) => isUndo(field)));

/** A staff copy without what it has of salaries and advances that the owner has not sealed. */
export const withSealedPay = (stored: Fields): Fields => ({ ...stored, ...payWith(stored, (_o) => _o !== undefined) });

const payWith = (books: Fields, isWanted: (sealed: unknown) => boolean) =>
  Object.fromEntries(PAY.map((list) => [list, recordsIn(books[list]).filter(({ _o }) => isWanted(_o))]));

/**
 * That copy once it is opened, with what staff take out of no list: salaries, advances and lines of the activity log are as
 * the owner's own copy has them. That one may lack what his other devices have added: then the sealed ones of the staff
 * copy count too (`isBehind`), as they do where he has no other copy.
 */
export function withOwnersRecords(opened: Fields, owners: Fields | null, isBehind: boolean): Fields {
  const staffs: Fields = { ...opened, ...payWith(opened, (_o) => _o === undefined) };
  if (!owners) return staffs;
  const pay = PAY.map((list) => [list, isBehind ? withOthers(owners[list], staffs[list]) : recordsIn(owners[list])]);
  const written = new Map(recordsIn(staffs[LOG]).map((line) => [line.id, line]));
  const log = withOthers(owners[LOG], staffs[LOG]).map((line) => withUndo(line, written.get(line.id)));
  return { ...staffs, ...Object.fromEntries(pay), [LOG]: newestLines(log as unknown as AuditEntry[]) };
}
