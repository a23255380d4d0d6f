import type { Locator, Page } from "@playwright/test";

/**
 * Prints by the button (or by whatever `ask` does) and returns the text that shows on the paper. The print window is
 * closed again: while it calls `print()`, the browser drops a click on the page.
 */
export async function print(button: Locator, ask: (button: Locator) => Promise<void> = (it) => it.click()) {
  const [paper] = await Promise.all([button.page().waitForEvent("popup"), ask(button)]);
  const text = await writtenOn(paper);
  await paper.close();
  return text;
}

async function writtenOn(paper: Page): Promise<string> {
  const text = await paper.waitForFunction(() => document.readyState === "complete" && document.body?.innerText.trim());
  return (await text.jsonValue()) as string;
}
