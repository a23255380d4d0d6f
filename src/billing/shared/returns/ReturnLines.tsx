import { type KeyboardEvent, memo } from "react";
import { numberOf, type Typed } from "@/base/figures";
import { Ledger } from "@/kit/Ledger";
import { NumberInput } from "@/kit/NumberInput";
import { named } from "@/language/named";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import type { ReturnableBill, ReturnRow } from "@/store/sales/returns";
import { countedIn } from "../lines/lineTexts";
import { billedAs, inPieces } from "./noteTexts";

interface ReturnLinesProps {
  rows: readonly ReturnRow[];
  products: ReturnableBill["products"];
  /** What is typed on each line. */
  asked: readonly Typed[];
  /** Always the same function, so that a key draws one line only. */
  onAsk: (at: number, qty: Typed) => void;
  /** Enter was pressed on the last line that takes a quantity. */
  onPastLast: () => void;
}

const COLUMNS = [
  { label: "item_word" },
  ...["dt_sold", "Can return", "Return"].map((label) => ({ label, figure: true })),
];

/** The goods of a bill, each with a field for how much of it goes back. */
export function ReturnLines({ rows, products, asked, onAsk, onPastLast }: ReturnLinesProps) {
  const t = useT();
  function moveOn(event: KeyboardEvent) {
    if (event.key !== "Enter") return;
    const fields = [...event.currentTarget.querySelectorAll<HTMLInputElement>("input:enabled")];
    const next = fields[fields.indexOf(event.target as HTMLInputElement) + 1];
    if (!next) return onPastLast();
    next.focus();
    next.select();
  }

  return (
    <div className="bleed" role="presentation" onKeyDown={moveOn}>
      <Ledger
        label="Goods of the bill"
        columns={named(COLUMNS, t)}
        className="[&_td]:align-middle [&_th]:whitespace-normal"
      >
        {rows.map((row, at) => (
          <ReturnLine
            key={row.line.billLine}
            row={row}
            item={products.get(row.line.productId)}
            at={at}
            qty={asked[at]}
            onAsk={onAsk}
          />
        ))}
      </Ledger>
    </div>
  );
}

type ReturnLineProps = Pick<ReturnLinesProps, "onAsk"> & { row: ReturnRow; item?: Product; at: number; qty: Typed };

const ReturnLine = memo(function ReturnLine({ row, item, at, qty, onAsk }: ReturnLineProps) {
  const t = useT();
  const { line, left } = row;
  const amount = (count: number) => (
    <>
      {count} <span className="small">{countedIn(line)}</span>
      <span className="small block">{inPieces(line, count, item)}</span>
    </>
  );
  return (
    <tr>
      <td className="w-full wrap-anywhere">
        <b className="block">{line.name || t("item_word")}</b>
        <span className="small">{billedAs(line)}</span>
      </td>
      <td className="n">{amount(line.qty)}</td>
      <td className="n sm:min-w-28">{amount(left)}</td>
      <td className="n">
        <NumberInput
          className="w-18 sm:w-24"
          label={`Return quantity for ${line.name || "item"}`}
          placeholder="0"
          enterKeyHint="next"
          disabled={left === 0}
          aria-invalid={numberOf(qty) > left || undefined}
          value={qty}
          onChange={(typed) => onAsk(at, typed)}
        />{" "}
        <span className="small">{countedIn(line)}</span>
        <output className="small block">
          {numberOf(qty) > 0 && inPieces(line, Math.min(numberOf(qty), left), item)}
        </output>
      </td>
    </tr>
  );
});
