import { X } from "lucide-react";
import { memo } from "react";
import { inrRate } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Money } from "@/kit/Money";
import { NumberInput } from "@/kit/NumberInput";
import { Stepper } from "@/kit/Stepper";
import { TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { type NewSaleLine, priceOf, qtyOf, oneStep } from "./saleDraft";
import type { SaleLineActions } from "./useSaleLines";

/** One line of the quick bill: what it is above, how many and how much below. */
export const SaleLineRow = memo(function SaleLineRow({
  line,
  actions,
}: {
  line: NewSaleLine;
  actions: SaleLineActions;
}) {
  const t = useT();
  const change = (patch: Partial<NewSaleLine>) => actions.change({ ...line, ...patch });
  const price = priceOf(line);

  return (
    <li className="grid grid-cols-1 gap-1.5 py-2">
      {line.item ? (
        <p className="flex items-baseline justify-between gap-3">
          <b className="min-w-0 font-semibold wrap-anywhere">{line.name}</b>{" "}
          <span className="small flex-none">
            {inrRate(price)} {t("each")}
          </span>
        </p>
      ) : (
        <div className="flex items-center gap-2">
          <TextInput
            aria-label="Item name"
            placeholder="Item name"
            // eslint-disable-next-line jsx-a11y/no-autofocus -- "Add manual line" has just asked for it; a scan has not
            autoFocus={!line.code}
            value={line.name}
            onChange={(name) => change({ name })}
          />
          <span className="muted">₹</span>
          <NumberInput
            label={t("price")}
            placeholder="price"
            className="w-24 flex-none"
            value={line.price}
            onChange={(typed) => change({ price: typed })}
          />
        </div>
      )}
      <div className="flex items-center gap-2">
        <Stepper
          less={t("pos_decrease")}
          more={t("pos_increase")}
          onStep={(direction) => actions.change(oneStep(line, direction))}
        >
          <NumberInput
            label={`Quantity of ${line.name}`.trim()}
            value={line.qty}
            onFocus={({ target }) => target.select()}
            onChange={(qty) => change({ qty })}
            onBlur={() => typeof line.qty === "number" && change({ qty: qtyOf(line) })}
          />
        </Stepper>
        {line.unit && <span className="small">{line.unit}</span>}
        <Money className="ms-auto" value={qtyOf(line) * price} />
        <Btn
          tone="icon"
          className="-me-2 flex-none"
          aria-label={t("ca_remove_line")}
          onClick={() => actions.remove(line.key)}
        >
          <X />
        </Btn>
      </div>
    </li>
  );
});
