import { Landmark, Pencil, Plus, Trash2 } from "lucide-react";
import { useState } from "react";
import { getEffectiveBankAccounts } from "@/documents/invoice/bankAccounts";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import type { BankAccount } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";
import { BankDialog } from "./BankDialog";
import { type BankDraft, bankDraftOf, withAccount, withDefault, withoutAccount } from "./bankList";

/** The bank accounts that bills print for transfers. */
export function BankCard() {
  const business = useBiz((state) => state.business);
  const setBusiness = useBiz((state) => state.setBusiness);
  const [opened, setOpened] = useState<BankDraft | null>(null);
  const accounts = getEffectiveBankAccounts(business);
  const open = (account?: BankAccount) => setOpened(bankDraftOf(business, account));

  return (
    <SettingCard
      icon={<Landmark />}
      title={`Bank accounts (${accounts.length})`}
      sub="Printed on GST bills for direct RTGS/NEFT/IMPS bank transfer. Multiple accounts supported."
      action={
        <button type="button" className="more" onClick={() => open()}>
          + Add bank
        </button>
      }
    >
      {accounts.length === 0 ? (
        <div className="grid justify-items-center gap-1 border-t pt-4 text-center">
          <b>No bank account added yet.</b>
          <p className="small">Add your business bank account so customers can pay directly via bank transfer.</p>
          <Btn tone="ghost" className="mt-2" onClick={() => open()}>
            <Plus />
            Add bank account
          </Btn>
        </div>
      ) : (
        <ul className="rows profile-list">
          {accounts.map((account) => (
            <li key={account.id} className="row flex-wrap gap-y-0">
              <AccountFacts account={account} />
              <span className="ms-auto flex items-center gap-1">
                {!account.isDefault && (
                  <Btn tone="quiet" onClick={() => setBusiness(withDefault(accounts, account.id))}>
                    Set as default
                  </Btn>
                )}
                <Btn tone="icon" aria-label="Edit bank account" onClick={() => open(account)}>
                  <Pencil />
                </Btn>
                <Btn
                  tone="icon"
                  aria-label="Delete bank account"
                  onClick={() => setBusiness(withoutAccount(accounts, account.id))}
                >
                  <Trash2 />
                </Btn>
              </span>
            </li>
          ))}
        </ul>
      )}
      {opened && (
        <BankDialog
          start={opened}
          onSave={(draft) => setBusiness(withAccount(accounts, draft))}
          onClose={() => setOpened(null)}
        />
      )}
    </SettingCard>
  );
}

function AccountFacts({ account }: { account: BankAccount }) {
  const { bankName, accountNumber, isDefault, ifsc, branch, accountHolder, upiId } = account;
  const facts = Object.entries({ IFSC: ifsc, Branch: branch, Beneficiary: accountHolder, UPI: upiId });
  return (
    <span className="grow basis-64 wrap-anywhere">
      <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <b>{bankName}</b>
        <span>A/c: {accountNumber}</span>
        {isDefault && <Badge tone="green">Default for bills</Badge>}
      </span>
      <span className="small mt-1 flex flex-wrap gap-x-3">
        {facts.map(([name, value]) => value && <span key={name}>{`${name}: ${value}`}</span>)}
      </span>
    </span>
  );
}
