import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";

/** The first line of the start page, for the owner's first name and the hour of the day. */
export function greeting(t: (key: TextKey) => string, owner: string | undefined, hour: number): string {
  const [name] = (owner ?? "").trim().split(/\s/);
  if (hour >= 22 || hour < 5) return name ? fill(t("ai_late"), { name }) : t("ai_late_anon");
  const wish = t(hour < 12 ? "db_good_morning" : hour < 17 ? "db_good_afternoon" : "db_good_evening");
  return name ? `${wish}, ${name}` : wish;
}
