import { X } from "lucide-react";
import { type ReactNode, useLayoutEffect, useRef } from "react";
import { Btn } from "@/kit/Btn";
import { unsavedIn } from "@/kit/Unsaved";
import { useWindowEvent } from "@/kit/useWindowEvent";
import { useT } from "@/language/useT";
import "./bulk.css";

interface BulkBarProps {
  count: number;
  /** How many could be picked. */
  total: number;
  noun?: string;
  onClear: () => void;
  onSelectAll?: () => void;
  /** The buttons that act on them. */
  children: ReactNode;
}

/** Says how many things are picked, and offers what can be done with them. Place it only while some are. */
export function BulkBar({ count, total, noun = "items", onClear, onSelectAll, children }: BulkBarProps) {
  const t = useT();
  const bar = useFocusWhileShown();
  const name = `${count} ${noun} selected`;

  const onKey = (event: KeyboardEvent) => {
    // It answers a question first, or brings up the one about what is typed for the picked things.
    if (event.key !== "Escape" || unsavedIn() || document.querySelector("[role=alertdialog]")) return;
    // What floats above closes on the same key; without any, the side menu must not take it as well.
    if (!document.querySelector("dialog[open], :popover-open")) event.preventDefault();
    // After a dialog has closed on it.
    setTimeout(onClear);
  };
  // Before the dialogs hear it: afterwards the question would be gone, and with it the reason to keep the selection.
  useWindowEvent("keydown", onKey, true);

  return (
    <div ref={bar} className="bulk-bar" role="toolbar" aria-label={name} tabIndex={-1}>
      <output className="sr-only">{name}</output>
      <b>{count} selected</b>
      {onSelectAll && count < total && (
        <Btn
          tone="quiet"
          className="font-semibold text-accent"
          onClick={() => {
            onSelectAll();
            bar.current?.focus({ preventScroll: true });
          }}
        >
          {t("lf_select_all")} {total}
        </Btn>
      )}
      <Btn tone="icon" aria-label={`Clear selection of ${count} ${noun}`} onClick={onClear}>
        <X />
      </Btn>
      <div className="bulk-acts">{children}</div>
    </div>
  );
}

/** Takes the focus, and hands it back on leaving, so that the keyboard keeps its place in the list. */
function useFocusWhileShown() {
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const before = document.activeElement;
    ref.current?.focus({ preventScroll: true });
    return () =>
      queueMicrotask(() => {
        const isLost = document.activeElement?.matches("body");
        if (isLost && before instanceof HTMLElement) before.focus({ preventScroll: true });
      });
  }, []);
  return ref;
}
