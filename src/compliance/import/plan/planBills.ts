import { firstOf } from "@/base/dotted";
import { uid } from "@/base/ids";
import { groupBy, sumOf } from "@/base/lists";
import { counted } from "@/base/counted";
import { inr, roundPaise } from "@/base/money";
import { cleanCell } from "@/documents/sheets/grid";
import { openingDue, saleBalance, sumPaid } from "@/store/parties/dues";
import { isNobody, nameKey, oncePerBuyer, phoneKey } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";
import type { ImportBatch } from "@/store/records/stock";
import { openingWithout, PAID_BEFORE_IMPORT } from "@/store/stock/importUndo";
import { type Asking, quoted } from "../questions";
import { asCode, normName, withoutZeros } from "../rows/cells";
import { refuse, remark } from "../rows/listRows";
import type { ParsedBill } from "../rows/records";
import { billNumbers, buyerToday, oldBillNote, type Shop } from "../shop";
import { matchRecords } from "./matchRecords";
import { namesakes, withoutOthersCodes } from "./otherNames";
import type { Planning } from "./planImport";
import { newCustomer, withOwnPhones } from "./planParties";

export interface PlannedBills extends Pick<ImportBatch, "sales" | "contacts"> {
  /** The row of each sale. */
  rows: number[];
  /** Bills that are in the books already. */
  known: number;
}

/** What a list of unpaid bills would write. */
export function planBills(read: readonly ParsedBill[], { shop, today, asking, notes }: Planning): PlannedBills {
  const findKnown = billsIn(shop, read, today);
  const seen = new Set<string>();
  let inBooks = 0;
  const added = withOwnPhones(read, notes).filter((bill) => {
    const { name, amount, billNo, date, paid } = bill;
    if (amount < 0) refuse(notes, bill, "Advance / credit balance left out", -amount);
    else if (amount === 0) refuse(notes, bill, "No pending amount");
    if (amount <= 0) return false;
    // A register has a row for each item of a bill. Without a number, like bills are several.
    const mark = JSON.stringify([partyKey(name), billNo, date, amount, paid]);
    const known = findKnown(bill);
    if (billNo && seen.has(mark)) remark(notes, bill, "Same bill as in a row above, taken once", amount);
    else if (!known) return Boolean(seen.add(mark));
    else {
      inBooks++;
      const left = roundPaise(amount - (paid ?? 0));
      if (!known.some(({ sale }) => [leftAtFirst(sale), saleBalance(sale)].includes(left)))
        remark(notes, bill, "Already in with another amount, which stays", left);
    }
    return false;
  });
  const holders = matchRecords(added, shop.contacts, ({ phone }) => [phoneKey(phone)].filter(Boolean));
  const bills = withoutOthersCodes(added, holders, "phone", asking);

  const ownerOf = owners(bills, shop, today, asking);
  const billed = new Map<Contact, number>();
  const sales = bills.map((bill): Omit<Sale, "id"> => {
    const { name, phone, date, amount, billNo, paid } = bill;
    const party = ownerOf(bill);
    if (party) billed.set(party, roundPaise((billed.get(party) ?? 0) + amount - (paid ?? 0)));
    const custPhone = phone ?? party?.phone;
    return {
      date,
      time: "00:00",
      ...(party && { custId: party.id }),
      customer: name,
      ...(custPhone && { custPhone }),
      amount,
      cost: 0,
      broughtForward: true,
      mode: "credit",
      note: oldBillNote(billNo),
      ...(paid && { payments: [{ id: uid("pay"), date, amount: paid, mode: "cash", note: PAID_BEFORE_IMPORT }] }),
    };
  });
  const here = new Set(shop.contacts);
  const add = [...billed.keys()].filter((party) => !here.has(party));
  return {
    sales,
    contacts: { add, update: partOfOldBalance(billed, shop, asking) },
    rows: bills.map(({ row }) => row),
    known: inBooks,
  };
}

/** What was due on a bill when it came into the books. */
const leftAtFirst = ({ amount, payments = [] }: Sale) =>
  roundPaise(amount - sumPaid(payments.filter(({ note }) => note === PAID_BEFORE_IMPORT)));

const partyKey = (name: string) => normName(name) || nameKey(name);

