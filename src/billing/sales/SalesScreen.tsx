import { Plus, ReceiptIndianRupee, ScanBarcode } from "lucide-react";
import { useMemo, useState } from "react";
import { Link } from "react-router";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { useBiz } from "@/store/useBiz";
import { NoteList } from "../shared/NoteList";
import { type Buyer, NewSaleSheet, WALK_IN } from "./new/NewSaleSheet";
import { SaleReceiptDialog } from "./SaleReceiptDialog";
import { listSales } from "./salesList";
import { SalesTabs } from "./SalesTabs";
import { ScanSellSheet } from "./scan/ScanSellSheet";
import { CounterProductStrip } from "./strip/CounterProductStrip";
import { useCounterAtOnce } from "./useCounterAtOnce";

/** The page of counter sales: what was sold, what is still owed, and the two ways to sell. */
export function SalesScreen() {
  const t = useT();
  const sales = useBiz((state) => state.sales);
  const products = useBiz((state) => state.products);
  const sellsGoods = useBiz((state) => state.business.sells !== "services");
  const list = useMemo(() => listSales(sales, products), [sales, products]);
  // Outlives a sheet that is closed unsaved.
  const [buyer, setBuyer] = useState<Buyer>(WALK_IN);
  const [isSelling, setIsSelling] = useState(false);
  const [isScanning, setIsScanning] = useState(false);
  const [receiptId, setReceiptId] = useState("");
  useShortcut("sale.new", () => {
    setReceiptId("");
    if (sellsGoods) setIsScanning(true);
    else setIsSelling(true);
  });
  useCounterAtOnce(sellsGoods, setIsScanning);

  const newSale = (
    <Btn tone={sellsGoods ? "ghost" : "primary"} onClick={() => setIsSelling(true)}>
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
              <Btn title="Scan & sell (F2)" onClick={() => setIsScanning(true)}>
                <ScanBarcode className="max-[419px]:hidden" />
                Scan & sell
              </Btn>
            )}
          </>
        }
      />
      {sellsGoods && <CounterProductStrip />}
      <SalesTabs
        list={list}
        onReceipt={setReceiptId}
        empty={<Empty icon={<ReceiptIndianRupee />} title={t("no_sales")} sub={t("no_sales_sub")} action={newSale} />}
      />
      <NoteList kind="credit" />
      {isScanning && <ScanSellSheet onClose={() => setIsScanning(false)} onSaved={setReceiptId} />}
      {isSelling && (
        <NewSaleSheet
          start={buyer}
          sellsGoods={sellsGoods}
          onClose={(kept) => {
            setBuyer(kept);
            setIsSelling(false);
          }}
          onReceipt={setReceiptId}
        />
      )}
      {receiptId && <SaleReceiptDialog saleId={receiptId} onClose={() => setReceiptId("")} />}
    </>
  );
}
