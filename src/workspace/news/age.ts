import type { TextKey } from "@/language/texts";
import { fill } from "@/language/fill";

/** How long ago a headline came out: "5m ago". Empty when its time cannot be read. */
export function ageOf(time: string | undefined, now: number, t: (key: TextKey) => string): string {
  const minutes = Math.floor((now - Date.parse(time ?? "")) / 60_000);
  if (Number.isNaN(minutes)) return "";
  if (minutes < 1) return t("nw_just_now");
  if (minutes < 60) return fill(t("nw_mins"), { n: minutes });
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? fill(t("nw_hours"), { n: hours }) : fill(t("nw_days"), { n: Math.floor(hours / 24) });
}
