import { setBlockEnabled } from "@/documents/design/model";
import { Field, fieldCls } from "@/kit/Field";
import { SwitchRow } from "@/kit/Switch";
import type { BlockId } from "@/store/records/settings";
import type { Designer } from "../useDesigner";

export interface PanelProps {
  designer: Designer;
}

/** Switches one block of the page on or off. */
export function BlockSwitch({
  designer: { design, change },
  block,
  ...texts
}: PanelProps & { block: BlockId; label: string; sub?: string }) {
  const flip = (on: boolean) => change(setBlockEnabled(design, block, on));
  return <SwitchRow {...texts} on={design.blocks.includes(block)} onChange={flip} />;
}

/** A value that is set elsewhere. */
export function ReadOnlyField({ label, value }: { label: string; value: string }) {
  return (
    <Field label={label}>
      <input className={`${fieldCls} bg-soft text-ink-2`} readOnly value={value} title={value} />
    </Field>
  );
}

interface LinesFieldProps {
  label: string;
  rows: number;
  placeholder: string;
  value: string;
  onChange: (text: string) => void;
}

/** A text of several lines. */
export function LinesField({ label, onChange, ...rest }: LinesFieldProps) {
  return (
    <Field label={label}>
      <textarea className={fieldCls} {...rest} onChange={(event) => onChange(event.target.value)} />
    </Field>
  );
}
