import { Btn } from "@/kit/Btn";
import { Sums } from "@/kit/Ledger";
import { Money } from "@/kit/Money";
import { useT } from "@/language/useT";
import { CalcDisplay } from "./CalcDisplay";
import { CalcKeypad } from "./CalcKeypad";
import { copyAmount } from "./copyAmount";
import { billOf, type ChangePad, type Pad, type PadKey, press } from "./pad";
import { breakdownOf, displayOf } from "./padTexts";

/** One amount taken apart: discount, GST and whose it is. */
export function GstTab({ pad, change }: { pad: Pad; change: ChangePad }) {
  const t = useT();
  const bill = billOf(pad);
  const isEmpty = bill.subtotal === 0;
  const onKey = (key: PadKey) =>
    key === "action" ? void copyAmount(bill.total, "Total") : change((now) => press(now, key));

  return (
    <div className="calc-column">
      <CalcDisplay {...displayOf(pad, bill)}>
        <Sums
          className="gap-0.5 py-1 *:flex-wrap *:*:last:ms-auto"
          lines={breakdownOf(pad, bill)}
          total={["Customer pays", <Money key="total" value={bill.total} size="lg" />]}
        />
      </CalcDisplay>
      <CalcKeypad onKey={onKey} addLabel={t("save")} actionLabel={t("ca_copy")} actionDisabled={isEmpty} />
      <div className="grid grid-cols-2 gap-2">
        <Btn tone="ghost" disabled={isEmpty} onClick={() => onKey("action")}>
          Copy total
        </Btn>
        <Btn tone="ghost" disabled={isEmpty} onClick={() => onKey("add")}>
          Save to tape
        </Btn>
      </div>
    </div>
  );
}
