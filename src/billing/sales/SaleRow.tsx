import { ChevronDown } from "lucide-react";
import type { ReactNode } from "react";
import { cn } from "@/base/classNames";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Money } from "@/kit/Money";
import { PartyName } from "@/kit/PartyName";
import { RowActions } from "@/kit/RecordRow";
import { useT } from "@/language/useT";
import { saleBalance } from "@/store/parties/dues";
import type { Sale } from "@/store/records/sales";
import { OwnerMoney } from "./OwnerMoney";
import { SaleDetails } from "./SaleDetails";
import { soldWhen } from "./saleTexts";

interface SaleRowProps {
  sale: Sale;
  profit: number;
  isOpen: boolean;
  onToggle: () => void;
  /** What can be done with it while it is unfolded. */
  children: ReactNode;
}

/** A sale in the history: what it earned and how it was paid. */
export function SaleRow(props: SaleRowProps) {
  const t = useT();
  const { sale, profit } = props;
  const { mode, returned = 0 } = sale;
  return (
    <FoldedSale
      {...props}
      qty={sale.qty}
      fact={
        <>
          profit <OwnerMoney value={profit} isGain />
        </>
      }
      amount={sale.amount}
      marks={
        <>
          {returned > 0 && <span className="small">−{inr(returned)} returned</span>}
          <span className="flex gap-1">
            {mode === "credit" && <Badge tone="amber">{t("credit")}</Badge>}
            {mode === "credit" && sale.collected && saleBalance(sale) === 0 && <Badge tone="green">{t("paid")}</Badge>}
            {mode === "upi" && <Badge tone="green">{t("upi")}</Badge>}
            {mode !== "credit" && mode !== "upi" && <Badge>{t("cash")}</Badge>}
          </span>
        </>
      }
    />
  );
}

/** A sale that is still owed: how much, and whether its buyer was reminded. */
export function CreditRow(props: SaleRowProps) {
  const { sale } = props;
  const fact = sale.reminderSent ? <span className="pos">reminded</span> : <span className="neg">not reminded</span>;
  return <FoldedSale {...props} fact={fact} amount={saleBalance(sale)} />;
}

interface FoldedSaleProps extends SaleRowProps {
  qty?: number;
  /** Follows the date. */
  fact: ReactNode;
  amount: number;
  marks?: ReactNode;
}

function FoldedSale({ sale, profit, isOpen, onToggle, children, qty, fact, amount, marks }: FoldedSaleProps) {
  return (
    <>
      <button type="button" className="row" aria-expanded={isOpen} onClick={onToggle}>
        {/* On a phone the marks stand under the amount only where the date leaves them room: the name comes first. */}
        <span className="grid grow grid-cols-[minmax(0,1fr)_auto] items-center gap-y-0.5 sm:grid-cols-[minmax(0,1fr)_auto_auto] sm:gap-y-0">
          <span className="flex gap-1">
            <b className="line-clamp-3 wrap-anywhere sm:line-clamp-1">
              <PartyName of={sale}>{sale.customer}</PartyName>
            </b>{" "}
            {qty ? <span className="muted flex-none">× {qty}</span> : null}
          </span>{" "}
          <span className="col-span-2 flex flex-wrap items-center justify-between gap-x-2 gap-y-1 sm:contents">
            <span className="small sm:col-start-1">
              {soldWhen(sale)} · <span className="whitespace-nowrap">{fact}</span>
            </span>{" "}
            {marks && (
              <span className="ms-auto flex flex-wrap items-center justify-end gap-x-3 sm:col-start-2 sm:row-span-2 sm:row-start-1 sm:ms-3">
                {marks}
              </span>
            )}
          </span>{" "}
          <Money
            value={amount}
            className="col-start-2 row-start-1 ms-3 self-start text-end sm:col-start-3 sm:row-end-3 sm:min-w-24 sm:self-center"
          />
        </span>
        <ChevronDown className={cn("muted -ms-1 size-4 flex-none transition-transform", isOpen && "rotate-180")} />
      </button>
      {isOpen && (
        <div className="grid max-w-xl grid-cols-1 gap-2 px-(--card-pad) pb-3">
          <SaleDetails sale={sale} profit={profit} />
          <RowActions>{children}</RowActions>
        </div>
      )}
    </>
  );
}
