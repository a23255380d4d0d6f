import type { BizState } from "@/store/bizState";
import { persistedDocument } from "@/store/records/document";
import type { Fields } from "../journal/journalOps";
import type { JournalKeys } from "../journal/openEntry";
import type { Safe } from "../safe";
import { heardFrom } from "./ownersWord";

/** The other devices have these books, in which somebody else has set what is the owner's: they get his of now. */
export function putRight({ journal, get }: Safe, bizId: string, keys: JournalKeys, theirs: Fields): void {
  journal.endEntry();
  journal.capture(bizId, "owner", keys, theirs, persistedDocument(get()) as Fields);
}

/** Whatever the owner sets on his device is his word from then on. */
export function hearOwner({ keys, set }: Safe, state: BizState, before: BizState): void {
  if (keys?.kind !== "owner" || state.locked) return;
  if (state.business === before.business && state.staff === before.staff) return;
  const isSame = state.activeBizId === before.activeBizId && !before.locked;
  const business = heardFrom(isSame ? before : state, state);
  if (business) set({ business });
}
