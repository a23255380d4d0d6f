import type { KeyValues } from "@/platform/platform";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import { readSmall } from "../shared/smallTexts";
import { listedOnes } from "./vaultRecord";

const TRASH_KEY = "ravelkit.deletedBiz";

/** How long the cloud copy of a deleted business is kept, in milliseconds: 7 days. */
const KEPT_FOR = 604_800_000;

/** Businesses deleted on this device, the latest first. */
export const readTrash = (storage: KeyValues): BusinessListEntry[] => listedOnes(readSmall(storage.get(TRASH_KEY)));

export const writeTrash = (storage: KeyValues, trash: BusinessListEntry[]): void =>
  void storage.set(TRASH_KEY, JSON.stringify(trash));

export const isPurgeDue = ({ deletedAt }: BusinessListEntry): boolean =>
  !deletedAt || Date.now() - Date.parse(deletedAt) > KEPT_FOR;
