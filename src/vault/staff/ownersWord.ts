import { type BankAccount, type Business, EMPTY_BUSINESS } from "@/store/records/business";
import type { BusinessDocument } from "@/store/records/document";
import type { Staff } from "@/store/records/staff";
import { OWNERS_LOGIN, OWNERS_PAY, OWNERS_PROFILE } from "@/store/ownersFields";
import { changeEach } from "@/base/lists";
import { type Fields, isFields } from "../journal/journalOps";
import { deepEqual } from "../journal/merge3";

/** All in which the owner has the last word. */
export type Books = Pick<BusinessDocument, "business" | "staff">;
export type Word = Business["ownersWord"];

/** How the owner knows the fields of the profile. */
const NAMES: Record<(typeof OWNERS_PROFILE)[number], string> = {
  upiId: "UPI ID",
  upiName: "UPI name",
  qrImage: "payment QR",
  bankAccounts: "bank account",
  bankName: "bank account",
  bankAccount: "bank account",
  bankIfsc: "bank account",
  bankBranch: "bank account",
  gstin: "GSTIN",
  gstStatus: "GST status",
  smtpPass: "mailbox password",
  recoveryMethod: "PIN recovery",
  securityQuestion: "PIN recovery",
  recoveryEmail: "PIN recovery",
};

// Each kind of thing has an ending of its own: whoever chooses an id can make none pass for another.
const ACCOUNT = " account";
const accountName = ({ id }: BankAccount) => id + ACCOUNT;
const loginName = ({ id }: Staff) => `${id} login`;
const PAY = " pay";
const payName = ({ id }: Staff) => id + PAY;

/** What a member has of whom the owner has said nothing. */
const UNSAID = {
  loginEmail: "",
  perms: [],
  status: "active",
  salary: 0,
  salaryType: "monthly",
  formerPay: undefined,
  payMethod: "upi",
  payHandle: "",
} satisfies Partial<Staff>;

/** What a member has of these fields, and of those that only a newer release has put into the owner's `word` of them. */
function said(member: Staff, fields: readonly (keyof typeof UNSAID)[], word: unknown) {
  const [has, unsaid]: Fields[] = [{ ...member }, UNSAID];
  const names = new Set([...fields, ...Object.keys(Object(word))]);
  const set = [...names].filter((field) => has[field] && !deepEqual(has[field], unsaid[field]));
  return set.length > 0 ? Object.fromEntries(set.map((field) => [field, has[field]])) : undefined;
}

/** Somebody else may have written anything there. */
const accountsIn = ({ bankAccounts }: Business): BankAccount[] =>
  Array.isArray(bankAccounts) ? bankAccounts.filter(isFields) : [];

/** Each thing that only the owner sets, under a name of its own, as it is in these books. */
function thingsIn({ business, staff }: Books): Map<string, unknown> {
  const { ownersWord: word = {} } = business;
  const things = new Map<string, unknown>();
  for (const field of OWNERS_PROFILE) if (field !== "bankAccounts") things.set(field, business[field] || undefined);
  for (const account of accountsIn(business)) things.set(accountName(account), account);
  for (const member of staff) {
    things.set(loginName(member), said(member, OWNERS_LOGIN, word[loginName(member)]?.v));
    things.set(payName(member), said(member, OWNERS_PAY, word[payName(member)]?.v));
  }
  return things;
}

/** What the owner has last said of each thing, out of two accounts of it. */
export function laterWord(one: Word, other: Word): Word {
  if (!one || !other) return one ?? other;
  const isLater = ([name, said]: [string, (typeof other)[string]]) => {
    const known = one[name];
    return !known || said.at > known.at || (said.at === known.at && JSON.stringify(said) > JSON.stringify(known));
  };
  const later = Object.entries(other).filter(isLater);
  return later.length > 0 ? { ...one, ...Object.fromEntries(later) } : one;
}

/**
 * The profile with all that the owner has set in his books since they were as `before`; null when that is known. It is
 * his word alone: what others do comes into these books only as he has it.
 */
