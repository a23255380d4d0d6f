import { deviceSeries, setDeviceSeries } from "@/store/sales/numbering";
import { businessKeyId } from "../cipher/keys";
import type { JournalSync } from "../journal/journalSync";
import type { JournalKeys } from "../journal/openEntry";
import type { Safe } from "../safe";
import { liveDeviceId } from "../shared/syncMarks";
import { type SyncRequest, createSyncRequest, syncPath } from "./syncRequest";

/** This device's line to the server for one business. */
export interface Link {
  safe: Safe;
  bizId: string;
  deviceId: string;
  journal: JournalSync;
  /** A request below the business's address. */
  request: SyncRequest;
  /** Throws once the session in which the work began is over. Whoever has waited asks before he changes anything. */
  check(): void;
}

/** With the keys that the server's entries are written with. */
export interface KeyedLink extends Link {
  keys: JournalKeys;
  kid: string;
}

export function createLink(safe: Safe, bizId: string, journal: JournalSync, check: () => void): Link {
  const syncRequest = createSyncRequest(safe.platform);
  const request: SyncRequest = async <Reply>(...[path, options]: Parameters<SyncRequest>) => {
    check();
    return syncRequest<Reply>(syncPath(bizId, path), options).finally(check);
  };
  return { safe, bizId, deviceId: liveDeviceId(safe.platform.storage), journal, request, check };
}

export const withKeys = async (link: Link, keys: JournalKeys): Promise<KeyedLink> => ({
  ...link,
  keys,
  kid: await businessKeyId(keys.businessKey),
});

/** Tells the server of this device, and takes the series letter that it gives. */
export async function registerSyncDevice({
  safe,
  bizId,
  deviceId,
  request,
}: Pick<Link, "safe" | "bizId" | "deviceId" | "request">): Promise<void> {
  const { storage } = safe.platform;
  const want = deviceSeries(storage, bizId);
  // A device that forgot its name in a power cut would send its entries again as another one's.
  await safe.marks.stored();
  const { series } = await request<{ series?: unknown }>("device", { method: "POST", body: { deviceId, want } });
  if (typeof series === "string" && series !== want) setDeviceSeries(storage, bizId, series);
}

/**
 * The same for a business that is being restored, before anybody can bill in it: without a letter it would number like
 * the first device, should the line be cut before its first cycle. One that is not in live sync gets none.
 */
export async function registerRestored(safe: Safe, bizId: string): Promise<void> {
  const request = createSyncRequest(safe.platform);
  await registerSyncDevice({
    safe,
    bizId,
    deviceId: liveDeviceId(safe.platform.storage),
    request: (path, options) => request(syncPath(bizId, path), options),
  }).catch(() => undefined);
}
