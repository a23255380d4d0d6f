import type { Page } from "@playwright/test";
import { KEYS } from "../../src/language/dictionary";
import { barriers } from "./accessible";

const PREFIXES = new Set(KEYS.filter((key) => key.includes("_")).map((key) => key.split("_")[0]));
// A misspelt key shows too, so whatever begins like a key counts, unless it is part of an address.
const KEY = String.raw`(?<![\w.@/-])(?:${[...PREFIXES].join("|")})_[a-z]\w*(?![\w@])`;
const NONSENSE = new RegExp(String.raw`NaN|undefined|Invalid Date|\[object \w+\]|${KEY}`, "g");

/** Starts to listen for errors. The result tells what is wrong with the page as it stands, and what was thrown since. */
export function inspector(page: Page): (within?: string) => Promise<string[]> {
  const thrown: string[] = [];
  page.on("pageerror", (error) => thrown.push(`throws: ${error.message}`));
  page.on("console", (message) => {
    // A page that crashes is caught by the frame, which logs it. A server out of reach is no fault of the page.
    if (message.type() === "error" && !message.text().startsWith("Failed to load resource"))
      thrown.push(`throws: ${message.text()}`);
  });

  return async (within) => {
    const found = await barriers(page, within);
    const nonsense = new Set((await page.evaluate(allText)).match(NONSENSE));
    const wide = await page.evaluate(tooWide);
    // The browser would offer to remember the PIN that is typed there.
    const passwords = await page.locator("input[type=password]").evaluateAll((all) => all.map((one) => one.outerHTML));
    return [
      ...thrown.splice(0),
      ...[...nonsense].map((word) => `shows: ${word}`),
      ...passwords.map((field) => `password field: ${field}`),
      ...wide,
      ...found,
    ];
  };
}

/** What is written on the page, in its fields, and for screen readers. */
function allText(): string {
  const spoken = ["aria-label", "placeholder", "title", "alt"].flatMap((name) =>
    [...document.querySelectorAll(`[${name}]`)].map((element) => element.getAttribute(name)),
  );
  const typed = [...document.querySelectorAll<HTMLInputElement>("input, textarea")].map(({ value }) => value);
  return [document.body.innerText, ...spoken, ...typed].join("\n");
}

/** The first element that reaches out of the window, unless a part of the page scrolls or cuts it on purpose. */
function tooWide(): string[] {
  const { clientWidth, scrollWidth } = document.documentElement;
  const isHeld = ({ parentElement: parent }: Element): boolean =>
    !!parent && !parent.matches("main, body") && (getComputedStyle(parent).overflowX !== "visible" || isHeld(parent));
  const outside = [...document.body.querySelectorAll("*")].find((element) => {
    const { left, right } = element.getBoundingClientRect();
    return (left < -1 || right > clientWidth + 1) && element.checkVisibility() && !isHeld(element);
  });
  if (outside) return [`too wide: ${outside.outerHTML.slice(0, 200)}`];
  return scrollWidth > clientWidth ? [`too wide: the page, ${scrollWidth} px`] : [];
}
