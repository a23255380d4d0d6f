import type { KeyboardEvent, ReactNode } from "react";
import { cn } from "@/base/classNames";
import { useSlidingTab } from "./useSlidingTab";

interface SegmentedProps<Value extends string | number> {
  value: Value;
  onChange: (value: Value) => void;
  /** A badge of 0 is shown; a missing one is not. "urgent" marks a badge of things that wait for you. */
  options: readonly { value: Value; label: ReactNode; icon?: ReactNode; badge?: ReactNode; urgent?: boolean }[];
  /** Names the strip for screen readers. */
  label?: string;
  className?: string;
}

/** Tabs that change what you see. */
export function Segmented<Value extends string | number>({
  value,
  onChange,
  options,
  label,
  className,
}: SegmentedProps<Value>) {
  const reachable = options.some((option) => option.value === value) ? value : options[0]?.value;
  const strip = useSlidingTab(value);
  return (
    <div
      ref={strip}
      className={cn("seg", className)}
      role="tablist"
      aria-label={label}
      tabIndex={-1}
      onKeyDown={moveBetweenTabs}
    >
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          role="tab"
          aria-selected={option.value === value}
          tabIndex={option.value === reachable ? 0 : -1}
          onClick={() => onChange(option.value)}
        >
          {option.icon}
          {option.label}
          {option.badge != null && <b className={option.urgent ? "seg-urgent" : undefined}>{option.badge}</b>}
        </button>
      ))}
    </div>
  );
}

function moveBetweenTabs(event: KeyboardEvent<HTMLElement>) {
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>("[role=tab]")];
  const at = tabs.indexOf(event.target as HTMLElement);
  const next = { ArrowRight: at + 1, ArrowLeft: at - 1 + tabs.length, Home: 0, End: tabs.length - 1 }[event.key];
  if (next === undefined || at < 0) return;
  event.preventDefault();
  tabs[next % tabs.length]?.focus();
}
