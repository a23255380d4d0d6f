import { isUnreadable, type Typed, type Unreadable } from "@/base/figures";
import type { TypedMonth } from "@/base/months";
import type { InvoiceItem } from "@/store/records/sales";

/** The fields of a line that hold a number. */
export type LineNumber = {
  [Name in keyof InvoiceItem]-?: Required<InvoiceItem>[Name] extends number ? Name : never;
}[keyof InvoiceItem];

/** The fields of a line whose text may be unreadable. */
type Readable = LineNumber | "exp";

/** What can be typed on a line in place of what its item and its buyer bring. */
type Typeable = Pick<InvoiceItem, "rate" | "discount" | "gstRate" | "hsn" | "unit">;

/** A line while it is typed. Neither note is stored: `unread` blocks saving, and `linesToSave` leaves `typed` out. */
export type DraftLine = InvoiceItem & {
  unread?: Partial<Record<Readable, Unreadable>>;
  /** What was typed by hand: it stays, whoever buys, and is back once the line is charged for again. */
  typed?: Partial<Typeable>;
};

/** Types over what a line would have by itself. */
export const typedOver = (line: DraftLine, fields: Partial<Typeable>): DraftLine => ({
  ...line,
  ...fields,
  typed: { ...line.typed, ...fields },
});

/** Notes on a line that a field holds a text that cannot be read, or that it does so no longer. */
export function withUnread({ unread, ...line }: DraftLine, field: Readable, typed: Typed | TypedMonth): DraftLine {
  const { [field]: _, ...others } = unread ?? {};
  const left = isUnreadable(typed) ? { ...others, [field]: typed } : others;
  return Object.keys(left).length > 0 ? { ...line, unread: left } : line;
}

/** The line without the unreadable texts of fields that were filled in anew or are gone. */
export const withoutUnread = (line: DraftLine, ...fields: Readable[]): DraftLine =>
  fields.reduce((left, field) => withUnread(left, field, undefined), line);

/** The lines that will be saved; every total of the form is theirs. */
export const linesToSave = (items: readonly DraftLine[]): InvoiceItem[] =>
  items.filter((line) => line.name.trim() !== "" && line.qty > 0).map(withoutNote);

const withoutNote = ({ typed: _, ...line }: DraftLine): InvoiceItem => line;
