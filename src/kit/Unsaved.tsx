import { useEffect } from "react";
import { stage } from "@/platform/stage";
import { platform } from "@/store/useBiz";
import { type TypedForm, useIsTyped } from "./useIsTyped";

/**
 * Stands in every form, and marks it while something is typed there that is not saved yet. Whoever then closes its dialog
 * or goes to another page is asked `question` first; the browser asks before it reloads. Outside the dialog, closing that
 * loses nothing, and only leaving the page asks.
 */
export function Unsaved({ question, ...form }: TypedForm & { question: string }) {
  const isTyped = useIsTyped(form);
  useEffect(() => (isTyped ? platform.page.askBeforeLeaving() : undefined), [isTyped]);
  return isTyped && <span hidden data-unsaved={question} />;
}

const markIn = (place: ParentNode | null | undefined) => place?.querySelector<HTMLElement>("[data-unsaved]");

/** The question about what is half typed in a dialog, or on a page that waits out of sight; none when nothing is. */
export const unsavedIn = (place: ParentNode | null = stage) => markIn(place)?.dataset.unsaved;

/** What the page asks before it is left, if anything. Behind the lock screen it waits unseen. */
export function unsavedPage(): { question: string; isShown: boolean } | undefined {
  const mark = markIn(stage);
  return mark
    ? { question: mark.dataset.unsaved ?? "", isShown: mark.parentElement?.checkVisibility() ?? false }
    : undefined;
}
