import { isUnreadable, type Typed, type Unreadable } from "@/base/figures";
import type { InvoiceItem } from "@/store/records/sales";

/** The fields of a line that hold a number. */
export type LineNumber = {
  [Name in keyof InvoiceItem]-?: Required<InvoiceItem>[Name] extends number ? Name : never;
}[keyof InvoiceItem];

/** The fields of a line whose text may be unreadable. */
type Readable = LineNumber | "exp";

/** A line while it is typed. `unread` is there only as long as it blocks saving, so it is never stored. */
export type DraftLine = InvoiceItem & { unread?: Partial<Record<Readable, Unreadable>> };

/** Notes on a line that a field holds a text that is no number, or that it does so no longer. */
export function withUnread({ unread, ...line }: DraftLine, field: Readable, typed: Typed): DraftLine {
  const { [field]: _, ...others } = unread ?? {};
  const left = isUnreadable(typed) ? { ...others, [field]: typed } : others;
  return Object.keys(left).length > 0 ? { ...line, unread: left } : line;
}

/** The line without the unreadable texts of fields that were filled in anew or are gone. */
export const withoutUnread = (line: DraftLine, ...fields: Readable[]): DraftLine =>
  fields.reduce((left, field) => withUnread(left, field, undefined), line);

/** The lines that will be saved; every total of the form is theirs. */
export const linesToSave = (items: readonly InvoiceItem[]) =>
  items.filter((line) => line.name.trim() !== "" && line.qty > 0);
