import { Download, Printer, Share2 } from "lucide-react";
import { useRef, useState } from "react";
import { ReceiptCard } from "@/documents/cards/ReceiptCard";
import { openPrint } from "@/documents/page/openPrint";
import { paymentQr } from "@/documents/page/paymentQr";
import { receiptHTML } from "@/documents/receipt/receiptHtml";
import { receiptTexts } from "@/documents/receipt/receiptTexts";
import { sayFileFailed } from "@/documents/share/shareFile";
import { ShareSheet } from "@/documents/share/ShareSheet";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { elementPicture } from "@/platform/elementPicture";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { platform, useBiz } from "@/store/useBiz";
import { receiptFile, sharedReceipt } from "./saleTexts";
import { useSale } from "./useSale";

interface SaleReceiptDialogProps {
  saleId: string;
  onClose: () => void;
  /** The next customer's first item was scanned. */
  onCode: (code: string) => void;
}

/** The receipt of a sale, to print, keep as a picture or send. */
export function SaleReceiptDialog({ saleId, onClose, onCode }: SaleReceiptDialogProps) {
  const t = useT();
  const sale = useSale(saleId);
  const business = useBiz((state) => state.business);
  const prefs = useBiz((state) => state.receiptPrefs);
  const seesCosts = useSeesCosts();
  const preview = useRef<HTMLDivElement>(null);
  const [isDrawing, setIsDrawing] = useState(false);
  const [isSharing, setIsSharing] = useState(false);
  // The Enter of a scan would print once more.
  useScans(preview, { onCode });
  if (!sale) return null;

  const card = <ReceiptCard sale={sale} business={business} prefs={prefs} />;
  const print = () => openPrint(receiptHTML(sale, business, prefs, paymentQr(business), useBiz.getState().lang));
  const download = async () => {
    setIsDrawing(true);
    try {
      platform.files.download(receiptFile(sale, "png"), await elementPicture(preview.current!, 2.5));
    } catch {
      sayFileFailed();
    }
    setIsDrawing(false);
  };
  const shop = { name: business.name, title: receiptTexts(sale, business, prefs).title, seesCosts };

  return (
    <Modal open onClose={onClose} title={t("receipt")}>
      <div className="bleed grid justify-center-safe overflow-x-auto bg-soft py-3">
        <div ref={preview}>{card}</div>
      </div>
      <p className="py-3 text-center text-sm">
        <PermittedLink className="link" to="/settings">
          {t("customize_receipt")}
        </PermittedLink>
      </p>
      <footer className="dialog-foot grid grid-cols-2 gap-2">
        <Btn tone="ghost" disabled={isDrawing} onClick={() => void download()}>
          <Download />
          {isDrawing ? "…" : `${t("download")} PNG`}
        </Btn>
        <Btn tone="ghost" onClick={() => setIsSharing(true)}>
          <Share2 />
          {t("share")}
        </Btn>
        <Btn className="btn-big col-span-2" onClick={print} data-autofocus>
          <Printer />
          {t("print")} / PDF
        </Btn>
      </footer>
      {isSharing && (
        <ShareSheet
          open
          onClose={() => setIsSharing(false)}
          spec={{ ...sharedReceipt(sale, shop), onPrint: print, imageNode: card }}
        />
      )}
    </Modal>
  );
}
