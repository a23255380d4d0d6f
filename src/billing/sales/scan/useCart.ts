import { useCallback, useState } from "react";
import { isUnreadable, numberOf, type Typed } from "@/base/figures";
import { useT } from "@/language/useT";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { suggestPrice } from "@/store/stock/guesses";
import { useBiz } from "@/store/useBiz";
import { type Lookup, useLookup } from "../useLookup";
import { type Cart, type CartLine, namedLine, plainRupees, scannedLine, scannedUnknown, withLine } from "./cart";
import type { Flash } from "./useFlash";

export type OpenCart = ReturnType<typeof useCart>;

/** The cart of the counter, and what each code that is read does to it. */
export function useCart(say: (flash: Flash) => void, firstCodes: readonly string[] = []) {
  const t = useT();
  const [{ cart, lastRead }, setState] = useState(() =>
    firstCodes.reduce<{ cart: Cart; lastRead?: CartLine }>(
      ({ cart: before }, code) => {
        const item = useBiz.books.itemByCode(code);
        const line = item ? scannedLine(before, item) : scannedUnknown(before, code);
        return { cart: withLine(before, line), lastRead: line };
      },
      { cart: [] },
    ),
  );
  const { lookup, lookUp, dropLookup } = useLookup();
  const [taken, setTaken] = useState<{ lookup?: Lookup; lineKey: string; suggested: Typed; price: Typed }>();
  const pricing = taken?.lookup === lookup ? taken : undefined;

  const change = useCallback((line: CartLine) => setState((now) => ({ ...now, cart: withLine(now.cart, line) })), []);
  // The camera can report twice before the page is drawn again.
  const add = (lineIn: (cart: Cart) => CartLine) =>
    setState((now) => {
      const line = lineIn(now.cart);
      return { cart: withLine(now.cart, line), lastRead: line };
    });
  const put = (line: CartLine) => add(() => line);

  /** Answers whether the stock knows the code. */
  function sell(code: string): boolean {
    const product = useBiz.books.itemByCode(code);
    if (!product) return false;
    dropLookup();
    add((now) => scannedLine(now, product));
    say({ text: `+1  ${product.name}` });
    return true;
  }

  /** Gives the offered product its price. Answers whether that was one. */
  function priceHit(price: Typed): boolean {
    if (isUnreadable(price)) {
      say({ text: t("pos_enter_price"), isBad: true });
      return false;
    }
    const line = cart.find(({ key }) => key === pricing?.lineKey);
    if (line) {
      put({ ...line, price });
      say({ text: `Priced  ${plainRupees(numberOf(price))}` });
    }
    dropLookup();
    return true;
  }

  return {
    cart,
    /** The line that a code touched last. */
    lastRead,
    lookup,
    /** Set while the product that was looked up is on the bill and waits for its price. */
    pricing,
    /** Always the same function, so that a scan draws one line only. */
    change,
    dropLookup,

    /** The camera may misread, so its unknown code adds nothing. Answers whether that code is news. */
    seen(code: string): boolean {
      if (!code || sell(code)) return false;
      say({ text: `Not found: ${code}`, isBad: true });
      // Held in view, it comes again and again, and must not take away the offer or the price being typed.
      if (lookup?.code === code) return false;
      void lookUp(code);
      return true;
    },

    /** A code from the keys, or from a scanner that types, is sold in any case. */
    typed(code: string) {
      // A price that is typed already is not lost to the next item.
      if (pricing && pricing.price !== pricing.suggested) priceHit(pricing.price);
      if (!code || sell(code)) return;
      add((now) => scannedUnknown(now, code));
      const { name, price } = scannedUnknown(cart, code);
      if (numberOf(price) > 0) return say({ text: `+1  ${name}` });
      say({ text: t("pos_added_setprice") });
      void lookUp(code);
    },

    /** Puts the offered product on the bill and asks for its price. */
    takeHit(code: string, hit: CatalogueHit) {
      const others = useBiz.getState().products.filter(({ barcode }) => barcode?.trim() !== code);
      const line = namedLine(cart, code, hit);
      put(line);
      const suggested = suggestPrice(others);
      setTaken({ lookup, lineKey: line.key, suggested, price: suggested });
    },

    /** Types a price for the offered product. It counts once it is saved. */
    typePrice: (price: Typed) => setTaken((now) => now && { ...now, price }),

    priceHit,
  };
}
