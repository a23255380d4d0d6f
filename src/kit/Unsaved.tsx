import { useEffect } from "react";
import { platform } from "@/store/useBiz";

/**
 * Stands on a page while something is typed there that leaving would lose, beside the fields of the form. The frame
 * then asks `question` first, as the browser does before it reloads. A form in a dialog has `useDiscardQuestion`.
 */
export function Unsaved({ question }: { question: string }) {
  useEffect(() => platform.page.askBeforeLeaving(), []);
  return <span hidden data-unsaved={question} />;
}

/** What the page asks before it is left, if anything. Behind the lock screen it waits unseen. */
export function unsavedPage(): { question: string; isShown: boolean } | undefined {
  const mark = document.querySelector<HTMLElement>("[data-unsaved]");
  return mark
    ? { question: mark.dataset.unsaved ?? "", isShown: mark.parentElement?.checkVisibility() ?? false }
    : undefined;
}
