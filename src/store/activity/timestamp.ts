const MINUTE = 60;
const HOUR = 3600;
const DAY = 86_400;

/** A time of the log as people read it, and how long ago it was. A text that is no time comes back as it is. */
export function formatAuditTimestamp(iso: string, timeZone?: string) {
  const time = new Date(iso);
  try {
    const zone = timeZone || Intl.DateTimeFormat().resolvedOptions().timeZone || "Asia/Kolkata";
    const write = (options: Intl.DateTimeFormatOptions) =>
      new Intl.DateTimeFormat("en-IN", { ...options, timeZone: zone }).format(time);
    const dateStr = write({ day: "2-digit", month: "short", year: "numeric" });
    const timeStr = write({ hour: "2-digit", minute: "2-digit", second: "2-digit", hour12: true });
    return { formatted: `${dateStr}, ${timeStr}`, relative: timeAgo(time), dateStr, timeStr };
  } catch {
    return { formatted: iso, relative: "", dateStr: "", timeStr: "" };
  }
}

function timeAgo(time: Date): string {
  const seconds = Math.floor((Date.now() - time.getTime()) / 1000);
  if (seconds < MINUTE) return "just now";
  if (seconds < HOUR) return `${Math.floor(seconds / MINUTE)}m ago`;
  if (seconds < DAY) return `${Math.floor(seconds / HOUR)}h ago`;
  return `${Math.floor(seconds / DAY)}d ago`;
}
