import { ChevronDown, ScanBarcode, X } from "lucide-react";
import { memo } from "react";
import { cn } from "@/base/classNames";
import { faultIn } from "@/base/figures";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { onFirstClick } from "@/kit/onFirstClick";
import { useT } from "@/language/useT";
import { lineTotals } from "@/store/gst/gst";
import type { InvoiceItem } from "@/store/records/sales";
import { BarcodeScanner } from "../BarcodeScanner";
import { ItemNameInput } from "./ItemNameInput";
import { LineDetails } from "./LineDetails";
import type { LineActions, LineContext } from "./lineEditor";
import { lineSummary, movesNoStock, schemeText } from "./lineTexts";

interface LineRowProps {
  line: InvoiceItem;
  index: number;
  isOnly: boolean;
  isOpen: boolean;
  isScanning: boolean;
  catalogueText?: string;
  context: LineContext;
  actions: LineActions;
}

/** One line of a bill: it reads as text until it is opened. Only a changed line is drawn again. */
export const LineRow = memo(function LineRow(props: LineRowProps) {
  const t = useT();
  const { line, index, isOnly, isOpen, isScanning, catalogueText, context, actions } = props;
  const figures = lineTotals(line, context.taxType);
  const fault = faultIn(line);
  const isNotKept = !isOpen && context.rateOf !== undefined && movesNoStock(line, context);

  return (
    <li className={cn("line", isOpen && "is-open")} data-line={index}>
      <ItemNameInput line={line} index={index} context={context} actions={actions} />
      <p className="line-text">
        {fault ? <span className="error">{fault}</span> : lineSummary(line)}
        {isNotKept && (
          <Badge tone="amber" className="ml-1">
            moves no stock
          </Badge>
        )}
      </p>
      <p className="line-sum">
        <b className="money">{inr(figures.total)}</b>
        <span>taxable {inr(figures.taxable)}</span>
      </p>
      <div className="line-acts">
        {context.canScan && (
          <Btn
            tone="icon"
            title={t("ed_scan_barcode")}
            aria-label={`Scan barcode for item ${index + 1}`}
            aria-pressed={isScanning}
            onClick={() => actions.toggleScanner(index)}
          >
            <ScanBarcode />
          </Btn>
        )}
        <Btn
          tone="icon"
          className="line-fold"
          aria-label={isOpen ? "Hide details" : "More fields for this item"}
          aria-expanded={isOpen}
          onClick={() => actions.open(index, !isOpen)}
        >
          <ChevronDown />
        </Btn>
        <Btn
          tone="icon"
          aria-label={`Remove item ${index + 1}`}
          disabled={isOnly}
          onClick={onFirstClick(() => actions.remove(index))}
        >
          <X />
        </Btn>
      </div>
      {isScanning && <BarcodeScanner active className="line-scanner" onDetected={actions.scanned} />}
      {isOpen && (
        <LineDetails
          line={line}
          index={index}
          figures={figures}
          catalogueText={catalogueText}
          context={context}
          actions={actions}
        />
      )}
    </li>
  );
});

/** Goods that a scheme gives free: worked out from the other lines, never edited. */
export const SchemeRow = memo(function SchemeRow({ name, qty, unit }: Pick<InvoiceItem, "name" | "qty" | "unit">) {
  return (
    <li className="line-free">
      <Badge tone="green">Scheme</Badge>
      <b>{name}</b>
      <span className="muted">{schemeText({ qty, unit })}</span>
    </li>
  );
});
