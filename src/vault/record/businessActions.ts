import { uid } from "@/base/ids";
import { startingDocument } from "@/store/demo/startingDocument";
import { type Business } from "@/store/records/business";
import { EMPTY_STATE } from "@/store/records/document";
import { type Safe, makeKeys } from "../safe";
import { isPlaceholder } from "../shared/placeholder";
import { beginSession, openedState } from "../lock/opening";
import { openOwnerCopy } from "../lock/ownerCopy";
import { noteRemoving, removeBusiness, unlist } from "./businessList";
import { type Saving, businessName, listEntry } from "./saving";
import { rebuildStaffLoginIndex } from "../shared/staffLoginIndex";
import { isPurgeDue, readTrash, writeTrash } from "./trash";

/** The businesses of this device. */
export interface VaultBusinessActions {
  /** Creates a business with this profile and answers its id; the empty text when the owner is not at work. */
  createBusiness(profile: Partial<Business>, withDemo?: boolean): Promise<string>;
  /** Opens another business; false when the owner's PIN, or the login of a member, does not open it. */
  switchBusiness(id: string): Promise<boolean>;
  /** Chooses the business that the lock screen opens. */
  selectLockBusiness(id: string): void;
  /** Removes a business from this device, and opens the next one. */
  deleteBusiness(id: string): void;
  /** Deletes the cloud copies of businesses that were deleted more than a week ago. */
  purgeTrashedBusinesses(): Promise<void>;
}

export function vaultBusinessActions(safe: Safe, saving: Saving, lock: () => void): VaultBusinessActions {
  const { get, set, platform, services, records } = safe;
  const { storage } = platform;

  const hasCloud = () => platform.network.online() && services.cloudVault.configured;

  const putCloudIndex = async () => {
    if (get().user && hasCloud()) await services.cloudVault.putIndex().catch(() => undefined);
  };

  const selectBusiness = (activeId: string | null) => {
    const meta = safe.readMeta();
    if (meta) safe.writeMeta({ ...meta, activeId });
  };

  async function open(id: string): Promise<boolean> {
    const { keys } = safe;
    if (keys?.kind !== "owner") return false;
    if (get().activeBizId) await saving.write(keys, get());
    if (!records.readHead(id)) return false;
    const { document, note, own } = await openOwnerCopy(safe, keys, id);
    if (safe.keys !== keys) return false;
    // The disk is no emptier for another business, and the one that is left may have bills waiting for it.
    const { storageFull } = get();
    const told = note && { syncNote: note };
    const session = { kind: "owner" } as const;
    beginSession(safe, keys, { ...openedState(document, id), ...told, storageFull, pickBiz: false, session }, own);
    selectBusiness(id);
    if (note) safe.scheduleSave();
    return true;
  }

  return {
    // In its turn: a save that is still under way would bring back the old list, or list what is not stored yet.
    createBusiness: (profile, withDemo) =>
      safe.inTurn(async () => {
        const { keys } = safe;
        if (keys?.kind !== "owner") return "";
        const start = await startingDocument(withDemo);
        if (safe.keys !== keys) return "";
        if (!isPlaceholder(get())) await saving.write(keys, get());
        if (safe.keys !== keys) return "";
        const id = uid("biz");
        makeKeys(keys, id);
        // Only the unnamed business of a new device gives way to the first real one.
        const before = get();
        const dropped = isPlaceholder(before) ? before.activeBizId : null;
        const name = businessName(profile.name);
        const opened = openedState({ ...start, business: { ...start.business, ...profile, name } }, id);
        set({ businesses: [listEntry(id, name), ...before.businesses.filter((entry) => entry.id !== dropped)] });
        // Stored before it shows: without the record, which has its keys, nobody could read a bill in its journal.
        const isSaved = await saving.write(keys, { ...before, ...opened });
        if (isSaved && dropped) {
          safe.deleted.add(dropped);
          await removeBusiness(safe, dropped);
        }
        if (safe.keys !== keys) return "";
        safe.cancelSave();
        set({
          ...opened,
          pickBiz: false,
          storageFull: !isSaved,
          ...(isSaved && { lastSaved: new Date().toISOString() }),
        });
        services.liveSync.start();
        // Its owner may take up the next device at once, which would else offer to set up a new vault.
        services.cloudVault.schedulePush(true);
        return id;
      }),

    async switchBusiness(id) {
      if (id === get().activeBizId) {
        set({ pickBiz: false });
        return true;
      }
      const login = get().session?.kind === "staff" && safe.verified.find(({ bizId }) => bizId === id);
      if (login) return get().enterAsStaff(id, login.staffId);
      const opened = await safe.inTurn(() => open(id)).catch(() => false);
      if (opened) {
        get().mendBooks();
        rebuildStaffLoginIndex(storage, id, get().staff);
        services.liveSync.start();
      }
      return opened;
    },

    selectLockBusiness(id) {
      // Within an open business, its next save would take the place of the chosen one.
      if (!get().locked) return;
      selectBusiness(id);
      set({ activeBizId: id });
    },

    deleteBusiness(id) {
      const { activeBizId } = get();
      const isOpen = id === activeBizId;
      safe.deleted.add(id);
      if (isOpen) {
        safe.cancelSave();
        set({ activeBizId: null });
      }
      const entry = get().businesses.find((business) => business.id === id);
      const businesses = get().businesses.filter((business) => business.id !== id);
      noteRemoving(safe, [id]);
      unlist(safe, id);
      set({ businesses });
      if (entry) {
        const deletedAt = new Date().toISOString();
        writeTrash(storage, [{ ...entry, deletedAt }, ...readTrash(storage).filter((other) => other.id !== id)]);
        void putCloudIndex();
      }
      void safe.inTurn(async () => {
        safe.keys?.business.delete(id);
        safe.keys?.ownerOnly.delete(id);
        await removeBusiness(safe, id);
      });
      if (isOpen && businesses.length === 0) set({ ...EMPTY_STATE, pickBiz: false });
      else if (isOpen)
        void get()
          .switchBusiness(businesses[0].id)
          .then((opened) => {
            // After a recovery the next business may have another PIN.
            if (opened || get().activeBizId) return;
            set(EMPTY_STATE);
            lock();
            get().selectLockBusiness(businesses[0].id);
          });
    },

    async purgeTrashedBusinesses() {
      const { user, businesses, cloudOff } = get();
      const due = readTrash(storage).filter(isPurgeDue);
      if (due.length === 0 || cloudOff) return;
      const inCloud = hasCloud() && user ? due.filter((entry) => !businesses.some(({ id }) => id === entry.id)) : [];
      const purged = inCloud.length > 0 ? await services.cloudVault.purge(inCloud).catch(() => []) : [];
      const gone = new Set([...due.filter((entry) => !inCloud.includes(entry)).map(({ id }) => id), ...purged]);
      writeTrash(
        storage,
        readTrash(storage).filter((entry) => !gone.has(entry.id)),
      );
    },
  };
}
