import type { Contact } from "./parties";

/**
 * What `deletedRecords` keeps of a deleted record, since another device's work may still need it. The kinds are told apart
 * by their fields, so only this file writes and reads them. When each is needed: docs/merging.md.
 */
export type DeletedNote = Record<string, unknown>;

const RESTORED = "restored file";
/** Begins the id of a note about a party that may have another note under its own id. */
const SETTLED = "settled ";
const SETTLED_COST = "cost of ";

interface KindOfNote {
  isIt: (note: DeletedNote) => boolean;
  /** Follows the server's order alone: a backup file neither brings nor replaces it. */
  followsServer?: true;
}

/**
 * The kinds, from the one that is told apart first to the last, which takes whatever is left. So no record that is kept may
 * ever get a field that tells another kind, and a new kind needs an id that no record has: former releases take it for a
 * bill.
 */
const KINDS = {
  "restored file": { isIt: ({ id }) => id === RESTORED },
  "settled party": { isIt: ({ id }) => typeof id === "string" && id.startsWith(SETTLED), followsServer: true },
  "settled cost": { isIt: ({ id }) => typeof id === "string" && id.startsWith(SETTLED_COST), followsServer: true },
  "merged party": { isIt: (note) => "mergedInto" in note, followsServer: true },
  "party with udhar": { isIt: (note) => "openingBalance" in note, followsServer: true },
  item: { isIt: (note) => "name" in note && ("stock" in note || "qty" in note), followsServer: true },
  "bill ahead": { isIt: ({ isAhead }) => !!isAhead },
  "mere id": { isIt: (note) => Object.keys(note).length < 2 },
  bill: { isIt: () => true },
} satisfies Record<string, KindOfNote>;
type Kind = keyof typeof KINDS;

const kindOf = (note: DeletedNote) => (Object.keys(KINDS) as Kind[]).find((kind) => KINDS[kind].isIt(note))!;

const reader =
  <Content>(kind: Kind, read: (note: DeletedNote) => Content) =>
  (note: DeletedNote | undefined): Content | undefined =>
    note && kindOf(note) === kind ? read(note) : undefined;

/** A bill or a deal that held payments. What came back on it is counted anew when the bill itself does. */
export const billNote = ({ returned: _, refunded: __, ...bill }: DeletedNote): DeletedNote => bill;
export const billIn = reader("bill", (bill) => bill);

/** A bill or a deal, until its deletion on this device has a place in the server's order. */
export const billAheadNote = (bill: DeletedNote): DeletedNote => ({ ...billNote(bill), isAhead: true });
export const billAheadIn = reader("bill ahead", ({ isAhead: _, ...bill }) => bill);

/** Only tells that a bill or a deal is gone. Nothing else is read of it. */
export const goneNote = (id: string): DeletedNote => ({ id });

/** An item or a medicine, whose goods still count; `seen` as the user saw it who deleted it while a merge went on. */
export const itemNote = (item: DeletedNote, seen?: unknown): DeletedNote => (seen ? { ...item, seen } : item);
export const itemIn = reader("item", ({ seen, ...item }) => ({ item, seen }));

/** A party that was merged into another one, and the old udhar that went there with it. */
export interface MergedParty extends Pick<Contact, "id" | "openingBalance"> {
  mergedInto: string;
  /** Somebody who saw this udhar in the other party's balance has typed that anew. */
  isTypedOver?: boolean;
}
export const mergedPartyNote = ({ id, openingBalance }: DeletedNote, mergedInto: string): DeletedNote => ({
  id,
  mergedInto,
  openingBalance,
});
export const mergedPartyIn = reader("merged party", (note) => note as unknown as MergedParty);

/** The old udhar of a party that was deleted with it: by the undo of an import, or by a backup file without the party. */
export const udharNote = (id: string, openingBalance: number): DeletedNote => ({ id, openingBalance });
export const udharIn = reader("party with udhar", ({ openingBalance }) => openingBalance as number);

/** A party and its note as they were before those changes of this device that are ahead of the server. */
export const settledPartyNote = (partyId: string, party?: DeletedNote, note?: DeletedNote): DeletedNote => ({
  id: settledId(partyId),
  party,
  gone: note,
});
export const settledId = (partyId: string) => SETTLED + partyId;
export const settledPartyIn = reader("settled party", ({ id, party, gone }) => ({
  partyId: (id as string).slice(SETTLED.length),
  party: party as DeletedNote | undefined,
  note: gone as DeletedNote | undefined,
}));

/** What an item cost before those changes of this device that are ahead of the server, where they do not tell it themselves. */
export const settledCostNote = (itemId: string, cost: number): DeletedNote => ({ id: settledCostId(itemId), cost });
export const settledCostId = (itemId: string) => SETTLED_COST + itemId;
export const settledCostIn = reader("settled cost", ({ cost }) => cost as number);

/** Tells the other devices that a backup file has replaced the business. */
export const restoredNote = (): DeletedNote => ({ id: RESTORED, at: Date.now() });
export const isRestoredNote = (note: DeletedNote) => kindOf(note) === "restored file";

export const followsServer = (note: DeletedNote) => "followsServer" in KINDS[kindOf(note)];
