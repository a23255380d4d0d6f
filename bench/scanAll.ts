import type { Page } from "playwright";

/** Fills a cart or a count through the field that has the focus. Key by key from outside, that would take minutes. */
export const scanAll = (page: Page, codes: readonly string[]) =>
  page.evaluate(async (all) => {
    for (const code of all) {
      document.execCommand("insertText", false, code);
      await Promise.resolve();
      (document.activeElement as HTMLInputElement).form!.requestSubmit();
      await Promise.resolve();
    }
  }, codes);
