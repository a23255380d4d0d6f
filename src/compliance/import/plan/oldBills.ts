import { addDays, daysBetween } from "@/base/dates";
import { uid } from "@/base/ids";
import { groupBy, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { cleanCell } from "@/documents/sheets/grid";
import { openingDue, saleBalance } from "@/store/parties/dues";
import { isPartySale, nameKey, phoneKey } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";
import { openingWithout, PAID_BEFORE_IMPORT } from "@/store/stock/importUndo";
import { asCode, normName, withoutZeros } from "../rows/cells";
import type { ParsedBill } from "../rows/records";
import { billNumbers, oldBillNote, type Shop } from "../shop";

type NewContact = Omit<Contact, "id">;

/** A customer of whom only the name is known yet. */
export const newCustomer = (name: string, today: string): NewContact => ({
  name,
  phone: "",
  email: "",
  tags: "",
  notes: "",
  createdDate: today,
});

/** The places of the rows that repeat a bill, as a register of sold items has it. Without a number, like bills are several. */
export function repeatedBills(bills: readonly ParsedBill[]): Set<number> {
  const seen = new Set<string>();
  return new Set(
    [...bills.keys()].filter((place) => {
      const { party, date, amount, billNo, paid } = bills[place];
      const mark = JSON.stringify([partyKey(party), billNo, date, amount, paid]);
      const isRepeated = billNo !== undefined && seen.has(mark);
      seen.add(mark);
      return isRepeated;
    }),
  );
}

/** The days of credit that all bills of a customer have alike. One without a date in the file has that of today. */
function sharedCredit(bills: readonly ParsedBill[], today: string): Partial<NewContact> {
  const [creditDays = 0, ...others] = new Set(
    bills.map(({ date, dueDate }) => (dueDate && date !== today ? daysBetween(date, dueDate) : 0)),
  );
  // Beyond a year, the due date is a slip.
  return others.length === 0 && creditDays > 0 && creditDays <= 365 ? { creditDays } : {};
}

/**
 * The credit sales that new unpaid bills make, the customers that must be opened for them, the old udhar that the
 * others owe already, what these bills come to for them, and what is left of it where these bills are part of it. Who will
 * owe more than until now even then is `raised`. Those that will count as late from another day than their due date are
 * `dueOtherwise`.
 */
export function planOldBills(bills: readonly ParsedBill[], shop: Shop, today: string) {
  const khatas = khataFinder(shop.contacts);
  const customers: NewContact[] = [];
  const billed = new Map<NewContact, number>();
  const owners = new Map<ParsedBill, NewContact>();
  const sales = bills.map((bill) => {
    const sale = oldSale(bill);
    const party = khatas.find(bill);
    if (party) {
      owners.set(bill, party);
      billed.set(party, roundPaise((billed.get(party) ?? 0) + bill.amount - (bill.paid ?? 0)));
      // The khata knows its bills by the very name, so one that is spelt otherwise would be in nobody's account.
      return isPartySale(party, sale) ? sale : { ...sale, customer: party.name };
    }
    // An udhar of nobody, as an exported list has it.
    if (nameKey(bill.party) === "walk-in" && !bill.phone) return sale;
    const customer = { ...newCustomer(bill.party, today), phone: bill.phone ?? "" };
    customers.push(customer);
    owners.set(bill, customer);
    khatas.add(customer);
    return sale;
  });
  const billsOf = groupBy([...owners.keys()], (bill) => owners.get(bill)!);
  for (const customer of customers) Object.assign(customer, sharedCredit(billsOf.get(customer)!, today));
  const dueOtherwise = new Set(
    [...owners].flatMap(([bill, { creditDays = 0 }]) =>
      bill.dueDate && bill.dueDate !== addDays(bill.date, creditDays) ? bill : [],
    ),
  );
  const owing = shop.contacts.filter((party) => billed.has(party) && openingDue(party) > 0);
  const oldUdhar = roundPaise(sumOf(owing, openingDue));
  const billedToThem = roundPaise(sumOf(owing, (party) => billed.get(party)));
  const isSameMoney = owing.every((party) => billed.get(party) === openingDue(party));
  const lowered = owing.map((party) => ({
    id: party.id,
    patch: { openingBalance: openingWithout(billed.get(party)!, party) },
  }));
  const raised = owing.flatMap((party) => {
    const more = roundPaise(billed.get(party)! - openingDue(party));
    return more > 0 ? [{ name: party.name, more }] : [];
  });
  return { sales, customers, dueOtherwise, lowered, raised, oldUdhar, billedToThem, isSameMoney };
}

function oldSale({ party, phone, date, amount, billNo, paid }: ParsedBill): Omit<Sale, "id"> {
  return {
    date,
    time: "00:00",
    customer: party,
    ...(phone && { custPhone: phone }),
    amount,
    cost: 0,
    broughtForward: true,
    mode: "credit",
    note: oldBillNote(billNo),
    ...(paid && { payments: [{ id: uid("pay"), date, amount: paid, mode: "cash", note: PAID_BEFORE_IMPORT }] }),
  };
}

const partyKey = (name: string) => normName(name) || nameKey(name);

/**
 * Knows a bill that was imported before, and one that was made here and comes back in an exported list. A list without
 * dates has given each of its bills the day of its import, so there the number alone tells.
 */
export function billsIn(shop: Shop, today: string): (bill: ParsedBill) => boolean {
  const numberOf = billNumbers(shop);
  const spellings = groupBy(shop.sales, (sale) => sale.customer);
  const parties = groupBy([...spellings], ([name]) => partyKey(name));
  const marks = new Map<string, Set<string>>();

  function marksOf(sale: Sale): string[] {
    const imported = `note|${sale.note ?? ""}|${sale.amount}`;
    if (sale.mode !== "credit") return [imported];
    const number = withoutZeros(asCode(cleanCell(numberOf(sale))));
    return number
      ? [imported, `no|${number}`, `no|${sale.date}|${number}`]
      : [imported, `open|${sale.date}|${saleBalance(sale)}`];
  }

  return ({ party, date, billNo, amount }) => {
    const key = partyKey(party);
    if (!marks.has(key)) marks.set(key, new Set(parties.get(key)?.flatMap(([, sales]) => sales.flatMap(marksOf))));
    const known = marks.get(key)!;
    return (
      known.has(`note|${oldBillNote(billNo)}|${amount}`) ||
      known.has(billNo ? `no|${date === today ? "" : `${date}|`}${withoutZeros(billNo)}` : `open|${date}|${amount}`)
    );
  };
}

/** Finds whose bill it is as the khata will: where both have a phone, the phones alone decide. */
function khataFinder(contacts: readonly Contact[]) {
  const parties = new Map<string, NewContact>();
  function add(party: NewContact) {
    const [name, phone] = [partyKey(party.name), phoneKey(party.phone)];
    for (const key of [`name ${name}`, phone ? `phone ${phone}` : `no phone ${name}`])
      if (!parties.has(key)) parties.set(key, party);
  }
  contacts.forEach(add);
  const find = ({ party, phone }: ParsedBill) =>
    phone
      ? (parties.get(`phone ${phoneKey(phone)}`) ?? parties.get(`no phone ${partyKey(party)}`))
      : parties.get(`name ${partyKey(party)}`);
  return { add, find };
}
