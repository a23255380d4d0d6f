import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";
import { renewalLine } from "@/money/shared/renewalLine";
import type { BriefItem } from "./dailyBrief";

/** A point of the day's list in the user's language. */
export function briefLine(t: (key: TextKey) => string, item: BriefItem): string {
  switch (item.kind) {
    case "collect":
      return fill(t("ai_brief_collect"), { amt: inr(item.dueNow), names: item.names.join(", ") });
    case "reorder":
      return fill(t("ai_brief_reorder"), { n: item.count, names: item.names.join(", ") });
    case "cheques":
      return fill(t("ai_brief_cheques"), { n: item.count, amt: inr(item.amount) });
    case "sales": {
      const text = t(item.pct < 0 ? "ai_brief_sales_down" : "ai_brief_sales_up");
      return fill(text, { amt: inr(item.amount), pct: Math.abs(item.pct) });
    }
    case "deleted":
      return fill(t("ai_brief_deleted"), { n: item.count });
    case "gst": {
      const text = t(item.daysLeft === 0 ? "ai_brief_gst_today" : "ai_brief_gst");
      return fill(text, { ret: item.ret, n: item.daysLeft, date: fmtDate(item.due) });
    }
    case "asset":
      return renewalLine({ asset: item, kind: item.what, date: item.due, daysLeft: item.daysLeft }, t);
  }
}
