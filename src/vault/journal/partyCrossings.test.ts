import { expect, it } from "vitest";
import { changeById, dropById, sumOf } from "@/base/lists";
import { inOneGo } from "@/base/steps";
import { mergeParty } from "@/store/parties/merge";
import type { BusinessDocument } from "@/store/records/document";
import type { Contact } from "@/store/records/parties";
import { aParty, aPayment } from "@/test/builders";
import { crossDevices, inOneOrder } from "@/test/crossingDevices";
import { type Dice, firstSeed } from "@/test/dice";
import { importedDocument, keepingAlike } from "../backup/file/importedDocument";
import type { Fields } from "./journalOps";

type Books = Pick<BusinessDocument, "contacts" | "deletedRecords"> & { auditLogs: object[] };

const STORIES = 200;
const copy = (id: string, openingBalance: number) => aParty({ id, name: id, phone: "", openingBalance });
const booksOf = (...contacts: Contact[]): Books => ({ contacts, auditLogs: [], deletedRecords: [] });

function merged(books: Books, name: number, kept: Contact, other: Contact): Books {
  const contact = mergeParty(kept, other);
  return {
    ...books,
    contacts: changeById(dropById(books.contacts, other.id), kept.id, () => contact),
    auditLogs: [{ id: `log${name}`, action: "crm.contacts_merge", entityId: kept.id }, ...books.auditLogs],
  };
}

/** Notes which receipts came and went. */
function createParties() {
  const [paid, removed] = [new Set<string>(), new Set<string>()];

  /** What somebody does: takes money for old udhar, notes or removes it, or merges, changes, deletes or adds a party. */
  function act(books: Books, name: number, { pick }: Dice): Books {
    const { contacts } = books;
    const party = pick(contacts);
    const deed = party ? pick(["pay", "pay", "unpay", "bank", "merge", "merge", "change", "delete", "add"]) : "add";
    if (deed === "add") return { ...books, contacts: [copy(`new${name}`, 0), ...contacts] };
    const withParty = (fields: Partial<Contact>): Books => ({
      ...books,
      contacts: changeById(contacts, party.id, (each) => ({ ...each, ...fields })),
    });
    const { openingBalance, openingPayments = [] } = party;
    const receipt = pick(openingPayments);
    if (deed === "pay") {
      paid.add(`pay${name}`);
      return withParty({ openingPayments: [...openingPayments, aPayment({ id: `pay${name}`, amount: 10 })] });
    }
    if (deed === "change") return withParty({ address: `${name}` });
    if (deed === "unpay" && receipt) {
      removed.add(receipt.id);
      const left = dropById(openingPayments, receipt.id);
      return withParty({ openingPayments: left.length > 0 ? left : undefined });
    }
    if (deed === "bank" && receipt)
      return withParty({
        openingPayments: changeById(openingPayments, receipt.id, (each) => ({ ...each, bankDate: `${name}` })),
      });
    // A party with old udhar cannot be deleted.
    if (deed === "delete" && !openingBalance && openingPayments.length === 0)
      return { ...books, contacts: dropById(contacts, party.id) };
    const other = pick(contacts);
    return deed === "merge" && other !== party ? merged(books, name, party, other) : books;
  }

  return { act, paid, removed };
}

it.each([
  { what: "with old udhar", parties: [copy("a", 1), copy("b", 10), copy("c", 100), copy("d", 1000)], udhar: 1111 },
  { what: "that can be deleted", parties: [copy("a", 0), copy("b", 0), copy("c", 0)], udhar: 0 },
])("counts every rupee once, however merges of parties $what cross", ({ parties, udhar }) => {
  const first = firstSeed();
  for (let seed = first; seed < first + STORIES; seed++) {
    const { act, paid, removed } = createParties();
    const { devices, inOrder } = crossDevices(seed, 30, booksOf(...parties), act);
    const expected = inOneOrder(inOrder);
    for (const { books } of devices) expect(inOneOrder(books), `SEED=${seed}`).toEqual(expected);
    const { contacts } = inOrder;
    const found = contacts.flatMap(({ openingPayments = [] }) => openingPayments.map(({ id }) => id));
    const isSure = (id: string) => !removed.has(id);
    expect(new Set(found).size, `SEED=${seed}`).toBe(found.length);
    expect(found.filter(isSure).toSorted(), `SEED=${seed}`).toEqual([...paid].filter(isSure).toSorted());
    const owed = sumOf(contacts, ({ openingBalance }) => openingBalance);
    expect(owed, `SEED=${seed}`).toBe(udhar);
  }
});

/** The parties as a backup file has them. */
function restored(books: Books, file: string): Books {
  const open = { ...books, business: {} } as unknown as BusinessDocument;
  const imported = importedDocument(inOneGo(keepingAlike(JSON.parse(file) as Fields, open)), open);
  return { contacts: imported.contacts, deletedRecords: imported.deletedRecords, auditLogs: imported.auditLogs };
}

it("ends with the same parties everywhere, whatever backup files are restored in between", () => {
  const first = firstSeed();
  for (let seed = first; seed < first + STORIES; seed++) {
    const { act } = createParties();
    const morning = booksOf(copy("a", 1), copy("b", 10), copy("c", 100), copy("d", 1000));
    const files = [JSON.stringify(morning)];
    const { devices, inOrder } = crossDevices(seed, 30, morning, (books, name, roll) => {
      if (roll.oneIn(4)) return restored(books, roll.pick(files));
      if (roll.oneIn(4)) files.push(JSON.stringify(books));
      return act(books, name, roll);
    });
    const expected = inOneOrder(inOrder.contacts);
    for (const { books } of devices) expect(inOneOrder(books.contacts), `SEED=${seed}`).toEqual(expected);
  }
});
