import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";

/** The first line of the start page, for the first name of who is at work and the hour of the day. */
export function greeting(t: (key: TextKey) => string, name: string | undefined, hour: number): string {
  const [first] = (name ?? "").trim().split(/\s/);
  if (hour >= 22 || hour < 5) return first ? fill(t("ai_late"), { name: first }) : t("ai_late_anon");
  const wish = t(hour < 12 ? "db_good_morning" : hour < 17 ? "db_good_afternoon" : "db_good_evening");
  return first ? `${wish}, ${first}` : wish;
}
