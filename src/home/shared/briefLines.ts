import { t } from "@/language/dictionary";
import { loadLanguage } from "@/language/tables";
import { inSlices } from "@/platform/inSlices";
import { whenIdle } from "@/platform/whenIdle";
import type { BizState } from "@/store/bizState";
import { createBooks } from "@/store/books/createBooks";
import { prepareBooks } from "@/store/books/prepareBooks";
import { briefLine } from "../insights/plans/briefLine";
import { briefing } from "../insights/plans/dailyBrief";

/** Today's list for the owner, a line for each point, in the language of the screens. */
export async function briefLines(state: BizState): Promise<string[]> {
  await loadLanguage(state.lang);
  // The day's first unlock asks for this, and the dashboard goes first. The store's own books may be another's by then.
  const books = createBooks(() => state);
  await prepareBooks(books);
  const items = await inSlices(briefing(state, new Date(), books), whenIdle);
  return items.map((item) => briefLine((key) => t(state.lang, key), item));
}
