import { memo, useEffect, useRef } from "react";
import { firstPhone } from "@/base/phones";
import { BillTotal } from "@/kit/BillSheet";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { FormFoot } from "@/kit/Form";
import { Sums } from "@/kit/Ledger";
import { PhoneInput } from "@/kit/PhoneInput";
import { Check } from "@/kit/Switch";
import { TextInput } from "@/kit/TextField";
import { focusForKeys } from "@/kit/useDialog";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { expiredGoods } from "@/store/stock/inventory";
import { useBiz } from "@/store/useBiz";
import { BuyerQuestion } from "../../shared/BuyerQuestion";
import { ExpiredNote } from "../../shared/ExpiredNote";
import { UdharNote } from "../../shared/UdharNote";
import { UnpricedNote } from "../../shared/UnpricedNote";
import type { AskedBuyer } from "../../shared/useBuyerQuestion";
import { nameOf } from "../../shared/keepBuyer";
import { boughtBy, numbered } from "../../shared/whoBuys";
import { SaleModeChoice } from "../SaleModeChoice";
import { type Cart, cartTotal, lineAmount, plainRupees } from "./cart";
import { type Checkout, soldLines } from "./checkout";

interface PayStageProps {
  cart: Cart;
  checkout: Checkout;
  busy: boolean;
  asked: AskedBuyer;
  onChange: (checkout: Checkout) => void;
  /** One more item was scanned. */
  onCode: (code: string) => void;
  onBack: () => void;
  onComplete: () => void;
}

/** The second step at the counter: who buys, and how it is paid. Enter completes nothing, since a scanner sends it too. */
export function PayStage(props: PayStageProps) {
  const { cart, checkout, busy, asked, onChange, onCode, onBack, onComplete } = props;
  const t = useT();
  const nameField = useRef<HTMLInputElement>(null);
  useEffect(() => focusForKeys(nameField.current), []);
  useScans(nameField, { onCode });
  const goods = cart.flatMap(({ item }) => item ?? []);
  const total = plainRupees(cartTotal(cart));
  const udhar = checkout.mode === "credit" && !checkout.isPaid ? cartTotal(cart) : 0;
  const field = (key: "name" | "phone" | "email") => ({
    "aria-label": t(`pos_customer_${key}`),
    placeholder: t(key),
    autoComplete: "off",
  });

  return (
    <div className="counter counter-paying">
      <Goods cart={cart} />
      <div className="counter-side">
        <section>
          <SectionHead title={t("customer")} action={<span className="small">(optional)</span>} />
          <div className="grid gap-2">
            <TextInput
              ref={nameField}
              {...field("name")}
              value={checkout.billTo}
              onChange={(billTo) => onChange(boughtBy(checkout, { billTo }))}
            />
            <PhoneInput
              reads={firstPhone}
              {...field("phone")}
              value={checkout.phone}
              onChange={(phone) => onChange({ ...checkout, ...numbered(checkout, phone, useBiz.books.partiesOf) })}
            />
            <TextInput
              inputMode="email"
              autoCapitalize="off"
              {...field("email")}
              value={checkout.email}
              onChange={(email) => onChange({ ...checkout, email })}
            />
            {nameOf(checkout) && <p className="small">{t("pos_saved_crm")}</p>}
          </div>
          <BuyerQuestion asked={asked} buyer={checkout} sellTo={(chosen) => onChange(boughtBy(checkout, chosen))} />
        </section>
        <section>
          <SaleModeChoice
            value={checkout.mode}
            onChange={(mode) => onChange({ ...checkout, mode, ...(mode === "credit" && { isPaid: false }) })}
          />
          {checkout.mode === "credit" && (
            <Check className="mt-2" on={checkout.isPaid} onChange={(isPaid) => onChange({ ...checkout, isPaid })}>
              {t("pos_mark_paid")}
            </Check>
          )}
        </section>
        <Sums
          lines={[]}
          total={[
            t("total"),
            <b key="total" className="money money-lg">
              {total}
            </b>,
          ]}
        />
      </div>
      <FormFoot label={`Complete · ${total}`} title="Complete (Ctrl+S)" busy={busy} onSave={onComplete}>
        <UdharNote custId={asked.party?.id} name={nameOf(checkout)} udhar={udhar} />
        <UnpricedNote lines={soldLines(cart)} />
        <ExpiredNote goods={expiredGoods(soldLines(cart), goods, checkout.date)} />
        <div className="span-all lg:hidden">
          <BillTotal label={t("payment_word")} pay={t(checkout.mode)} />
        </div>
        <Btn tone="ghost" onClick={onBack}>
          Back to scan
        </Btn>
      </FormFoot>
    </div>
  );
}

const Goods = memo(function Goods({ cart }: { cart: Cart }) {
  const t = useT();
  return (
    // It scrolls by itself, and the keys must be able to do that.
    <section className="counter-goods" aria-label={t("items")} tabIndex={0}>
      <SectionHead title={t("items")} />
      <ul className="rows">
        {cart.map((line) => (
          <li key={line.key} className="flex justify-between gap-3 py-2">
            <span className="wrap-anywhere">
              {line.name} × {line.qty}
            </span>
            <b className="money">{plainRupees(lineAmount(line))}</b>
          </li>
        ))}
      </ul>
    </section>
  );
});
