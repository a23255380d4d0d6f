import { useEffect } from "react";
import { stage } from "@/platform/stage";
import { platform } from "@/store/useBiz";

/**
 * Stands beside the fields of a form while something is typed there that is not saved yet. Whoever then closes its dialog
 * or goes to another page is asked `question` first; the browser asks before it reloads.
 */
export function Unsaved({ question }: { question: string }) {
  useEffect(() => platform.page.askBeforeLeaving(), []);
  return <span hidden data-unsaved={question} />;
}

const markIn = (place: ParentNode | null | undefined) => place?.querySelector<HTMLElement>("[data-unsaved]");

/** The question of a form within a dialog, if it has one. */
export const unsavedIn = (dialog: HTMLElement | null | undefined) => markIn(dialog)?.dataset.unsaved;

/** What the page asks before it is left, if anything. Behind the lock screen it waits unseen. */
export function unsavedPage(): { question: string; isShown: boolean } | undefined {
  const mark = markIn(stage);
  return mark
    ? { question: mark.dataset.unsaved ?? "", isShown: mark.parentElement?.checkVisibility() ?? false }
    : undefined;
}

/** The question about whatever is half typed on a page that waits out of sight, also in a form that asks by itself. */
export function unsavedBehind(): string | undefined {
  const { unsaved, typed } = stage.querySelector<HTMLElement>("[data-unsaved], [data-typed]")?.dataset ?? {};
  return unsaved ?? typed;
}
