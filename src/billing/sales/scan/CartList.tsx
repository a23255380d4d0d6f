import { ScanBarcode } from "lucide-react";
import { memo, useLayoutEffect, useRef } from "react";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { NumberInput } from "@/kit/NumberInput";
import { ProductThumb } from "@/kit/ProductThumb";
import { Stepper } from "@/kit/Stepper";
import { useT } from "@/language/useT";
import { packOf } from "@/store/stock/units";
import { type Cart, type CartLine, lineAmount, otherPacking, plainRate, plainRupees, unitPrice } from "./cart";

interface CartListProps {
  cart: Cart;
  /** Marked, and brought into view each time it is read. */
  lastRead?: CartLine;
  onChange: (line: CartLine) => void;
  /** Enter was pressed on a price. */
  onPriced: () => void;
}

/** What has been scanned, in the order in which it came. */
export function CartList({ cart, lastRead, onChange, onPriced }: CartListProps) {
  const t = useT();
  const pane = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (!lastRead || !pane.current) return;
    // Fires at once, and again when an offer takes room from the cart.
    const resizes = new ResizeObserver(([{ target }]) =>
      target.querySelector("[aria-current=true]")?.scrollIntoView({ block: "nearest" }),
    );
    resizes.observe(pane.current);
    return () => resizes.disconnect();
  }, [lastRead]);

  return (
    <div
      ref={pane}
      className="counter-goods"
      role="presentation"
      onKeyDown={({ key, target }) => key === "Enter" && target instanceof HTMLInputElement && onPriced()}
    >
      {cart.length === 0 ? (
        <Empty icon={<ScanBarcode />} title={t("pos_point_camera")} sub={t("pos_keeps_scanning")} />
      ) : (
        <ul className="rows" aria-label={t("pos_items")}>
          {cart.map((line) => (
            <CartRow key={line.key} line={line} isLastRead={line.key === lastRead?.key} onChange={onChange} />
          ))}
        </ul>
      )}
    </div>
  );
}

type CartRowProps = Pick<CartListProps, "onChange"> & { line: CartLine; isLastRead: boolean };

const CartRow = memo(function CartRow({ line, isLastRead, onChange }: CartRowProps) {
  const t = useT();
  const { item, name, qty, price, packSize } = line;
  const pack = item && packOf(item);
  return (
    <li className="cart-line" aria-current={isLastRead || undefined}>
      {line.image && <ProductThumb src={line.image} />}
      <div className="cart-what">
        <b>{name}</b>
        <p className="small">
          {plainRate(unitPrice(line))} × {qty}
          {packSize && ` box of ${packSize}`} = <b className="text-ink">{plainRupees(lineAmount(line))}</b>
        </p>
      </div>
      {pack && (
        <Btn
          tone="ghost"
          className="cart-extra"
          aria-pressed={Boolean(packSize)}
          onClick={() => onChange(otherPacking(line))}
        >
          {packSize ? "Sell by piece" : `Sell by ${pack.unit} of ${pack.size}`}
        </Btn>
      )}
      {!item && (
        <NumberInput
          className="cart-extra w-32"
          label={`Price for ${name}`}
          placeholder={t("pos_set_price")}
          value={price || undefined}
          onChange={(typed) => onChange({ ...line, price: typed })}
        />
      )}
      <Stepper
        less={t("pos_decrease")}
        more={t("pos_increase")}
        removes={qty === 1}
        onStep={(step) => onChange({ ...line, qty: qty + step })}
      >
        <b className="num min-w-6 text-center">{qty}</b>
      </Stepper>
    </li>
  );
});