export function heardFrom(before: Books, books: Books): Business | null {
  const { ownersWord: word = {} } = books.business;
  const things = thingsIn(books);
  const gone = [...thingsIn(before).keys()].filter((name) => !things.has(name) && word[name]?.v && !word[name].gone);
  const isNew = (name: string) => Boolean(word[name]?.gone) || !deepEqual(things.get(name), word[name]?.v);
  const news = [...[...things.keys()].filter(isNew), ...gone];
  if (news.length === 0) return null;
  // What is merely found in books without his word gives way to any word of his.
  const now = before === books ? 0 : Date.now();
  const said = news.map((name) => {
    const at = Math.max(now, (word[name]?.at ?? 0) + 1);
    // The pay of a deleted member counts again if a change of another device brings him back.
    if (!things.has(name)) return [name, name.endsWith(PAY) ? { ...word[name], at, gone: true } : { at }];
    const v = things.get(name);
    return [name, v === undefined ? { at } : { at, v }];
  });
  return { ...books.business, ownersWord: { ...word, ...Object.fromEntries(said) } };
}

/**
 * Books with everything as the owner has last set it, and the names of what was not. His `own` books of before have the
 * members whom somebody else has deleted. They also stand in for his word, which somebody may have taken away on its way
 * to a new device of his; staff do not know it.
 */
export function asOwnerSaid<T extends object>(books: T, own?: Books): { books: T; wrong: string[] } {
  const { business, staff } = books as unknown as Books;
  const word = business?.ownersWord ?? (own && ((heardFrom(own, own) ?? own.business).ownersWord ?? {}));
  if (!word) return { books, wrong: [] };
  const wrong = new Set<string>();

  const profile: Record<string, unknown> = { ...business };
  for (const field of OWNERS_PROFILE)
    if (field !== "bankAccounts" && !deepEqual(business[field] || undefined, word[field]?.v)) {
      profile[field] = word[field]?.v ?? EMPTY_BUSINESS[field];
      wrong.add(NAMES[field]);
    }
  const named = Object.keys(word).filter((name) => name.endsWith(ACCOUNT));
  const names = new Set([...accountsIn(business).map(accountName), ...named]);
  const accounts = [...names].flatMap((name) => word[name]?.v ?? []);
  if (!deepEqual(accounts, business.bankAccounts ?? [])) {
    profile.bankAccounts = accounts;
    wrong.add(NAMES.bankAccounts);
  }

  const right = wrong.size > 0 ? profile : business;

  const isThere = (name: string) => word[name]?.v !== undefined && !word[name].gone;
  const ids = new Set(staff.map(({ id }) => id));
  // Whom the owner pays or lets in, only he deletes.
  const deleted = (own?.staff ?? []).filter(
    (member) => !ids.has(member.id) && (isThere(loginName(member)) || isThere(payName(member))),
  );
  const members = changeEach([...staff, ...deleted], (member) => {
    const [login, pay] = [word[loginName(member)]?.v, word[payName(member)]?.v];
    const isRight =
      deepEqual(said(member, OWNERS_LOGIN, login), login) && deepEqual(said(member, OWNERS_PAY, pay), pay);
    if (isRight && ids.has(member.id)) return member;
    wrong.add(`login, rights or pay of ${member.name}`);
    return { ...member, ...UNSAID, ...(login as object), ...(pay as object) };
  });
  return {
    books: wrong.size > 0 ? { ...books, business: right, staff: members } : books,
    wrong: business.ownersWord ? [...wrong] : [],
  };
}

/** What the owner has to hear when others' changes touch what is his to set. */
export function ownersWarnings(before: object, after: object): string[] {
  const { wrong } = asOwnerSaid(after, before as Books);
  return wrong.length > 0 ? [putBack(wrong)] : [];
}

export const putBack = (wrong: string[]): string =>
  `Changed elsewhere, and put back as you had last set it: ${wrong.join(", ")}.`;
