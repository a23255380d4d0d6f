import { useEffect, useRef } from "react";
import { holdsStock } from "@/store/stock/stockMoves";
import { platform, useBiz } from "@/store/useBiz";

const OPENED = "posAuto";

/** A touch screen in a shop with barcodes comes straight to the counter, once in a window. */
export function useCounterAtOnce(sellsGoods: boolean, open: (isOpen: true) => void): void {
  const hasBarcodes = useBiz(({ products }) => products.some((item) => holdsStock(item) && item.barcode?.trim()));
  const isArriving = useRef(true);

  useEffect(() => {
    const { session } = platform;
    const isDue = sellsGoods && hasBarcodes && matchMedia("(pointer: coarse)").matches && session.get(OPENED) !== "1";
    // A first barcode that is typed on this page uses the one time up, and pulls nobody out of their work.
    if (isDue && session.set(OPENED, "1") === "ok" && isArriving.current) open(true);
    isArriving.current = false;
  }, [sellsGoods, hasBarcodes, open]);
}
