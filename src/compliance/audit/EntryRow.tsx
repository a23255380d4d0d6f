/*
 * Draws one log entry as a button that opens or closes its details. The module picks the sign and
 * its colour, the source picks the device icon, and the outcome and undo state add badges. It
 * holds no state: the list says what is open and is told of each press through onOpen.
 */
import {
  Boxes,
  ChevronDown,
  History,
  IndianRupee,
  Lock,
  type LucideIcon,
  Monitor,
  ReceiptIndianRupee,
  Smartphone,
  UserRound,
} from "lucide-react";
import { memo } from "react";
import { cn } from "@/base/classNames";
import { Badge } from "@/kit/Badge";
import { useT } from "@/language/useT";
import { formatAuditTimestamp } from "@/store/activity/timestamp";
import type { AuditEntry } from "@/store/records/activity";

/**
 * Icon and colour class by module. A module without a pair here, such as "settings", gets the
 * muted History sign.
 */
const SIGNS = new Map<string, [LucideIcon, colour: string]>([
  ["sales", [ReceiptIndianRupee, "pos"]],
  ["staff", [UserRound, "text-accent"]],
  ["inventory", [Boxes, "warn"]],
  ["finance", [IndianRupee, "gold"]],
  ["security", [Lock, "neg"]],
]);
/**
 * For these actions the row shows the actor's name and a translated phrase in place of the stored
 * summary.
 */
const LOGINS = ["security.unlock", "security.staff_login"];

interface EntryRowProps {
  entry: AuditEntry;
  /**
   * Passed in apart from the entry, because the entry shown may be the server's copy while the
   * mark of an undo is read from the device's.
   */
  isUndone: boolean;
  isOpen: boolean;
  /** Opens the entry of this id; none for an empty one. */
  onOpen: (id: string) => void;
}

/** One entry at a glance: what was done, by whom, when and where. */
export const EntryRow = memo(function EntryRow({ entry, isUndone, isOpen, onOpen }: EntryRowProps) {
  // The memo around this component skips a row whose props are the same. It works because the list
  // passes its state setter as onOpen, which keeps its identity, so opening a row redraws that one
  // and the one that closes.
  const t = useT();
  const [Sign, colour] = SIGNS.get(entry.module) ?? [History, "muted"];
  // Every source but "mobile" gets the monitor. An entry without a source shows no device at all,
  // as the markup below tests for it.
  const Device = entry.source === "mobile" ? Smartphone : Monitor;
  // The second line prefers the relative time and falls back on the date. The full date and time
  // stand at the end of the row, except on phones.
  const { relative, dateStr, timeStr } = formatAuditTimestamp(entry.timestamp);
  const isLogin = LOGINS.includes(entry.action);

  // An open row sends the empty id, which closes it. Long summaries and reasons are cut to a few
  // lines until the row is open.
  return (
    <button type="button" className="row" aria-expanded={isOpen} onClick={() => onOpen(isOpen ? "" : entry.id)}>
      <Sign className={colour} />
      <span className="grid grow gap-1 wrap-anywhere">
        <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <b className={cn(!isOpen && "line-clamp-4")}>
            {isLogin ? `${entry.actorName} ${t("aud_logged_in")}` : entry.summary}
          </b>
          {entry.outcome === "failure" && <Badge tone="red">Failed</Badge>}
          {isUndone && <Badge tone="blue">{t("und_undone")}</Badge>}
          {entry.outcome === "denied" && <Badge tone="amber">Denied</Badge>}
        </span>
        <span className="small flex flex-wrap items-center gap-x-3">
          <span className="cap">{entry.action}</span>
          <span>
            {entry.actorName} ({entry.actorType})
          </span>
          <span>{relative || dateStr}</span>
          {entry.source && (
            <span className="inline-flex items-center gap-1">
              <Device className="i-s" />
              {entry.source}
            </span>
          )}
          {entry.reason && <i className={cn(!isOpen && "line-clamp-2")}>“{entry.reason}”</i>}
        </span>
      </span>
      <span className="end small whitespace-nowrap max-sm:hidden">
        {dateStr}
        <br />
        {timeStr}
      </span>
      <ChevronDown className={cn("i-s muted", isOpen && "rotate-180")} />
    </button>
  );
});
