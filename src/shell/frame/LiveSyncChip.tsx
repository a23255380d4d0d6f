import { CloudCheck, type LucideIcon, RefreshCw, WifiOff } from "lucide-react";
import { cn } from "@/base/classNames";
import { Tip } from "@/kit/HelpTip";
import type { LiveSyncStatus } from "@/store/session/sessionFields";
import { useBiz } from "@/store/useBiz";

const PROBLEMS: Readonly<Record<string, string>> = {
  OTHER_PIN: "Use the same owner PIN as on your other device.",
  FORBIDDEN: "This business belongs to another account.",
  KEY_MISMATCH: "This device holds an old business key. Lock and unlock again.",
  NEW_DEVICE: "Enter the code from your email, then this device syncs again.",
  WAIT_MAIN: "Open the app once on your main device, then this one joins.",
};

/** Whether the other devices have the latest changes. Shows nothing without live sync, nor while its owner stopped it. */
export function LiveSyncChip({ className }: { className?: string }) {
  const sync = useBiz((state) => state.liveSync);
  const isStopped = useBiz((state) => state.cloudOff);
  const shown = isStopped ? null : chipOf(sync);
  if (!shown) return null;
  const { icon: Icon, text, tone, title = "Saved on this device and the cloud" } = shown;
  return (
    <output className={className}>
      <Tip className={cn("sync", tone)} text={title}>
        <Icon className={sync.state === "syncing" ? "spin" : undefined} />
        {text}
      </Tip>
    </output>
  );
}

function chipOf({
  state,
  pending,
  error,
}: LiveSyncStatus): { icon: LucideIcon; text: string; tone: string; title?: string } | null {
  if (state === "synced") return { icon: CloudCheck, text: "Synced", tone: "pos" };
  if (state === "syncing") return { icon: RefreshCw, text: "Syncing…", tone: "muted" };
  if (state === "offline") {
    const waiting = pending > 0 && { text: `Offline · ${pending} waiting`, title: "Saved on this device." };
    return { icon: WifiOff, text: "Offline", tone: "warn", ...waiting };
  }
  if (state !== "error") return null;
  const title = PROBLEMS[String(error)] ?? `Sync stopped (${String(error)}). Saved on this device.`;
  return { icon: WifiOff, text: "Sync problem", tone: "neg", title };
}
