import { uid } from "@/base/ids";
import { getEffectiveBankAccounts, syncDefaultBankToLegacy } from "@/documents/invoice/bankAccounts";
import type { BankAccount, Business } from "@/store/records/business";

/** What is typed into the dialog. Without an id it is a new account. */
export type BankDraft = Required<Omit<BankAccount, "id">> & { id?: string };

export const noBlanks = (text: string) => text.replace(/\s/g, "");
export const cleanIfsc = (text: string) => noBlanks(text).toUpperCase();

/** The dialog's first entries: those of an account, or for a new one what the profile knows. */
export function bankDraftOf(business: Business, account?: BankAccount): BankDraft {
  return {
    id: account?.id,
    bankName: account?.bankName ?? "",
    accountNumber: account?.accountNumber ?? "",
    ifsc: account?.ifsc ?? "",
    branch: account?.branch ?? "",
    accountHolder: account?.accountHolder || business.legalName || business.name,
    upiId: (account ?? business).upiId ?? "",
    isDefault: account ? account.isDefault === true : getEffectiveBankAccounts(business).length === 0,
  };
}

/** Why the account cannot be saved; empty when it can. */
export function bankFault({ bankName, accountNumber, ifsc }: BankDraft): string {
  if (!bankName.trim()) return "Please enter the bank name.";
  if (!accountNumber.trim()) return "Please enter the account number.";
  if (!ifsc.trim()) return "Please enter the IFSC code.";
  return cleanIfsc(ifsc).length < 8 ? "IFSC code is invalid (usually 11 characters, e.g. HDFC0001234)." : "";
}

/** The change of the profile that adds or edits an account. Unticking the box moves no default. */
export function withAccount(accounts: readonly BankAccount[], draft: BankDraft) {
  const optional = (["branch", "accountHolder", "upiId"] as const).map((name) => [name, draft[name].trim()] as const);
  const saved: BankAccount = {
    id: draft.id ?? uid("bank", 3),
    bankName: draft.bankName.trim(),
    accountNumber: noBlanks(draft.accountNumber),
    ifsc: cleanIfsc(draft.ifsc),
    ...Object.fromEntries(optional.filter(([, text]) => text)),
  };
  const at = accounts.findIndex(({ id }) => id === saved.id);
  const next = at < 0 ? [...accounts, saved] : accounts.with(at, saved);
  return withDefault(next, draft.isDefault ? saved.id : defaultId(accounts));
}

/** The change of the profile that removes an account. */
export function withoutAccount(accounts: readonly BankAccount[], id: string) {
  const left = accounts.filter((account) => account.id !== id);
  return withDefault(left, defaultId(left));
}

/** The change of the profile after which one account is the default: this one, else the first. */
export function withDefault(accounts: readonly BankAccount[], id = accounts[0]?.id) {
  const bankAccounts = accounts.map((account) => ({ ...account, isDefault: account.id === id }));
  return { bankAccounts, ...syncDefaultBankToLegacy(bankAccounts) };
}

const defaultId = (accounts: readonly BankAccount[]) => accounts.find((account) => account.isDefault)?.id;
