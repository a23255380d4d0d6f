import { fmtDate } from "@/base/dates";
import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";
import type { AssetDue } from "@/store/assets/depreciation";

type Renewal = Omit<AssetDue, "asset"> & { asset: { name: string } };

/** "Van: Insurance renewal in 15 days (25 Jan 2026)" */
export function renewalLine({ asset, kind, date, daysLeft }: Renewal, t: (key: TextKey) => string): string {
  const text = t(daysLeft < 0 ? "as_overdue" : daysLeft === 0 ? "as_due_today" : "as_due_in");
  return fill(text, { n: Math.abs(daysLeft), date: fmtDate(date), what: `${asset.name}: ${t(`as_due_${kind}`)}` });
}
