const MINUTE = 60;
const HOUR = 3600;
const DAY = 86_400;

const formatsIn = (timeZone?: string) => ({
  date: new Intl.DateTimeFormat("en-IN", { day: "2-digit", month: "short", year: "numeric", timeZone }),
  time: new Intl.DateTimeFormat("en-IN", {
    hour: "2-digit",
    minute: "2-digit",
    second: "2-digit",
    hour12: true,
    timeZone,
  }),
});

// Made once: made for each entry, they hold up the export of a full log for seconds.
const DEVICE_FORMATS = formatsIn();

/** A time of the log as people read it, and how long ago it was. A text that is no time comes back as it is. */
export function formatAuditTimestamp(iso: string, timeZone?: string) {
  const time = new Date(iso);
  try {
    const formats = timeZone ? formatsIn(timeZone) : DEVICE_FORMATS;
    const dateStr = formats.date.format(time);
    const timeStr = formats.time.format(time);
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
