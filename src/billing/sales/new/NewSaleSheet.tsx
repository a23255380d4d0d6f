import { useRef, useState } from "react";
import { clockTime, todayISO } from "@/base/dates";
import { faultIn } from "@/base/figures";
import { billDays, dateFault } from "@/base/typed";
import { BillTotal } from "@/kit/BillSheet";
import { DateField } from "@/kit/DateField";
import { FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { WarnNote } from "@/kit/Note";
import { Switch } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { useBooking, useHeld } from "@/kit/useBooking";
import { Unsaved } from "@/kit/Unsaved";
import { useNewDay } from "@/kit/useNewDay";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { checkRecipes, type Shortage } from "@/store/profile/recipes";
import { expiredGoods, overStock } from "@/store/stock/inventory";
import { platform, useBiz } from "@/store/useBiz";
import { BuyerQuestion } from "../../shared/BuyerQuestion";
import { ExpiredNote } from "../../shared/ExpiredNote";
import { UdharNote } from "../../shared/UdharNote";
import { UnpricedNote } from "../../shared/UnpricedNote";
import { useNamedBuyer } from "../../shared/useNamedBuyer";
import { OwnerMoney } from "../OwnerMoney";
import { LookupPanel } from "../LookupPanel";
import { type SaleMode, SaleModeChoice } from "../SaleModeChoice";
import { AddLine } from "./AddLine";
import { earnedOn, goodByCode, soldGoods } from "./saleDraft";
import { SaleLineRow } from "./SaleLineRow";
import { ShortageDialog } from "./ShortageDialog";
import { useSaleLines } from "./useSaleLines";

/** Who buys and how they pay. */
export interface Buyer {
  customer: string;
  mode: SaleMode;
}

export const NEW_BUYER: Buyer = { customer: "", mode: "cash" };
const PRINT_AFTER = "salePrintAfter";

interface NewSaleSheetProps {
  start: Buyer;
  sellsGoods: boolean;
  /** Gets the buyer with whom the next sheet starts. */
  onClose: (kept: Buyer) => void;
  onReceipt: (saleId: string) => void;
}

/** The quick counter bill. */
export function NewSaleSheet({ start, sellsGoods, onClose, onReceipt }: NewSaleSheetProps) {
  const t = useT();
  const { book, busy } = useBooking();
  const business = useBiz((state) => state.business);
  const products = useHeld(
    useBiz((state) => state.products),
    busy,
  );
  const [head, setHead] = useState(() => ({ ...start, date: todayISO(), time: clockTime() }));
  const { lines, lookup, actions } = useSaleLines();
  const [shortages, setShortages] = useState<readonly Shortage[]>([]);
  const [printsAfter, setPrintsAfter] = useState(() => platform.storage.get(PRINT_AFTER) !== "0");

  const change = (patch: Partial<typeof head>) => setHead({ ...head, ...patch });
  useNewDay({ date: head.date, isBegun: lines.length > 0 }, (date) => change({ date, time: clockTime() }));
  const goods = soldGoods(lines);
  const over = overStock(goods.lines, products);
  const expired = expiredGoods(goods.lines, products, head.date);
  const fault = faultIn(lines.map(({ qty, price }) => [qty, price])) || dateFault(head.date, billDays());

  const { asked, customer, noted, ...who } = useNamedBuyer(head.customer, head.mode === "credit");
  const sell = () =>
    book({
      write: () => useBiz.getState().addSale({ ...head, ...goods, customer, ...noted() }),
      close: () => onClose(NEW_BUYER),
      stored: (saleId) => printsAfter && onReceipt(saleId),
    });
  const save = () => {
    if (busy || fault || goods.amount <= 0) return;
    if (asked.isOpen) return asked.ask();
    const { recipes, ingredients } = useBiz.getState();
    const short = business.workshop === "restaurant" ? checkRecipes(goods.lines, products, recipes, ingredients) : [];
    if (short.length > 0) setShortages(short);
    else sell();
  };
  useShortcut("form.save", save);

  const form = useRef<HTMLDivElement>(null);
  useScans(form, { knows: (code) => goodByCode(products, code) !== undefined, onCode: actions.scan });

  const leave = () => onClose(busy ? NEW_BUYER : { customer: head.customer, mode: head.mode });

  return (
    <Modal open title={t("new_sale")} onClose={leave}>
      <Unsaved draft={{ ...head, items: lines }} busy={busy} question="Discard this bill?" />
      <div ref={form} className="form">
        <FormGrid>
          <DateField label={t("date")} value={head.date} {...billDays()} onChange={(date) => change({ date })} />
          <TextField label={t("time")} type="time" value={head.time} onChange={(time) => change({ time })} />
          <TextField
            className="span-all"
            label={t("customer")}
            placeholder={t("walk_in")}
            autoComplete="off"
            value={head.customer}
            onChange={(customer) => change({ customer })}
          />
        </FormGrid>
        <section className="grid grid-cols-1 gap-2">
          <h3 className="cap">{t("items_tap")}</h3>
          {lookup && (
            <LookupPanel
              lookup={lookup}
              note={`Found by barcode ${lookup.code}. Not in your stock, so nothing comes off the shelf.`}
              onTake={actions.takeHit}
              onClose={actions.ignoreHit}
            />
          )}
          {lines.length === 0 ? (
            <p className="small">{t("bill_empty")}</p>
          ) : (
            <ul className="rows">
              {lines.map((line) => (
                <SaleLineRow key={line.key} line={line} actions={actions} />
              ))}
            </ul>
          )}
          <AddLine sellsGoods={sellsGoods} products={products} actions={actions} />
          {over.length > 0 && <OverStock over={over} />}
          <UnpricedNote lines={goods.lines} />
        </section>
        <SaleModeChoice value={head.mode} onChange={(mode) => change({ mode })} />
        <BuyerQuestion asked={asked} {...who} />
        <div className="flex items-center justify-between gap-3">
          {t("print_receipt_save")}
          <Switch
            label={t("print_receipt_save")}
            on={printsAfter}
            onChange={(on) => {
              setPrintsAfter(on);
              platform.storage.set(PRINT_AFTER, on ? "1" : "0");
            }}
          />
        </div>
        <FormFoot
          label={`${over.length > 0 || expired.length > 0 ? "Save anyway" : t("save_sale")} · ${head.date} ${head.time}`}
          title="Save (Ctrl+S)"
          reason={fault}
          disabled={goods.amount <= 0}
          busy={busy}
          onSave={save}
        >
          <UdharNote custId={asked.party?.id} name={head.customer} udhar={head.mode === "credit" ? goods.amount : 0} />
          <ExpiredNote goods={expired} />
          <div className="span-all flex flex-wrap items-baseline justify-between gap-x-3">
            <BillTotal label={t("total")} value={goods.amount} pay={t(head.mode)} />{" "}
            <span className="small">
              {t("profit")} <OwnerMoney value={earnedOn(goods, { business, products })} isGain />
            </span>
          </div>
        </FormFoot>
      </div>
      {shortages.length > 0 && (
        <ShortageDialog shortages={shortages} busy={busy} onBack={() => setShortages([])} onForce={sell} />
      )}
    </Modal>
  );
}

function OverStock({ over }: { over: ReturnType<typeof overStock> }) {
  const goods = over.map(({ name, have, want }) => `${name} (have ${have}, selling ${want})`);
  return (
    <div role="alert">
      <WarnNote>More than you have in stock: {goods.join(", ")}. Stock will go below zero.</WarnNote>
    </div>
  );
}
