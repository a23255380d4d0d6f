import type { Page } from "@playwright/test";
import { expect } from "./app";
import type { Cloud } from "./cloud";
import { visit } from "./tour";

export type Bot = Cloud["servers"]["website"]["bot"];
export type LookUp = [name: string, args?: Record<string, string>];

/** On the assistant's page: sends a question. */
export async function ask(page: Page, question: string) {
  const composer = page.getByRole("textbox", { name: "Ask anything about Hatu Vesk…" });
  await composer.fill(question);
  await expect(page.getByRole("button", { name: "Send", exact: true })).toBeEnabled();
  await composer.press("Enter");
}

/** Lets the assistant read the books for the first time, has it ask for these look-ups, and gives what the device sent. */
export async function lookUp(page: Page, bot: Bot, lookUps: LookUp[]): Promise<unknown[]> {
  const calls = lookUps.map(([name, args], at) => ({ id: `call-${at}`, name, args }));
  bot.twists.push({ reply: "[[NEED_DATA]]" }, { calls }, { reply: "I have read it." });
  await visit(page, { path: "/help" });
  await ask(page, "Look into my books");
  await page.getByRole("button", { name: "Allow", exact: true }).click();
  await expect(page.getByRole("log")).toContainText("I have read it.");
  const { rounds } = JSON.parse(bot.received.at(-1)!) as { rounds: { results: { content: string }[] }[] };
  return rounds[0].results.map(({ content }) => JSON.parse(content) as unknown);
}
