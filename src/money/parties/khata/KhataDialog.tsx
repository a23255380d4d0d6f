import { Printer, RefreshCw, Share2 } from "lucide-react";
import { useState } from "react";
import { cn } from "@/base/classNames";
import { inr } from "@/base/money";
import { firstPhone } from "@/base/phones";
import type { PayMode } from "@/billing/shared/payModes";
import { Btn } from "@/kit/Btn";
import { Form } from "@/kit/Form";
import { KhataTable } from "@/kit/KhataTable";
import { Modal } from "@/kit/Modal";
import { Money } from "@/kit/Money";
import { WarnNote } from "@/kit/Note";
import { PartyName } from "@/kit/PartyName";
import { PhoneInput } from "@/kit/PhoneInput";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { focusForKeys } from "@/kit/useDialog";
import { useT } from "@/language/useT";
import { PHONE_TAKEN, partyWithPhone } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { printStatement, sendStatement, type Statement } from "./khataPapers";
import { PartySettings } from "./PartySettings";
import { ReceiveForm } from "./ReceiveForm";
import { useAccount } from "./useKhata";
import "./khata.css";

const AGES = [
  ["0–30 d", "d0_30"],
  ["31–60 d", "d31_60"],
  ["61–90 d", "d61_90"],
  ["90+ d", "d90p"],
] as const;

interface KhataDialogProps {
  party: Contact;
  /** What it owes besides, on jewellery bills. */
  jewelleryDue: number;
  /** Opened by a salesman who sees his own parties only. */
  isScoped: boolean;
  mode: PayMode;
  onMode: (mode: PayMode) => void;
  onClose: () => void;
}

/** One party's khata: what it owes and since when, the payment being taken, every entry, its terms. */
export function KhataDialog({ party, jewelleryDue, isScoped, mode, onMode, onClose }: KhataDialogProps) {
  const t = useT();
  const account = useAccount(party);
  const { due, excess, ages, rows } = account;

  function close() {
    // A setting is saved when its field is left, and Escape leaves none.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    onClose();
  }

  return (
    <Modal
      open
      size="lg"
      title={
        <>
          <PartyName of={{ custId: party.id }}>{party.name}</PartyName> · khata
        </>
      }
      onClose={close}
    >
      <div className="khata bleed">
        <div className="khata-due">
          <p className="grid grow-999">
            <span className="cap">Balance due</span>
            <Money value={due} size="xl" className={due > 0 ? "neg" : undefined} />
          </p>
          <StatementButtons account={{ ...account, jewelleryDue }} />
          {!party.phone && <PhoneForm partyId={party.id} />}
        </div>
        <dl className="khata-ages">
          {AGES.map(([label, age]) => (
            <div key={age} className={cn(age === "d90p" && ages[age] > 0 && "is-late")}>
              <dt>{label}</dt>
              <dd className="money">{inr(ages[age])}</dd>
            </div>
          ))}
        </dl>
        {excess > 0 && (
          <WarnNote className="m-3">
            {inr(excess)} more was received than was owed. If a payment was entered twice, undo one in Activity Logs.
            {due > 0 && " If not, undo it and enter it again, so that it pays what is still due."}
          </WarnNote>
        )}
        {jewelleryDue > 0 && (
          <WarnNote className="m-3">
            {inr(jewelleryDue)} more is due on jewellery bills. Record that money at the Jewellery Counter, on the bill.
          </WarnNote>
        )}
        <ReceiveForm partyId={party.id} due={due} mode={mode} onMode={onMode} />
        <KhataTable label={t("ai_scr_khata")} rows={rows} empty="No bills yet." />
        <PartySettings party={party} isScoped={isScoped} />
      </div>
    </Modal>
  );
}

function StatementButtons({ account }: { account: Statement }) {
  const [isSending, setIsSending] = useState(false);
  function send() {
    if (isSending) return;
    setIsSending(true);
    void sendStatement(account).finally(() => setIsSending(false));
  }

  return (
    <div className="flex grow gap-2">
      <Btn tone="ghost" className="grow max-sm:px-3" busy={isSending} aria-disabled={isSending} onClick={send}>
        {isSending ? <RefreshCw className="spin" /> : <Share2 />}
        {isSending ? "Preparing PDF…" : "Send statement"}
      </Btn>
      <Btn tone="ghost" className="khata-print" aria-label="Print statement" onClick={() => printStatement(account)}>
        <Printer />
      </Btn>
    </div>
  );
}

function PhoneForm({ partyId }: { partyId: string }) {
  const [typed, setTyped] = useState("");
  const isWhole = typed.replace(/\D/g, "").length >= 10;
  function save() {
    const { contacts, crmUpdate } = useBiz.getState();
    if (partyWithPhone(contacts, typed)) return toast(PHONE_TAKEN, "err");
    crmUpdate("contacts", partyId, { phone: typed.trim() });
    // This form goes away, and the cursor would go with it.
    focusForKeys(document.querySelector<HTMLElement>("#khata-amt"));
  }

  return (
    <Form className="flex w-full flex-row gap-2" onSave={save}>
      <Unsaved draft={{ typed }} question="Discard this number?" />
      <PhoneInput
        aria-label="WhatsApp number"
        placeholder="WhatsApp number"
        reads={firstPhone}
        value={typed}
        onChange={setTyped}
      />
      <Btn type="submit" tone="ghost" className="flex-none" disabled={!isWhole}>
        Save number
      </Btn>
    </Form>
  );
}
