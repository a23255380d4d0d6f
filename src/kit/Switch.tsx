import type { ComponentProps, ReactNode } from "react";
import { cn } from "@/base/classNames";

/** An on-off switch that acts at once. */
export function Switch({
  on,
  onChange,
  label,
  ...rest
}: { on: boolean; onChange: (on: boolean) => void; label: string } & Omit<ComponentProps<"button">, "onChange">) {
  return (
    <button
      type="button"
      {...rest}
      className="switch"
      role="switch"
      aria-checked={on}
      aria-label={label}
      onClick={() => onChange(!on)}
    />
  );
}

interface SwitchRowProps {
  label: string;
  /** What a screen reader says, where that is not the label. */
  name?: string;
  sub?: string;
  on: boolean;
  onChange: (on: boolean) => void;
}

/** A setting on a line of its own, with its switch at the end. A press anywhere on the line flips it. */
export function SwitchRow({ label, name = label, sub, on, onChange }: SwitchRowProps) {
  return (
    <label className="switch-row">
      <span>
        <b>{label}</b>
        {sub && <span className="small">{sub}</span>}
      </span>
      <Switch label={name} on={on} onChange={onChange} />
    </label>
  );
}

interface CheckProps extends Omit<ComponentProps<"input">, "checked" | "onChange"> {
  on: boolean;
  onChange: (on: boolean) => void;
  children: ReactNode;
}

/** A tick box that counts when the form is saved. */
export function Check({ on, onChange, children, className, ...rest }: CheckProps) {
  return (
    <label className={cn("check", className)}>
      <input type="checkbox" checked={on} onChange={(event) => onChange(event.target.checked)} {...rest} />
      {children}
    </label>
  );
}