/** Finds whose bill it is: by its phone, else by its name. Where several have that, the user says which. A new party is opened. */
function owners(bills: readonly ParsedBill[], shop: Shop, today: string, { ask }: Asking) {
  const byPhone = new Map(shop.contacts.toReversed().map((party) => [phoneKey(party.phone), party]));
  const byName = groupBy(shop.contacts, ({ name }) => partyKey(name));
  const withPhone = bills.filter((bill) => bill.phone);
  const byNewName = groupBy(withPhone, (bill) => partyKey(bill.name));
  const opened = new Map<string, Contact>();
  /** A new customer has the first phone of his name, also where some of his bills have none. */
  function open({ name, phone = byNewName.get(partyKey(name))?.[0].phone ?? "" }: ParsedBill): Contact {
    const key = phoneKey(phone) || partyKey(name);
    const party = opened.get(key) ?? { id: uid("con"), ...newCustomer(name, today), phone };
    opened.set(key, party);
    return party;
  }
  /** The parties here that a bill may be of. Whoever has another phone is another one. */
  const fitting = ({ name, phone }: ParsedBill): readonly Contact[] => {
    const holder = phone && byPhone.get(phoneKey(phone));
    const namesakes = byName.get(partyKey(name)) ?? [];
    return holder ? [holder] : phone ? namesakes.filter((party) => !phoneKey(party.phone)) : namesakes;
  };
  const answers = new Map<string, Contact>();
  const unclear = bills.filter((bill) => fitting(bill).length > 1);
  for (const [name, theirs] of groupBy(unclear, (bill) => partyKey(bill.name))) {
    const parties = fitting(theirs[0]);
    const sum = roundPaise(sumOf(theirs, ({ amount, paid = 0 }) => amount - paid));
    const [id] = ask({
      text: `Whose bills are these? ${quoted(theirs[0].name)}, ${counted(theirs.length, "bill")}, ${inr(sum)}`,
      options: namesakes(parties, (party) => `owes ${inr(shop.books.due(party))}`, "another"),
    });
    answers.set(name, id === "another" ? open(theirs[0]) : (parties.find((party) => party.id === id) ?? parties[0]));
  }
  return (bill: ParsedBill): Contact | undefined => {
    // An udhar of nobody, as an exported list has it.
    if (isNobody(bill.name) && !bill.phone) return undefined;
    const parties = fitting(bill);
    return parties.length > 1 ? answers.get(partyKey(bill.name)) : (parties[0] ?? open(bill));
  };
}

/** Asks whether the bills are part of what their customers owe already without a bill, and takes them off there if so. */
function partOfOldBalance(
  billed: ReadonlyMap<Contact, number>,
  { contacts }: Shop,
  { ask }: Asking,
): ImportBatch["contacts"]["update"] {
  const owing = contacts.filter((party) => billed.has(party) && openingDue(party) > 0);
  const lowered = owing.map((party) => ({
    id: party.id,
    patch: { openingBalance: openingWithout(billed.get(party)!, party) },
  }));
  // Then it is the same money.
  if (owing.every((party) => billed.get(party) === openingDue(party))) return lowered;
  const sum = inr(roundPaise(sumOf(owing, (party) => billed.get(party))));
  const raised = owing.filter((party) => billed.get(party)! > openingDue(party)).map(({ name }) => quoted(name));
  const [answer] = ask({
    text: `Already owed in Khata: ${inr(roundPaise(sumOf(owing, openingDue)))}`,
    options: [
      {
        value: "part",
        label: `That is for the same bills as these ${sum}${raised.length > 0 ? `. ${firstOf(raised)} will owe more than before` : ""}`,
      },
      { value: "top", label: `These ${sum} come on top` },
    ],
  });
  return answer === "part" ? lowered : [];
}

/**
 * Finds a bill that was imported before, and one that was made here and comes back in an exported list. A list without
 * dates has given each of its bills the day of its import, so there the number alone tells.
 */
function billsIn(
  shop: Shop,
  read: readonly ParsedBill[],
  today: string,
): (bill: ParsedBill) => { sale: Sale }[] | undefined {
  const numberOf = billNumbers(shop);
  function marksOf(sale: Sale): string[] {
    const note = `note|${sale.note ?? ""}|${sale.amount}`;
    const imported = [note, `${note}|${sale.date}`];
    if (sale.mode !== "credit") return imported;
    const number = withoutZeros(asCode(cleanCell(numberOf(sale))));
    return number
      ? [...imported, `no|${number}`, `no|${sale.date}|${number}`]
      : [...imported, `open|${sale.date}|${saleBalance(sale)}`];
  }
  const parties = new Set(read.map(({ name }) => partyKey(name)));
  const nameToday = oncePerBuyer((bill) => buyerToday(bill, shop));
  const renamed = shop.sales.filter((sale) => nameToday(sale) !== sale.customer);
  const named = [...groupBy(shop.sales, (sale) => sale.customer), ...groupBy(renamed, nameToday)];
  const held = named.flatMap(([name, sales]) => {
    const key = partyKey(name);
    const theirs = parties.has(key) ? sales : [];
    return theirs.flatMap((sale) => marksOf(sale).map((mark) => ({ mark: `${key}|${mark}`, sale })));
  });
  const known = groupBy(held, ({ mark }) => mark);

  return ({ name, date, billNo, amount }) =>
    [
      // Without a number, that of another day is another bill: many owe the same each month.
      `note|${oldBillNote(billNo)}|${amount}${billNo || date === today ? "" : `|${date}`}`,
      billNo ? `no|${date === today ? "" : `${date}|`}${withoutZeros(billNo)}` : `open|${date}|${amount}`,
    ]
      .map((mark) => known.get(`${partyKey(name)}|${mark}`))
      .find(Boolean);
}
