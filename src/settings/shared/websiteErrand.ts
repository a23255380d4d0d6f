import { WEBSITE_BASE } from "@/base/config";
import type { errands } from "./website";

/** Runs an errand at the website, whose code comes only then. Nobody waits for it, or hears of a failure. */
export function websiteErrand(run: (all: typeof errands) => Promise<unknown>): void {
  if (!WEBSITE_BASE) return;
  void import("./website").then((loaded) => run(loaded.errands)).catch(() => undefined);
}
