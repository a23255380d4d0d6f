import type { BusinessListEntry } from "@/store/session/sessionFields";

/** What the vault hands on to the cloud and to backups, each in one place. */
export interface VaultServices {
  /** Live sync between devices. */
  liveSync: {
    /** A business was opened. */
    start(): void;
    closeSocket(): void;
    /** Runs a cycle for the open business, also while `cloudOff` is set. Ok only when nothing is left unsent. */
    syncNow(): Promise<Synced>;
    /** Makes the open business anew from the server's snapshot and entries, with what is unsent on top. */
    restore(): Promise<Synced>;
    /** Breaks off a snapshot on its way up, and answers when no cycle is under way. */
    idle(): Promise<void>;
    /** Gives or takes a staff member's key on the sync server. */
    publishMemberKey(bizId: string, staffId: string, email: string | null): void;
  };
  /** The encrypted copy in the owner's cloud account. */
  cloudVault: {
    configured: boolean;
    startTimers(): void;
    schedulePush(immediately?: boolean): void;
    putIndex(): Promise<void>;
    /** Deletes the copies of deleted businesses; answers the ids that may leave the trash. */
    purge(due: BusinessListEntry[]): Promise<string[]>;
  };
  /** Dated copies in a folder of the owner's choice. */
  folderBackup: { schedule(bizId: string, businessName: string, immediately?: boolean): void };
  /** The owner's own object storage; its settings are sealed with the PIN. */
  objectBackup: {
    schedule(immediately?: boolean): void;
    loadSettings(secret: string): Promise<void>;
    sealSettings(secret: string, before: string): Promise<void>;
    forgetSettings(): void;
    /** Ends its automatic uploads for good. */
    switchOff(): Promise<void>;
  };
}

/** `code` is "SIGNED_OUT", "OFFLINE", "BUSY", or whatever else ended the cycle. */
export type Synced = { ok: true } | { ok: false; code: string };

const nothing = () => undefined;
const soon = async () => undefined;
const signedOut = async (): Promise<Synced> => ({ ok: false, code: "SIGNED_OUT" });

/** What a vault starts with; `createVault` puts the real ones in. A build without sign-in keeps the first two. */
export const notConfigured: VaultServices = {
  liveSync: {
    start: nothing,
    closeSocket: nothing,
    syncNow: signedOut,
    restore: signedOut,
    idle: soon,
    publishMemberKey: nothing,
  },
  cloudVault: { configured: false, startTimers: nothing, schedulePush: nothing, putIndex: soon, purge: async () => [] },
  folderBackup: { schedule: nothing },
  objectBackup: { schedule: nothing, loadSettings: soon, sealSettings: soon, forgetSettings: nothing, switchOff: soon },
};
