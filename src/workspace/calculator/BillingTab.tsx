import { Btn } from "@/kit/Btn";
import { Chip } from "@/kit/Chip";
import { Money } from "@/kit/Money";
import { useT } from "@/language/useT";
import { changeDue, toNum } from "./arithmetic";
import { CalcDisplay } from "./CalcDisplay";
import { CalcKeypad } from "./CalcKeypad";
import { copyAmount } from "./copyAmount";
import { askForCash, billOf, type ChangePad, type Pad, type PadKey, press, switchQtyRate, takesCash } from "./pad";
import { billFacts, displayOf } from "./padTexts";

const HINTS = {
  amount: "Type the line amount",
  qty: "How many, then Add, then the rate",
  rate: "Now the rate for one item",
};

/** A customer's bill, line by line, and then the change for the cash. */
export function BillingTab({ pad, change }: { pad: Pad; change: ChangePad }) {
  const t = useT();
  const bill = billOf(pad);
  const isCash = takesCash(pad);
  const isEmpty = pad.tape.length === 0;
  const onKey = (key: PadKey) =>
    key === "action" && !isCash ? void copyAmount(bill.total, "Bill total") : change((now) => press(now, key));

  return (
    <div className="calc-column">
      <CalcDisplay {...displayOf(pad, bill)}>
        {isCash ? (
          <Change amount={changeDue(toNum(pad.cash), bill.total)} />
        ) : (
          <output className="calc-total">
            <span>
              <b className="block">{t("ca_bill_total")}</b> <span className="small block">{billFacts(pad, bill)}</span>
            </span>{" "}
            <Money value={bill.total} size="lg" />
          </output>
        )}
      </CalcDisplay>
      {/* The line keeps its room while cash is typed, so that the keys stay under the thumb. */}
      <div className="flex min-h-(--control-sm) items-center gap-3">
        {!isCash && (
          <>
            <Chip active={pad.step !== "amount"} onClick={() => change(switchQtyRate)}>
              Qty x Rate
            </Chip>
            <span className="small">{HINTS[pad.step]}</span>
          </>
        )}
      </div>
      <CalcKeypad
        onKey={onKey}
        addLabel={isCash ? t("done") : pad.step === "qty" ? t("qty") : t("add")}
        actionLabel={isCash ? t("st_new") : t("ca_copy")}
        actionDisabled={isEmpty && !isCash}
      />
      {!isCash && (
        <div className="grid grid-cols-2 gap-2">
          {["Cash given", "Change due"].map((label) => (
            <Btn key={label} tone="ghost" disabled={isEmpty} onClick={() => change(askForCash)}>
              {label}
            </Btn>
          ))}
        </div>
      )}
    </div>
  );
}

function Change({ amount }: { amount: number }) {
  return (
    <output className={amount < 0 ? "calc-total text-warn" : "calc-total text-pos"}>
      <b>{amount < 0 ? "Still to pay" : "Return this"}</b>{" "}
      <Money value={Math.abs(amount)} size="xl" className="[&_small]:opacity-100" />
    </output>
  );
}
