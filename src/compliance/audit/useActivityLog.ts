import { useEffect, useMemo, useState } from "react";
import type { AuditEntry } from "@/store/records/activity";
import { useBiz } from "@/store/useBiz";
import { mergeLogs, readableEntries } from "./activityList";

const FROM_SERVER = 120;

/** The device's log as it grows, joined with what the server had when it was last asked. For one business only. */
export function useActivityLog() {
  const device = useBiz((state) => state.auditLogs);
  const [asked, setAsked] = useState(1);
  const [answer, setAnswer] = useState({ to: 0, logs: [] as AuditEntry[] });

  useEffect(() => {
    let isWanted = true;
    void serverEntries().then((logs) => isWanted && setAnswer({ to: asked, logs }));
    return () => void (isWanted = false);
  }, [asked]);

  return {
    entries: useMemo(() => mergeLogs(answer.logs, device), [answer.logs, device]),
    isLoading: answer.to !== asked,
    refresh: () => setAsked(asked + 1),
  };
}

async function serverEntries(): Promise<AuditEntry[]> {
  try {
    const { logs } = await useBiz.getState().fetchServerAuditLogs({ limit: FROM_SERVER });
    // Without a server the answer is the device's own log, of which a copy would only grow old.
    const own = new Set(useBiz.getState().auditLogs);
    return readableEntries(logs.filter((entry) => !own.has(entry)));
  } catch {
    return [];
  }
}
