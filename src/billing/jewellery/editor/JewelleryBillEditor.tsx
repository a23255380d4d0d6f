import { Plus } from "lucide-react";
import { useCallback, useMemo, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { inOneLine } from "@/base/dotted";
import { numberOf } from "@/base/figures";
import { changeById, dropById } from "@/base/lists";
import { billDays } from "@/base/typed";
import { BillSheet, BillTotal } from "@/kit/BillSheet";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { DateField } from "@/kit/DateField";
import { FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { Unsaved } from "@/kit/Unsaved";
import { useScans } from "@/kit/useScans";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { showGstinOnDocs, showGstOnDocs } from "@/store/gst/gst";
import { deriveSaleTotals } from "@/store/jewellery/totals";
import type { JewelleryConfig, JewellerySale } from "@/store/records/jewellery";
import { deviceSeries, nextInvoiceNo } from "@/store/sales/numbering";
import { platform, useBiz } from "@/store/useBiz";
import { paidHow } from "../../shared/payModes";
import { gstinMissing } from "../../shared/taxSplit";
import { useBuyerQuestion } from "../../shared/useBuyerQuestion";
import { usePartyHolder } from "../../shared/usePartyHolder";
import { boughtBy, boughtByTyped } from "../../shared/whoBuys";
import { BillSummary } from "./BillSummary";
import { CustomerPart } from "./CustomerPart";
import { ExchangePart } from "./ExchangePart";
import {
  billOf,
  blankJewelleryDraft,
  type DraftLine,
  draftOf,
  hasGst,
  type JewelleryDraft,
  newLine,
  whatIsMissing,
  withHisTax,
  withTag,
} from "./jewelleryDraft";
import { JewelleryLineCard } from "./JewelleryLineCard";
import { PaymentsPart } from "./PaymentsPart";
import { saveJewelleryDraft } from "./saveDraft";
import "./editor.css";

const { partiesOf, itemByCode } = useBiz.books;

/** What follows the saving. */
type Intent = "print" | "save" | "share";

interface EditorProps {
  /** The saved bill that is changed; none for a new one. */
  editing?: JewellerySale;
  config: JewelleryConfig;
  onClose: () => void;
  /** The bill is on the disk. */
  onStored: (sale: JewellerySale, intent: Intent) => void;
}

/** The sheet in which a jewellery bill is made or changed. */
export function JewelleryBillEditor({ editing, config, onClose, onStored }: EditorProps) {
  const t = useT();
  const [isTaxed] = useState(() => hasGst(useBiz.getState(), editing));
  const business = useBiz((state) => state.business);
  const gst = showGstOnDocs(business) || isTaxed;
  const [opened] = useState(() => editing && draftOf(editing, useBiz.getState().contacts));
  const today = useToday();
  // A sheet that stood open overnight is not to sell at yesterday's rate.
  const blank = useMemo(() => blankJewelleryDraft(config, gst, today), [config, gst, today]);
  const first = opened ?? blank;
  const [isInvoiced] = useState(() => useBiz.getState().invoices.some(({ id }) => id === editing?.invoiceId));
  const [typed, setTyped] = useState<JewelleryDraft>();
  const draft = typed ?? first;
  const setDraft = useCallback(
    (next: (before: JewelleryDraft) => JewelleryDraft) =>
      setTyped((before) => {
        const now = next(before ?? first);
        // Leaving a field types nothing.
        return now === first ? before : now;
      }),
    [first],
  );
  const change = (fields: Partial<JewelleryDraft>) => setDraft((before) => ({ ...before, ...fields }));
  // These stay the same from key to key, so that only the line typed in is drawn again.
  const changeLine = useCallback(
    (line: DraftLine) => setDraft((before) => ({ ...before, lines: changeById(before.lines, line.id, () => line) })),
    [setDraft],
  );
  const removeLine = useCallback(
    (id: string) => setDraft((before) => ({ ...before, lines: dropById(before.lines, id) })),
    [setDraft],
  );

  const { book, busy } = useBooking();
  const no = useHeld(useNextNumber(), busy);
  const { lines, ownSplit: taxType } = draft;
  const totals = deriveSaleTotals(billOf(draft));
  const paidModes = draft.payments.filter(({ amount }) => numberOf(amount) > 0).map(({ mode }) => mode);
  /** The buyer of a saved bill stays as he was, unless he is typed over. */
  const isBuyerTyped = draft.billTo !== first.billTo || draft.phone !== first.phone;
  const isOwed = totals.due > 0;
  const asked = useBuyerQuestion(isBuyerTyped || !draft.custId ? draft : undefined, isOwed);
  const contacts = useBiz((state) => state.contacts);
  usePartyHolder(isBuyerTyped ? draft.party : undefined, contacts, (party) =>
    setDraft((before) =>
      party ? withHisTax(before, boughtBy(before, { party }), business.gstin) : { ...before, party },
    ),
  );
  // First, so that nobody types a whole bill before hearing of it.
  const missing = gstinMissing(business) || whatIsMissing(draft, editing, business.gstin);
  /** The bill for the party that is typed. */
  const settled = (bill: JewelleryDraft) =>
    isBuyerTyped ? withHisTax(bill, boughtByTyped(bill, partiesOf), business.gstin) : bill;

  const sheet = useRef<HTMLDivElement>(null);
  useScans(sheet, {
    knows: (code) => itemByCode(code) !== undefined || lines.some((line) => line.code === code),
    remember: () => () => setTyped(typed),
    onCode(code) {
      const fresh = newLine(config, isTaxed, lines[0]);
      const isThere = lines.some((line) => line.code === code);
      if (isThere) toast(`${code} is on the bill already.`, "err");
      else flushSync(() => change({ lines: withTag(lines, code, { fresh, item: itemByCode(code) }) }));
      sheet.current?.querySelector<HTMLInputElement>(`[data-tag="${CSS.escape(code)}"] [data-field=grossWt]`)?.focus();
    },
  });

  const save = (intent: Intent) => {
    if (!missing && asked.isOpen) return asked.ask();
    book({
      write: () => !missing && saveJewelleryDraft(useBiz.getState, settled(draft), editing),
      close: onClose,
      stored: (sale) => onStored(sale, intent),
    });
  };
  useShortcut("form.save", () => save("save"));
  const lesserSave = (intent: Intent, label: string) => (
    <Btn tone="ghost" className="grow" disabled={Boolean(missing) || busy} onClick={() => save(intent)}>
      {label}
    </Btn>
  );

  return (
    <Modal
      open
      size="full"
      title={editing ? "Edit jewellery sale" : "New jewellery sale"}
      onClose={onClose}
      closeButton={{ "aria-label": "Close without saving", onClick: onClose }}
    >
      <Unsaved draft={{ typed }} busy={busy} question="Discard this bill?" />
      <BillSheet
        ref={sheet}
        className="jewellery-bill"
        sums={
          <>
            <BillSummary totals={totals} gst={gst} />
            <ExchangePart draft={draft} change={change} config={config} worth={totals.oldGoldValue} />
            <PaymentsPart draft={draft} change={change} due={totals.due} />
            <TextField label="Note (prints on the bill)" value={draft.note} onChange={(note) => change({ note })} />
          </>
        }
        foot={
          <FormFoot
            label={busy ? "Saving…" : editing ? "Save changes & print" : "Save & print bill"}
            disabled={Boolean(missing)}
            busy={busy}
            onSave={() => save("print")}
          >
            {missing && <output className="small span-all">{missing}</output>}
            <div className="span-all flex gap-2">
              {lesserSave("save", editing ? "Save changes" : "Save only")}
              {!editing && lesserSave("share", "Save & share")}
            </div>
            <BillTotal
              label="Payable"
              value={totals.payable}
              pay={paidHow(t, totals.due, paidModes)}
              warns={totals.nonCashOverpaid > 0}
            />
          </FormFoot>
        }
      >
        <FormGrid columns={4}>
          <p className="small span-half self-center">
            {inOneLine(
              editing
                ? isInvoiced && "Saving will also update this bill’s linked invoice."
                : `Bill no ${no} · auto-generated on save`,
              !gst && `GST off — ${showGstinOnDocs(business) ? "composition dealer" : "business not registered"}`,
            )}
          </p>
          <DateField
            label={t("date")}
            aria-label="Bill date"
            value={draft.date}
            {...billDays()}
            onChange={(date) => change({ date })}
          />
          <TextField
            label={t("time")}
            aria-label="Bill time"
            type="time"
            value={draft.time}
            onChange={(time) => change({ time })}
          />
        </FormGrid>
        <CustomerPart {...{ draft, setDraft, gst, asked }} onLeave={() => setDraft(settled)} />
        <section>
          <SectionHead
            title={`Items (${lines.length})`}
            action={
              <Btn tone="ghost" onClick={() => change({ lines: [...lines, newLine(config, isTaxed, lines[0])] })}>
                <Plus />
                {t("inv_add_item")}
              </Btn>
            }
          />
          <ol className="rows">
            {lines.map((line) => (
              <JewelleryLineCard
                key={line.id}
                {...{ line, taxType, config, gst }}
                onChange={changeLine}
                onRemove={lines.length > 1 ? removeLine : undefined}
              />
            ))}
          </ol>
        </section>
      </BillSheet>
    </Modal>
  );
}

const useNextNumber = () =>
  useBiz((state) => nextInvoiceNo(state, deviceSeries(platform.storage, state.activeBizId)).no);
