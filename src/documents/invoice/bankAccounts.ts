import type { BankAccount, Business } from "@/store/records/business";

/** The bank accounts of a business; one that never listed any may still have an account in the older fields. */
export function getEffectiveBankAccounts(business: Business): readonly BankAccount[] {
  if (business.bankAccounts?.length) return business.bankAccounts;
  if (!business.bankAccount && !business.bankName && !business.bankIfsc) return [];
  return [
    {
      id: "default_legacy",
      bankName: business.bankName || "Bank",
      accountNumber: business.bankAccount ?? "",
      ifsc: business.bankIfsc ?? "",
      branch: business.bankBranch ?? "",
      accountHolder: business.legalName || business.name || "",
      upiId: business.upiId || "",
      isDefault: true,
    },
  ];
}

/** The account that a bill prints: the one it names, else the default one. */
export function resolveInvoiceBankAccount(business: Business, id?: string): BankAccount | undefined {
  const accounts = getEffectiveBankAccounts(business);
  return accounts.find((account) => id && account.id === id) ?? defaultOf(accounts);
}

/** The default account as the older fields hold it, to be saved along with a changed list. */
export function syncDefaultBankToLegacy(accounts: readonly BankAccount[]) {
  const account = defaultOf(accounts);
  return {
    bankName: account?.bankName ?? "",
    bankAccount: account?.accountNumber ?? "",
    bankIfsc: account?.ifsc ?? "",
    bankBranch: account?.branch ?? "",
  };
}

const defaultOf = (accounts: readonly BankAccount[]) => accounts.find((account) => account.isDefault) ?? accounts[0];
