import type { ComponentProps } from "react";
import { numberOf } from "@/base/figures";
import { Field } from "@/kit/Field";
import { NumberInput } from "@/kit/NumberInput";
import { useFigurePress } from "@/kit/useFigurePress";
import type { InvoiceItem } from "@/store/records/sales";
import { type DraftLine, type LineNumber, withUnread } from "./draftLine";

interface LineFigureProps extends Omit<ComponentProps<typeof NumberInput>, "value" | "onChange"> {
  line: DraftLine;
  field: LineNumber;
  /** What the typed figure makes of the line. An empty or unreadable field counts as 0. */
  edit: (line: InvoiceItem, figure: number) => InvoiceItem;
  onChange: (edit: (line: InvoiceItem) => InvoiceItem) => void;
}

/** A number field of a line; 0 shows as empty. The line itself says what is wrong, also while it is folded. */
export function LineFigure({ line, field, edit, onChange, ...rest }: LineFigureProps) {
  const press = useFigurePress();
  return (
    <Field label={rest.label}>
      <NumberInput
        data-field={field}
        value={line.unread?.[field] ?? (line[field] || undefined)}
        onChange={(typed) => onChange((current) => withUnread(edit(current, numberOf(typed)), field, typed))}
        {...press}
        {...rest}
      />
    </Field>
  );
}
