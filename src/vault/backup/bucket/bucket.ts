import { createQueue } from "@/base/queue";
import type { Safe } from "../../safe";
import { adoptRecord } from "./adoptRecord";
import { type ObjectStoreConfig, loadObjectStoreConfig, sealObjectStoreConfig } from "./bucketSettings";
import { BackupTooLarge, type Signed, objectStoreDownload, objectStoreUpload, signRequest } from "./objectStore";

const AFTER_A_SAVE = 45_000;
const TOO_LARGE =
  "Backup too large (25MB max): this business is no longer copied to your bucket. Keep a copy under Settings → Data & backup.";

/** The time of the copy that this device last uploaded or loaded. */
const lastKey = (bizId: string) => `ravelkit.r2sync_${bizId}`;
/** Set while the bucket has a newer copy on which the owner has not decided. */
const undecidedKey = (bizId: string) => `ravelkit.r2undecided.${bizId}`;

/** One request for the open business. */
interface OpenPlace {
  bizId: string;
  isAutomatic: boolean;
  signed: Signed;
}

/** The backup in the owner's own bucket. Of its failures only `loadCloud` tells, and a business that has outgrown it. */
export function createBucket(safe: Safe) {
  const { get, set } = safe;
  const { storage, network } = safe.platform;
  let config: ObjectStoreConfig | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** The businesses of which the owner has heard, since unlocking, that they are too large. */
  const told = new Set<string>();
  /** No upload may overtake the check that would have held it back. */
  const queued = createQueue();
  const inOrder = <T>(task: () => Promise<T>): Promise<T | undefined> => queued(task).catch(() => undefined);

  function stopTimer() {
    clearTimeout(timer);
    timer = undefined;
  }

  /** Where the open business belongs. Signed at once, since locking forgets the keys: nothing that waits may hold them. */
  function openPlace(method: "GET" | "PUT" = "PUT"): OpenPlace | null {
    const { activeBizId: bizId, user, deviceId } = get();
    if (!config || !bizId || safe.keys?.kind !== "owner") return null;
    const owner = user ? `uid-${user.uid}` : `dev-${deviceId || "x"}`;
    return { bizId, isAutomatic: config.autoSync !== false, signed: signRequest({ config, bizId, owner }, method) };
  }

  const isOn = (place: OpenPlace | null): place is OpenPlace =>
    place !== null && place.isAutomatic && !get().cloudOff && network.online();

  async function upload(place: OpenPlace) {
    const { bizId } = place;
    await safe.finishSave();
    // In its turn, so after the save with which locking ends.
    const record = await safe.inTurn(() => safe.records.text(bizId));
    if (!record || !isOn(place) || storage.get(undecidedKey(bizId)) || safe.replaced.has(bizId)) return;
    try {
      storage.set(lastKey(bizId), await objectStoreUpload(network, place.signed, get().deviceId || "x", record));
    } catch (error) {
      // Any other failure may pass by the next save.
      if (error instanceof BackupTooLarge) tellTooLarge(bizId);
    }
  }

  function tellTooLarge(bizId: string) {
    if (told.has(bizId) || openPlace()?.bizId !== bizId || get().syncNote) return;
    told.add(bizId);
    set({ syncNote: { text: TOO_LARGE, dupes: [] } });
  }

  async function uploadNow() {
    stopTimer();
    const place = openPlace();
    if (isOn(place)) await inOrder(() => upload(place));
  }

  async function compare(place: OpenPlace, savedAt: string) {
    const { bizId } = place;
    const copy = await objectStoreDownload(network, place.signed);
    const agreedAt = storage.get(lastKey(bizId));
    const next = openPlace();
    const isOpen = next?.bizId === bizId;
    if (!copy || (agreedAt && copy.updatedAt <= agreedAt)) return storage.remove(undecidedKey(bizId));
    // A copy that was put off stays newer, however often this device has saved since.
    const isPutOff = storage.get(undecidedKey(bizId)) !== null;
    if (!agreedAt && !isPutOff && savedAt >= copy.updatedAt) return isOpen ? upload(next) : undefined;
    storage.set(undecidedKey(bizId), "1");
    const conflict = savedAt > (agreedAt ?? copy.updatedAt);
    if (isOpen) set({ cloudPending: { bizId, updatedAt: copy.updatedAt, conflict } });
  }

  async function load(place: OpenPlace, offeredAt: string) {
    const { bizId } = place;
    const copy = await objectStoreDownload(network, place.signed);
    if (copy?.updatedAt !== offeredAt || !(await safe.inTurn(() => adoptRecord(safe, bizId, copy.blob)))) return false;
    storage.set(lastKey(bizId), offeredAt);
    storage.remove(undecidedKey(bizId));
    await safe.marks.stored();
    set({ cloudPending: null });
    return true;
  }

  return {
    async loadSettings(secret: string) {
      config = null;
      config = await loadObjectStoreConfig(safe, secret);
    },

    async sealSettings(secret: string, before: string) {
      // A lock during the change of the secret has made this device forget them.
      const settings = config ?? (await loadObjectStoreConfig(safe, before));
      if (settings) await sealObjectStoreConfig(safe, settings, secret).catch(() => undefined);
    },

    forgetSettings() {
      stopTimer();
      told.clear();
      config = null;
    },

    async switchOff() {
      if (!config || safe.keys?.kind !== "owner") return;
      config = { ...config, autoSync: false };
      await sealObjectStoreConfig(safe, config, safe.keys.secret);
    },

    schedule(immediately = false) {
      if (immediately) void uploadNow();
      else if (config) timer ??= setTimeout(() => void uploadNow(), AFTER_A_SAVE);
    },

    async checkCloud() {
      const place = openPlace("GET");
      const { businesses, cloudPending } = get();
      if (!isOn(place) || cloudPending?.bizId === place.bizId) return;
      // Taken before the download: unlocking is itself a change, which is saved in a moment.
      const savedAt = businesses.find(({ id }) => id === place.bizId)?.updatedAt ?? "";
      await inOrder(() => compare(place, savedAt));
    },

    async loadCloud(): Promise<boolean> {
      const place = openPlace("GET");
      const { cloudPending } = get();
      if (!place || cloudPending?.bizId !== place.bizId) return false;
      return (await inOrder(() => load(place, cloudPending.updatedAt))) ?? false;
    },

    async keepMine() {
      const { activeBizId } = get();
      if (activeBizId) storage.remove(undecidedKey(activeBizId));
      set({ cloudPending: null });
      await uploadNow();
    },
  };
}
