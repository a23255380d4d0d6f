/*
 * Builds one vault for a store slice. A single `safe` is made first and handed to the parts that
 * need it, so they share its keys, journal and services; recovery, saving and closing follow in
 * that order, since saving takes a function of recovery and closing takes saving. The action
 * groups are joined into one object for the store to call. When the store changes, captureChanges
 * either records the difference in the journal under whoever is signed in, or ends the running
 * entry.
 */
import type { BizState } from "@/store/bizState";
import { persistedDocument } from "@/store/records/document";
import { joinSlices, type Slice } from "@/store/slice";
import { type CloudActions, cloudActions } from "./backup/cloud/cloudActions";
import { cloudVault } from "./backup/cloud/cloudVault";
import { onDemand } from "./onDemand";
import { type BackupActions, backupActions } from "./backup/backupActions";
import { type BucketActions, objectBackup } from "./backup/bucket/objectBackup";
import { folderBackup } from "./backup/folder/folderBackup";
import { type KeptChatActions, keptChat } from "./chat/keptChat";
import type { Fields } from "./journal/journalOps";
import { type StoredActions, storedActions } from "./journal/storedActions";
import { type VaultBusinessActions, vaultBusinessActions } from "./record/businessActions";
import { renewLists } from "./record/businessList";
import type { Marks } from "./marks/marks";
import { createClosing } from "./lock/closing";
import { type Fingerprint, createFingerprint } from "./lock/fingerprint";
import { type OwnerSecretActions, ownerSecretActions } from "./lock/ownerSecretActions";
import { createSaving } from "./record/saving";
import { hearOwner } from "./staff/putRight";
import { type StaffLoginActions, staffLoginActions } from "./staff/staffLoginActions";
import { type SentActivity, sentActivity } from "./staff/sentActivity";
import { type UnlockActions, unlockActions } from "./lock/unlockActions";
import { createRecovery } from "./recovery/recovery";
import { type RecoveryActions, recoveryActions } from "./recovery/recoveryActions";
import { type VaultOptions, createSafe, journalKeys } from "./safe";
import type { VaultServices } from "./services";
import { type SyncActions, syncService } from "./sync/syncService";

export interface VaultActions
  extends
    UnlockActions,
    BackupActions,
    BucketActions,
    CloudActions,
    KeptChatActions,
    VaultBusinessActions,
    StaffLoginActions,
    OwnerSecretActions,
    RecoveryActions,
    StoredActions,
    SyncActions {}

/** The part of a device that keeps its businesses safe: what it adds to the store, and what the store calls. */
export interface Vault {
  actions: VaultActions;
  /** Writes the open business. True when it was written. */
  saveNow(): Promise<boolean>;
  /** How long the next save may wait, in milliseconds. Undefined: it is due. */
  saveRests(): Promise<number> | undefined;
  /**
   * Read from `safe.services` after `options.services` was merged in, so a replacement given there
   * is what callers get. The sync actions still come from the service built here.
   */
  liveSync: VaultServices["liveSync"];
  fingerprint: Fingerprint;
  sentActivity: SentActivity;
  /** Hears every change of the store. */
  captureChanges(state: BizState, before: BizState): void;
}

export function createVault(slice: Slice, marks: Marks, options: VaultOptions = {}): Vault {
  // The safe needs closing and closing needs the safe, so the two callbacks name `locking` before
  // it is declared. That works because they read it when called; a call while createSafe is still
  // running would throw.
  const safe = createSafe(
    slice,
    marks,
    options,
    () => locking.giveUp(),
    () => locking.lose(),
  );
  const recovery = createRecovery(safe);
  const saving = createSaving(safe, recovery.renewWhenChanged);
  const locking = createClosing(safe, saving);
  // Drops the result, so the actions that receive `lock` can't wait for closing or learn how it
  // ended. The cloud actions get a function of their own that returns it.
  const lock = () => void locking.lock();
  const fingerprint = createFingerprint(slice.platform);
  const sync = syncService(safe, saving);
  const cloud = onDemand(() => import("./backup/cloud/cloud").then(({ createCloud }) => createCloud(safe, saving)));
  // Without a configured sign-in the service stays as createSafe left it, although the cloud
  // actions are joined in either case.
  if (slice.platform.signIn.configured) safe.services.cloudVault = cloudVault(safe, cloud);
  const chat = keptChat(safe);
  const bucket = objectBackup(safe);
  // These are merged before `options.services`, so a service of the same name in the options
  // replaces the one built here.
  const backups = { folderBackup: folderBackup(safe), objectBackup: bucket.service };
  // The parts above hold on to `safe.services` itself, and call it no sooner than a business is opened.
  Object.assign(safe.services, { liveSync: sync.liveSync }, backups, options.services);

  return {
    actions: joinSlices<VaultActions>(
      unlockActions(safe, saving, recovery, lock, fingerprint),
      vaultBusinessActions(safe, saving, lock),
      staffLoginActions(safe, saving),
      ownerSecretActions(safe, fingerprint),
      recoveryActions(safe, saving, recovery),
      storedActions(safe, saving),
      backupActions(safe),
      bucket.actions,
      sync.actions,
      chat.actions,
      cloudActions(safe, cloud, () => locking.lock(true)),
    ),
    saveNow: saving.saveNow,
    saveRests: saving.rests,
    liveSync: safe.services.liveSync,
    fingerprint,
    sentActivity: sentActivity(safe),

    captureChanges(state, before) {
      chat.onChange(state, before);
      const { activeBizId: bizId, session } = state;
      // Opening, closing and switching change these in the same update: what they bring is saved already.
      const goesOn = !before.locked && !state.locked && session === before.session && bizId === before.activeBizId;
      // Falsy when no business is open or its journal keys are missing; the change then ends the
      // entry instead of being captured.
      const keys = bizId && journalKeys(safe.keys, bizId);
      if (goesOn && session && keys) {
        const by = session.kind === "staff" ? session.staffId : "owner";
        // Both states are cut down to their persisted part first, so a change elsewhere in the
        // store gives the journal no difference to record.
        safe.journal.capture(bizId, by, keys, persistedDocument(before) as Fields, persistedDocument(state) as Fields);
        if (session.kind === "owner") renewLists(safe, bizId, state, before);
      } else safe.journal.endEntry();
      hearOwner(safe, state, before);
    },
  };
}
