import { Plus } from "lucide-react";
import { memo } from "react";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import type { PriceTier } from "@/store/records/parties";
import type { InvoiceItem, TaxType } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { LineRow, SchemeRow } from "./lines/LineRow";
import { isLastLine, useLineEditor } from "./lines/useLineEditor";
import "./lines/lines.css";

export interface LineItemsEditorProps {
  items: readonly InvoiceItem[];
  products: readonly Product[];
  taxType: TaxType;
  /** Gets the whole new list at every edit. It must not be saved while `faultIn` finds something in it. */
  onChange: (items: InvoiceItem[]) => void;
  canScan?: boolean;
  isJewellery?: boolean;
  /** The party's price list. */
  tier?: PriceTier;
  /** Makes the document a purchase: the price at which goods are bought. Always the same function. */
  rateOf?: (product: Product, pieces: number) => number;
  /** The party's extra discount in per cent. */
  discPct?: number;
  /** Whose stock the suggestions show; empty for the main godown, absent for all of them. */
  godown?: string;
  /** The document shows no GST: its lines have a rate of 0. */
  noGst?: boolean;
  /** Notes how the whole form stands, and gives the way back to that: a scan goes first into the field of the cursor. */
  remember?: () => () => void;
  /** A code that was scanned before there was a document to take it. */
  firstCode?: string;
}

/**
 * The lines of an invoice, a purchase bill or an order, made to be typed: item, Enter, quantity, Enter, rate, Enter,
 * next item. The screen around it keeps the list.
 */
export const LineItemsEditor = memo(function LineItemsEditor(props: LineItemsEditorProps) {
  const t = useT();
  const { items } = props;
  const { list, context, actions, view, addNext } = useLineEditor(props);
  const isOnly = isLastLine(items);

  return (
    <>
      <ol ref={list} className="lines">
        {items.map((line, index) =>
          line.scheme ? (
            <SchemeRow key={`free ${line.productId}`} name={line.name} qty={line.qty} unit={line.unit} />
          ) : (
            <LineRow
              // A line is known by its place alone, as on paper.
              key={index}
              line={line}
              index={index}
              isOnly={isOnly}
              isOpen={view.open === index}
              isScanning={view.scanner === index}
              catalogueText={view.catalogue === index ? view.catalogueText : undefined}
              context={context}
              actions={actions}
            />
          ),
        )}
      </ol>
      <Btn tone="ghost" className="btn-wide" onClick={addNext}>
        <Plus />
        {t("inv_add_item")}
      </Btn>
    </>
  );
});
