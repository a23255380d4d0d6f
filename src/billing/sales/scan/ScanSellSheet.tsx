import { useRef, useState } from "react";
import { cn } from "@/base/classNames";
import { clockTime, todayISO } from "@/base/dates";
import { faultIn } from "@/base/figures";
import { Modal } from "@/kit/Modal";
import { useBooking } from "@/kit/useBooking";
import { isKnownCode } from "@/kit/useScans";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { useBiz } from "@/store/useBiz";
import { useBuyerQuestion } from "../../shared/useBuyerQuestion";
import { NOBODY } from "../../shared/whoBuys";
import { type Cart, cartCount, cartTotal, plainRupees } from "./cart";
import { buyerKept, type Checkout, saleOf, withDebtor } from "./checkout";
import { PayStage } from "./PayStage";
import { ScanStage } from "./ScanStage";
import { useCart } from "./useCart";
import { useFlash } from "./useFlash";
import { useOnePress } from "./useOnePress";
import "./scan.css";

interface ScanSellSheetProps {
  /** What lies on the counter from the start. */
  firstCodes?: readonly string[];
  /** Gets what the next customer's bill begins with: all that was scanned while this one was being saved. */
  onClose: (nextCodes: readonly string[]) => void;
  /** Follows `onClose`, once the sale is on the disk. */
  onSaved: (saleId: string) => void;
}

/** The counter on the whole screen: scan the goods, then take the money. Place it only while it is open. */
export function ScanSellSheet({ firstCodes, onClose, onSaved }: ScanSellSheetProps) {
  const t = useT();
  const [flash, say] = useFlash();
  const open = useCart(say, firstCodes);
  const [isPaying, setPaying] = useState(false);
  const [checkout, setCheckout] = useState(newCheckout);
  const { book, busy } = useBooking();
  const nextCodes = useRef<string[]>([]);
  const close = () => onClose(nextCodes.current);
  const { cart } = open;
  const count = cartCount(cart);
  const fault = faultIn(cart.map(({ price }) => price));
  const contacts = useBiz((state) => state.contacts);
  const asked = useBuyerQuestion(withDebtor(checkout, contacts), checkout.mode === "credit" && !checkout.isPaid);

  function review() {
    if (count === 0 || fault) return;
    // The counter may have stood open since yesterday.
    setCheckout({ ...checkout, date: todayISO(), time: clockTime() });
    setPaying(true);
  }

  function complete() {
    if (cartTotal(cart) <= 0) return say({ text: t("pos_enter_price"), isBad: true });
    if (asked.isOpen) return asked.ask();
    book({ write: () => sell(cart, checkout), close, stored: onSaved });
  }

  // A cart that is booked takes no more goods.
  const back = () => (isPaying && !busy ? setPaying(false) : close());
  useShortcut("form.save", isPaying ? complete : review);
  useOnePress(`${isPaying} ${cart.length}`);

  const inCart = `${count} ${t(count === 1 ? "item_word" : "items_word")} · ${plainRupees(cartTotal(cart))}`;
  const state = isPaying ? t("pos_review_pay") : count > 0 ? inCart : t("pos_ready");
  return (
    <Modal open size="full" title={t("pos_scan_sell")} sub={state} onClose={back} keepsTyped={isPaying && !busy}>
      <Unsaved
        draft={{ ...checkout, date: undefined, time: undefined, items: cart }}
        busy={busy}
        question="Discard this bill?"
      />
      {isPaying ? (
        <PayStage
          cart={cart}
          checkout={checkout}
          busy={busy}
          asked={asked}
          onChange={setCheckout}
          onCode={(code) => {
            if (busy) return void nextCodes.current.push(code);
            open.typed(code);
            // It has no price yet, and gets that there.
            if (!isKnownCode(code)) setPaying(false);
          }}
          onBack={back}
          onComplete={complete}
        />
      ) : (
        <ScanStage open={open} fault={fault} onCancel={close} onReview={review} />
      )}
      <output className="counter-flash">
        {flash && <span className={cn("toast", flash.isBad && "toast-err")}>{flash.text}</span>}
      </output>
    </Modal>
  );
}

function newCheckout(): Checkout {
  return { ...NOBODY, date: todayISO(), time: clockTime(), mode: "cash", isPaid: true };
}

/** Keeps the buyer as a party and books the sale. */
const sell = (cart: Cart, checkout: Checkout) =>
  useBiz.getState().addSale({ ...saleOf(cart, checkout), ...buyerKept(useBiz.getState, checkout) });
