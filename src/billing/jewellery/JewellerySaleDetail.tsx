import { MessageCircle, Printer } from "lucide-react";
import { fmtDate, todayISO } from "@/base/dates";
import { dotted, inOneLine } from "@/base/dotted";
import { numberOf, type Typed } from "@/base/figures";
import { inr, round2 } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { DetailLine, DetailSheet } from "@/kit/DetailSheet";
import { FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Money } from "@/kit/Money";
import { PartyName } from "@/kit/PartyName";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { onFirstClick } from "@/kit/onFirstClick";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { billNumber } from "@/store/jewellery/lines";
import { deriveSaleTotals, jewelleryLineTotals } from "@/store/jewellery/totals";
import type { JewelleryLine, JewellerySale } from "@/store/records/jewellery";
import type { TaxType } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { statusTone } from "../shared/jewelleryStatus";
import { billTime } from "./billList";
import { printJewelleryBill } from "./jewelleryPapers";
import { Figure, JEWELLERY_PAY_MODES, SummaryRow, WordField } from "./parts";

interface DetailProps {
  sale: JewellerySale;
  /** Its PDF is being made. */
  isSharing: boolean;
  onEdit: () => void;
  onShare: () => void;
  onClose: () => void;
}

/** One bill with its pieces and payments, and all that can be done with it. */
export function JewellerySaleDetail({ sale, isSharing, onEdit, onShare, onClose }: DetailProps) {
  const t = useT();
  const setStatus = useBiz((state) => state.setJewellerySaleStatus);
  const totals = deriveSaleTotals(sale);
  const { invoiceTotal, oldGoldValue, advance, payable, excessExchangeCredit: owed, paid, due, change } = totals;
  const isCancelled = sale.status === "cancelled";
  const restored = due > 0 ? "unpaid" : "paid";

  const settlement = (
    <>
      <div className="sums">
        <SummaryRow label="Invoice total" value={invoiceTotal} look="bold" />
        {oldGoldValue > 0 && <SummaryRow label="Old gold" value={-oldGoldValue} />}
        {advance > 0 && <SummaryRow label={t("st_advance")} value={-advance} />}
        <SummaryRow label="Payable" value={payable} look="bold" />
        {owed > 0 && <SummaryRow label="Store credit / Refund" value={owed} look="bold" />}
        <SummaryRow label={t("paid")} value={paid} />
        <SummaryRow label={change > 0 ? "Change returned" : "Balance due"} value={change || due} look="total" />
      </div>
      {sale.payments.length > 0 && (
        <section>
          <SectionHead title="Payments" />
          <ul className="rows">
            {sale.payments.map(({ id, date, mode, ref, amount }) => (
              <DetailLine key={id} title={inOneLine(fmtDate(date), mode, ref)}>
                <Money value={amount} />
              </DetailLine>
            ))}
          </ul>
        </section>
      )}
      {due > 0 && !isCancelled && <RecordPayment saleId={sale.id} due={due} />}
    </>
  );
  const actions = (
    <div className="flex flex-1 flex-wrap gap-2 max-sm:*:grow">
      <Btn tone="ghost" onClick={onEdit}>
        {t("edit")}
      </Btn>
      <Btn
        tone="ghost"
        className="sm:me-auto"
        onClick={onFirstClick(() => setStatus(sale.id, isCancelled ? restored : "cancelled"))}
      >
        {isCancelled ? t("iv_restore") : "Cancel bill"}
      </Btn>
      <div className="flex gap-2 max-sm:w-full max-sm:*:grow">
        <Btn tone="ghost" disabled={isSharing} onClick={onShare}>
          <MessageCircle />
          {isSharing ? "Preparing PDF…" : "WhatsApp PDF"}
        </Btn>
        <Btn onClick={() => printJewelleryBill(sale)}>
          <Printer />
          {t("print")}
        </Btn>
      </div>
    </div>
  );

  return (
    <Modal open size="lg" title="Jewellery sale" onClose={onClose}>
      <DetailSheet past={settlement} actions={actions}>
        <header className="flex items-start justify-between gap-3">
          <div>
            <b>
              <PartyName of={sale}>{sale.customer}</PartyName>
            </b>
            <p className="small">{dotted([billTime(sale), billNumber(sale)])}</p>
          </div>
          <Badge tone={statusTone(sale.status)}>{sale.status}</Badge>
        </header>
        <ul className="rows">
          {sale.lines.map((line) => (
            <SoldPiece key={line.id} line={line} taxType={sale.taxType} />
          ))}
        </ul>
      </DetailSheet>
    </Modal>
  );
}

function SoldPiece({ line, taxType }: { line: JewelleryLine; taxType: TaxType }) {
  const { netWt, makingCharge, stoneValue, total } = jewelleryLineTotals(line, taxType);
  const metal = `${line.metal} ${line.purity}`;
  const facts = dotted([
    metal,
    `${netWt} g × ${inr(line.metalRate)}/g`,
    `making ${inr(makingCharge)}`,
    stoneValue !== 0 && `stone ${inr(stoneValue)}`,
    `GST ${line.gstRate}%`,
  ]);
  return (
    <DetailLine title={<b>{line.name || metal}</b>} sub={facts}>
      <Money value={total} />
    </DetailLine>
  );
}

function RecordPayment({ saleId, due }: { saleId: string; due: number }) {
  const t = useT();
  const { book, busy } = useBooking();
  const offered = useHeld(Math.round(due), busy);
  const { draft, change, field } = useDraft({ amount: "offered" as Typed | "offered", mode: "Cash", ref: "" });
  // Until something is typed, the field follows what is paid on other devices.
  const typed = draft.amount === "offered" ? offered : draft.amount;
  const amount = round2(numberOf(typed));
  const write = () => {
    const ref = draft.ref.trim();
    useBiz
      .getState()
      .recordJewelleryPayment(saleId, { date: todayISO(), amount, mode: draft.mode, ...(ref && { ref }) });
    return true;
  };
  return (
    <section>
      <Unsaved draft={draft} busy={busy} question="Discard this payment?" />
      <SectionHead title="Record payment" />
      <FormGrid>
        <Figure label={t("amount")} value={typed} onChange={(value) => change({ amount: value })} />
        <WordField label={t("mode_word")} words={JEWELLERY_PAY_MODES} {...field("mode")} />
        <TextField label="" aria-label="Ref" placeholder="Ref" autoComplete="off" {...field("ref")} />
        <Btn
          tone="ghost"
          disabled={amount <= 0}
          busy={busy}
          // Were the amount to stay in its field, another press would take the money twice.
          onClick={() => book({ write, reset: () => change({ amount: undefined, ref: "" }) })}
        >
          {t("add")}
        </Btn>
      </FormGrid>
    </section>
  );
}
