import { t } from "@/language/dictionary";
import { loadLanguage } from "@/language/tables";
import type { BizState } from "@/store/bizState";
import { briefLine } from "../insights/plans/briefLine";
import { dailyBrief } from "../insights/plans/dailyBrief";

/** Today's list for the owner, a line for each point, in the language of the screens. */
export async function briefLines(state: BizState): Promise<string[]> {
  await loadLanguage(state.lang);
  return dailyBrief(state).map((item) => briefLine((key) => t(state.lang, key), item));
}
