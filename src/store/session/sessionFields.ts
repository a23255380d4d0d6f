import type { Platform } from "@/platform/platform";
import { readTheme, type Theme } from "../profile/theme";

/** Who is working. */
export type Session = { kind: "owner" } | { kind: "staff"; staffId: string; name: string; perms: string[] };

/** A business on this device, or in the cloud account. */
export interface BusinessListEntry {
  id: string;
  name: string;
  updatedAt: string;
  deletedAt?: string;
  /** Found on the device after the list had lost it; its name is not known before it is opened. */
  found?: true;
}

/** A newer copy of the open business lies in the owner's object storage. */
interface CloudPending {
  bizId: string;
  /** When it was uploaded. */
  updatedAt: string;
  /** This device has changed the business too. */
  conflict: boolean;
}

/** Shown after the changes of other devices were merged, or after a business was opened from its staff copy. */
export interface SyncNote {
  /** What came in; on further lines, what has to be looked at. */
  text: string;
  /** Document numbers that two devices used. */
  dupes: string[];
  /** Goes by itself: there is nothing to decide. */
  auto?: boolean;
}

export interface LiveSyncStatus {
  state: string;
  /** Changes not yet sent. */
  pending: number;
  [field: string]: unknown;
}

/** The working session and the device. None of it is saved with the business. */
export interface SessionFields {
  locked: boolean;
  /** Locked because another window of this device opened the vault. */
  openElsewhere: boolean;
  /** Locked because the owner ended the login of the member who was at work. */
  loginEnded: boolean;
  /** It was not the PIN that failed last: no copy of the business can be read. */
  isDamaged: boolean;
  /** This device holds at least one business. */
  hasVault: boolean;
  /** The device has been looked through since the start. */
  hydrated: boolean;
  /** How often the owner changed his secret since the start: a change may end behind the lock screen. */
  secretChanges: number;
  lastSaved: string | null;
  storageFull: boolean;
  cloudPending: CloudPending | null;
  /** The businesses on this device, the active one first. */
  businesses: BusinessListEntry[];
  activeBizId: string | null;
  /** Show the business picker. */
  pickBiz: boolean;
  cloudBiz: BusinessListEntry[];
  syncUrl: string;
  syncToken: string;
  deviceId: string;
  lastSync: string | null;
  user: { uid: string; name: string; email: string } | null;
  syncNote: SyncNote | null;
  session: Session | null;
  lang: string;
  theme: Theme;
  /** The user stopped cloud sync: nothing leaves the device unasked. */
  cloudOff: boolean;
  liveSync: LiveSyncStatus;
}

export const LANG_KEY = "ravelkit.lang";
/** Marks a device whose owner has stopped cloud sync until further notice. */
export const CLOUD_OFF_KEY = "ravelkit.cloudOff";

/** The session at the start of the program: locked, with the language and theme of this device. */
export function sessionFields({ storage }: Platform): SessionFields {
  return {
    locked: true,
    openElsewhere: false,
    loginEnded: false,
    isDamaged: false,
    hasVault: false,
    hydrated: false,
    secretChanges: 0,
    lastSaved: null,
    storageFull: false,
    cloudPending: null,
    businesses: [],
    activeBizId: null,
    pickBiz: false,
    cloudBiz: [],
    syncUrl: "",
    syncToken: "",
    deviceId: "",
    lastSync: null,
    user: null,
    syncNote: null,
    session: null,
    lang: storage.get(LANG_KEY) || "en",
    theme: readTheme(storage),
    cloudOff: false,
    liveSync: { state: "off", pending: 0 },
  };
}
