import type { BusinessListEntry } from "@/store/session/sessionFields";
import type { CipherText } from "../cipher/cipher";
import { recordsWith } from "../shared/smallTexts";

/** How far the change journal had come when a copy was made, on this device and on the sync server. */
export interface JournalWatermark {
  seq: number;
  srv: number;
}

interface StaffWatermark extends JournalWatermark {
  /** After a save by staff: how many entries the owner's copy is behind. Fewer in the journal means that some are lost. */
  ahead?: number;
}

/** The business key under the PIN of one staff member. */
export interface KeyWrap extends CipherText {
  salt: string;
}

/** The small part of a business's record; the page keeps it in memory. */
export interface RecordHead {
  /** Of the owner's copy and `ownerWrap`. Empty when only staff use this device. */
  salt: string;
  /** By staff id. */
  wraps: Record<string, KeyWrap>;
  /** The key pair under the owner's PIN. */
  ownerWrap: CipherText | null;
  /** What each copy contains of the journal. Older records and those from the cloud have none. */
  jw?: { owner?: JournalWatermark; staff?: StaffWatermark };
  /**
   * When both copies come from one save: how the owner's parts are sealed in the staff's, as `sealingId` names it.
   * Whoever writes one copy without the other leaves it out.
   */
  boxedUnder?: string;
  /** Names the owner-only key of the last save by the owner. Staff can put no other one in its place by a recovery. */
  ownersKey?: string;
}

/** One business on this device: its record without the long texts, and which copies these are. */
export interface StoredHead extends RecordHead {
  owner: boolean;
  staff: boolean;
}

/** The businesses of this device. */
export interface VaultMeta {
  salt: string;
  /** The business that the lock screen opens. */
  activeId: string | null;
  /** The one saved last first. */
  businesses: BusinessListEntry[];
}

/** The businesses in a stored list. */
export const listedOnes = (list: unknown) => recordsWith<BusinessListEntry>(list, "id", "name", "updatedAt");

export const VAULT_PREFIX = "ravelkit.vault.";
export const META_KEY = "ravelkit.meta.v2";
export const OLD_META_KEY = "ravelkit.meta.v1";
/** The single business of the first releases; not a record like the others. */
export const OLD_VAULT_KEY = "ravelkit.vault.v1";

export const vaultKey = (bizId: string) => VAULT_PREFIX + bizId;

/** How far the journal had come at a record's last save. Its numbers begin with the time. */
export const reached = ({ jw }: RecordHead): number => Math.max(jw?.owner?.seq ?? 0, jw?.staff?.seq ?? 0);
