import { expect, it } from "vitest";
import { getEffectiveBankAccounts } from "@/documents/invoice/bankAccounts";
import { type Business, EMPTY_BUSINESS } from "@/store/records/business";
import { type BankDraft, bankDraftOf, bankFault, withAccount, withDefault, withoutAccount } from "./bankList";

const SHOP: Business = { ...EMPTY_BUSINESS, name: "Sri Traders", upiId: "sri@upi" };
const typed = (fields: Partial<BankDraft>): BankDraft => ({
  ...bankDraftOf(SHOP),
  bankName: "HDFC Bank",
  accountNumber: "501001",
  ifsc: "HDFC0001234",
  isDefault: false,
  ...fields,
});
const defaults = ({ bankAccounts }: ReturnType<typeof withDefault>) =>
  bankAccounts.filter((account) => account.isDefault).map((account) => account.bankName);

it.each([
  [{ bankName: " ", accountNumber: "" }, "Please enter the bank name."],
  [{ accountNumber: "", ifsc: "" }, "Please enter the account number."],
  [{ ifsc: "" }, "Please enter the IFSC code."],
  [{ ifsc: "hdfc 000" }, "IFSC code is invalid (usually 11 characters, e.g. HDFC0001234)."],
  [{ ifsc: "hdfc0001" }, ""],
])("judges %o", (fields, fault) => expect(bankFault(typed(fields))).toBe(fault));

it("stores the first account tidied, as the default, and in the older fields too", () => {
  const draft = typed({ bankName: " HDFC Bank ", accountNumber: "50 10 01", ifsc: "hdfc 0001234", branch: " " });
  expect(withAccount([], draft)).toStrictEqual({
    bankAccounts: [
      {
        id: expect.stringMatching(/^bank_[a-z0-9]{11}$/),
        bankName: "HDFC Bank",
        accountNumber: "501001",
        ifsc: "HDFC0001234",
        accountHolder: "Sri Traders",
        upiId: "sri@upi",
        isDefault: true,
      },
    ],
    bankName: "HDFC Bank",
    bankAccount: "501001",
    bankIfsc: "HDFC0001234",
    bankBranch: "",
  });
});

it("keeps exactly one default through every change", () => {
  const one = withAccount([], typed({ id: "a" }));
  const two = withAccount(one.bankAccounts, typed({ id: "b", bankName: "SBI", branch: "Fort", isDefault: true }));
  expect([defaults(two), two.bankName, two.bankBranch]).toEqual([["SBI"], "SBI", "Fort"]);
  const three = withAccount(two.bankAccounts, typed({ id: "c", bankName: "Axis" }));
  expect(defaults(three)).toEqual(["SBI"]);

  const unticked = withAccount(three.bankAccounts, typed({ id: "b", bankName: "State Bank" }));
  expect(unticked.bankAccounts.map(({ id }) => id)).toEqual(["a", "b", "c"]);
  expect([defaults(unticked), unticked.bankBranch]).toEqual([["State Bank"], ""]);

  expect(defaults(withDefault(three.bankAccounts, "c"))).toEqual(["Axis"]);
  expect(defaults(withoutAccount(three.bankAccounts, "a"))).toEqual(["SBI"]);
  expect(defaults(withoutAccount(three.bankAccounts, "b"))).toEqual(["HDFC Bank"]);
  const none = { bankAccounts: [], bankName: "", bankAccount: "", bankIfsc: "", bankBranch: "" };
  expect(withoutAccount(one.bankAccounts, "a")).toEqual(none);
});

it("turns the account of an older profile into a list, under its id", () => {
  const older = { ...SHOP, bankAccount: "7788", bankIfsc: "SBIN0000300" };
  const accounts = getEffectiveBankAccounts(older);
  const { bankAccounts } = withAccount(accounts, { ...bankDraftOf(older, accounts[0]), branch: "Fort" });
  expect(bankAccounts).toMatchObject([{ id: "default_legacy", bankName: "Bank", branch: "Fort", isDefault: true }]);
});
