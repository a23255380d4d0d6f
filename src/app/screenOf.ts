import type { ComponentType } from "react";
import { useBiz } from "@/store/useBiz";
import type { Route } from "./routes";

const fetched = new Map<string, ComponentType | undefined>();

/**
 * The screen of a page. One that was fetched before is there without delay: asked for its code again, the browser would
 * draw the page that is being left a few more times before it answers.
 */
export async function screenOf({ path, screen }: Route): Promise<ComponentType | undefined> {
  // A screen may bring texts of its own.
  const key = `${useBiz.getState().lang} ${path}`;
  if (!fetched.has(key)) fetched.set(key, await screen?.());
  return fetched.get(key);
}
