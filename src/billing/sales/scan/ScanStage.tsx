import { useState } from "react";
import { flushSync } from "react-dom";
import { Btn } from "@/kit/Btn";
import { FormFoot } from "@/kit/Form";
import { TextField } from "@/kit/TextField";
import { focusForKeys } from "@/kit/useDialog";
import { isKnownCode, useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { BarcodeScanner } from "../../shared/BarcodeScanner";
import { useCodeField } from "../../shared/useCodeField";
import { LookupPanel } from "../LookupPanel";
import { cartTotal, plainRupees } from "./cart";
import { CartList } from "./CartList";
import { PriceForm } from "./PriceForm";
import type { OpenCart } from "./useCart";

interface ScanStageProps {
  open: OpenCart;
  /** Why the cart cannot go to payment. */
  fault: string;
  onCancel: () => void;
  onReview: () => void;
}

/** The first step at the counter: the camera, the field for codes, and the cart that they fill. */
export function ScanStage({ open, fault, onCancel, onReview }: ScanStageProps) {
  const t = useT();
  const [text, setText] = useState("");
  const field = useCodeField();
  const code = text.trim();
  const isKnown = useBiz(() => isKnownCode(code));
  const total = plainRupees(cartTotal(open.cart));
  useScans(field, {
    onCode(scanned) {
      open.typed(scanned);
      field.current?.focus();
    },
  });

  function see(read: string) {
    if (!open.seen(read.trim())) return;
    flushSync(() => setText(read.trim()));
    field.current?.focus();
    field.current?.select();
  }

  return (
    <div className="counter">
      <div className="counter-side">
        <BarcodeScanner active onDetected={see} />
        <form
          onSubmit={(event) => {
            event.preventDefault();
            open.typed(code);
            setText("");
          }}
        >
          <TextField
            ref={field}
            label={null}
            aria-label={t("pos_barcode")}
            placeholder={t("pos_scan_hint")}
            autoComplete="off"
            autoCapitalize="off"
            spellCheck={false}
            data-codes="any"
            hint={isKnown && t("pos_matched")}
            value={text}
            onChange={setText}
            action={
              <Btn type="submit" tone="ghost" className="flex-none" disabled={!code}>
                {isKnown ? t("add") : "New item"}
              </Btn>
            }
          />
        </form>
        {open.lookup && (
          <LookupPanel
            lookup={open.lookup}
            note={`Not in your stock · ${open.lookup.hit?.sourceLabel}`}
            onTake={(taken, hit) => {
              if (code === taken) setText("");
              open.takeHit(taken, hit);
            }}
            onClose={open.dropLookup}
            next={
              open.pricing && (
                <PriceForm
                  price={open.pricing.price}
                  onChange={open.typePrice}
                  onSave={() => open.priceHit(open.pricing?.price) && focusForKeys(field.current)}
                />
              )
            }
          />
        )}
      </div>
      <CartList
        cart={open.cart}
        lastRead={open.lastRead}
        onChange={open.change}
        onPriced={() => field.current?.focus()}
      />
      <FormFoot
        onCancel={onCancel}
        label={`Review & pay · ${total}`}
        title="Review & pay (Ctrl+S)"
        error={fault}
        disabled={open.cart.length === 0 || Boolean(fault)}
        onSave={onReview}
      >
        <b className="money money-lg me-auto max-sm:hidden">{total}</b>
      </FormFoot>
    </div>
  );
}
