import { readFileSync } from "node:fs";
import { expect, type Page } from "@playwright/test";
import type axe from "axe-core";

const AXE = readFileSync("node_modules/axe-core/axe.min.js", "utf8");

/** Everybody can read and use what the page shows now, also with a screen reader or the keyboard alone. */
export async function expectAccessible(page: Page) {
  expect(await barriers(page)).toEqual([]);
}

/** The serious findings of axe, in the whole page or in the part of it that `within` selects. */
export async function barriers(page: Page, within = "html"): Promise<string[]> {
  // Half-faded text has no contrast.
  await page.waitForFunction(() =>
    document.getAnimations().every(({ playState, effect }) => {
      return playState !== "running" || effect?.getComputedTiming().iterations === Infinity;
    }),
  );
  if (!(await page.evaluate(() => "axe" in window))) await page.evaluate(AXE);
  return page.evaluate(async (part) => {
    const checker = (window as unknown as { axe: typeof axe }).axe;
    const { violations, incomplete } = await checker.run(part === "html" ? document : part, {
      resultTypes: ["violations", "incomplete"],
    });
    const serious = violations.filter(({ impact }) => impact === "serious" || impact === "critical");
    // Over a gradient no contrast is worked out, and a text could be as pale as it likes.
    const unseen = incomplete
      .flatMap(({ nodes }) => nodes)
      .filter(({ any }) =>
        any.some(({ data }) => (data as { messageKey?: string } | null)?.messageKey === "bgGradient"),
      );
    return [
      ...serious.map(({ id, nodes }) => `${id}: ${nodes.map(({ html }) => html).join(" ")}`),
      ...unseen.map(({ html }) => `text over a gradient: ${html}`),
    ];
  }, within);
}
