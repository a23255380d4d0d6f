import { expect, it } from "vitest";
import { EMPTY_BUSINESS, type BankAccount, type Business } from "@/store/records/business";
import { getEffectiveBankAccounts, resolveInvoiceBankAccount, syncDefaultBankToLegacy } from "./bankAccounts";

const account = (id: string, isDefault = false): BankAccount => ({
  id,
  bankName: `Bank ${id}`,
  accountNumber: "30012345678",
  ifsc: "SBIN0001234",
  isDefault,
});
const business = (fields: Partial<Business>): Business => ({ ...EMPTY_BUSINESS, name: "Titli Traders", ...fields });

it.each([
  ["the one a bill names", [account("a", true), account("b")], "b", "b"],
  ["the default for a deleted one", [account("a"), account("b", true)], "gone", "b"],
  ["the first without a default", [account("a"), account("b")], undefined, "a"],
  ["none without accounts", [], "a", undefined],
])("prints a bank account: %s", (_, bankAccounts, named, printed) => {
  expect(resolveInvoiceBankAccount(business({ bankAccounts }), named)?.id).toBe(printed);
});

it("reads the single account of an older business, but not a branch alone", () => {
  const [old] = getEffectiveBankAccounts(business({ bankAccounts: [], bankAccount: "123", upiId: "titli@upi" }));
  expect(old).toMatchObject({ id: "default_legacy", bankName: "Bank", accountHolder: "Titli Traders", ifsc: "" });
  expect(getEffectiveBankAccounts(business({ bankBranch: "Karol Bagh" }))).toEqual([]);
});

it("keeps the older fields in step with the default account", () => {
  expect(syncDefaultBankToLegacy([account("a"), account("b", true)])).toMatchObject({ bankName: "Bank b" });
  expect(syncDefaultBankToLegacy([])).toEqual({ bankName: "", bankAccount: "", bankIfsc: "", bankBranch: "" });
});
