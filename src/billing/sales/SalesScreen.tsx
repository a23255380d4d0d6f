import { Plus, ReceiptIndianRupee, ScanBarcode } from "lucide-react";
import { memo, useCallback, useDeferredValue, useMemo, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { Link } from "react-router";
import { useShallow } from "zustand/react/shallow";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { useAfterPaint } from "@/kit/useAfterPaint";
import { useHeld } from "@/kit/useBooking";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { useBiz } from "@/store/useBiz";
import { NoteList } from "../shared/NoteList";
import { type Buyer, NewSaleSheet, NEW_BUYER } from "./new/NewSaleSheet";
import { SaleReceiptDialog } from "./SaleReceiptDialog";
import { listSales } from "./salesList";
import { SalesTabs } from "./SalesTabs";
import { ScanSellSheet } from "./scan/ScanSellSheet";
import { CounterProductStrip } from "./strip/CounterProductStrip";
import { useCounterAtOnce } from "./useCounterAtOnce";

/** The page of counter sales: what was sold, what is still owed, and the two ways to sell. */
export function SalesScreen() {
  const sellsGoods = useBiz((state) => state.business.sells !== "services");
  // Outlives a sheet that is closed unsaved.
  const [buyer, setBuyer] = useState<Buyer>(NEW_BUYER);
  const [isSelling, setIsSelling] = useState(false);
  const [isScanning, setIsScanning] = useState(false);
  const [firstCodes, setFirstCodes] = useState<readonly string[]>([]);
  const [customerNo, setCustomerNo] = useState(0);
  const [receiptId, setReceiptId] = useState("");
  useShortcut("sale.new", () => {
    setReceiptId("");
    if (sellsGoods) setIsScanning(true);
    else setIsSelling(true);
  });
  useCounterAtOnce(sellsGoods, setIsScanning);

  const list = useSalesList(isSelling || isScanning);
  const sell = useCallback(() => setIsSelling(true), []);
  const scan = useCallback(() => setIsScanning(true), []);
  const scanNext = (code: string) => {
    setReceiptId("");
    setFirstCodes([code]);
    setIsScanning(true);
  };
  // Between two customers no sheet is open, and the Enter of a scan would press the button that has the focus.
  const page = useRef<HTMLSpanElement>(null);
  useScans(page, { onCode: (code) => sellsGoods && scanNext(code) });
  const leaveCounter = (nextCodes: readonly string[]) => {
    setReceiptId("");
    setFirstCodes(nextCodes);
    setCustomerNo((no) => no + 1);
    setIsScanning(nextCodes.length > 0);
  };
  // In the same picture in which the sheet goes.
  const showReceipt = (saleId: string) => flushSync(() => setReceiptId(saleId));

  return (
    <>
      <span ref={page} hidden />
      <SalesPage list={list} sellsGoods={sellsGoods} onSell={sell} onScan={scan} onReceipt={setReceiptId} />
      {isScanning && (
        <ScanSellSheet key={customerNo} firstCodes={firstCodes} onClose={leaveCounter} onSaved={showReceipt} />
      )}
      {isSelling && (
        <NewSaleSheet
          start={buyer}
          sellsGoods={sellsGoods}
          onClose={(kept) => {
            setBuyer(kept);
            setIsSelling(false);
          }}
          onReceipt={showReceipt}
        />
      )}
      {/* Above the next customer's bill, it would take that one's goods. */}
      {receiptId && !isScanning && (
        <SaleReceiptDialog saleId={receiptId} onClose={() => setReceiptId("")} onCode={scanNext} />
      )}
    </>
  );
}

/** Behind a sheet the list stands still, and catches up a picture after it: the receipt goes first. */
function useSalesList(isCovered: boolean) {
  const records = useBiz(useShallow(({ sales, products }) => ({ sales, products })));
  const { sales, products } = useAfterPaint(useHeld(records, isCovered));
  return useMemo(() => listSales(sales, products), [sales, products]);
}

interface SalesPageProps {
  list: ReturnType<typeof listSales>;
  sellsGoods: boolean;
  onSell: () => void;
  onScan: () => void;
  onReceipt: (saleId: string) => void;
}

/** What lies behind the sheets. Opening or closing one does not draw it again. */
const SalesPage = memo(function SalesPage({ list, sellsGoods, onSell, onScan, onReceipt }: SalesPageProps) {
  const t = useT();
  // They lie far below, so the first picture does not wait for them.
  const showsReturns = useDeferredValue(true, false);
  const newSale = (
    <Btn tone={sellsGoods ? "ghost" : "primary"} onClick={onSell}>
      <Plus />
      {t("new_sale")}
    </Btn>
  );
  return (
    <>
      <PageHead
        title={t("pg_sales")}
        sub={`${inr(list.total)} ${t("total_sales")} ${t("recorded")}`}
        action={
          <>
            <Link className="btn btn-ghost" to="/expenses">
              {t("expenses_word")}
            </Link>
            {newSale}
            {sellsGoods && (
              <Btn title="Scan & sell (F2)" onClick={onScan}>
                <ScanBarcode className="max-[419px]:hidden" />
                {t("pos_scan_sell")}
              </Btn>
            )}
          </>
        }
      />
      {sellsGoods && <CounterProductStrip />}
      <SalesTabs
        list={list}
        onReceipt={onReceipt}
        empty={<Empty icon={<ReceiptIndianRupee />} title={t("no_sales")} sub={t("no_sales_sub")} action={newSale} />}
      />
      {showsReturns && <NoteList kind="credit" />}
    </>
  );
});
