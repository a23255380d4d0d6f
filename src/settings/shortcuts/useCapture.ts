import { useEffect, useState } from "react";
import { comboOf } from "@/navigation/shortcuts";
import { useBiz } from "@/store/useBiz";
import { capture, type Captured } from "./capture";

/** The one shortcut that is being changed: it waits for keys, and then says what came of them. */
export type Editing = { id: string; outcome?: Captured } | null;

/** While a shortcut waits for keys, every press goes to it and to nothing else. */
export function useCapture() {
  const [editing, setEditing] = useState<Editing>(null);

  useEffect(() => {
    if (!editing || editing.outcome) return;
    const onKey = (event: KeyboardEvent) => {
      event.preventDefault();
      event.stopImmediatePropagation();
      // The Enter that pressed "Change" may still be down.
      const combo = event.repeat ? "" : comboOf(event);
      if (!combo) return;
      const { shortcuts, setShortcut } = useBiz.getState();
      const outcome = capture(editing.id, combo, shortcuts);
      for (const [id, keys] of Object.entries(outcome.changes)) setShortcut(id, keys);
      setEditing({ id: editing.id, outcome });
    };
    window.addEventListener("keydown", onKey, { capture: true });
    return () => window.removeEventListener("keydown", onKey, { capture: true });
  }, [editing]);

  return [editing, setEditing] as const;
}
