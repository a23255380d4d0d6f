import { useState } from "react";
import { readNumber, type Typed } from "@/base/figures";
import { Btn } from "@/kit/Btn";
import { NumberInput } from "@/kit/NumberInput";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { scannedInto } from "./checkout";

interface PriceFormProps {
  suggested: Typed;
  onSave: (price: Typed) => void;
  /** One more item was scanned. */
  onCode: (code: string) => void;
}

/** Asks what a product from a catalogue sells for. The suggestion counts only once it is saved. */
export function PriceForm({ suggested, onSave, onCode }: PriceFormProps) {
  const t = useT();
  const [price, setPrice] = useState(suggested);
  const label = t("pos_selling_price");
  return (
    <form
      className="grid gap-1"
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        onSave(price);
      }}
    >
      <div className="flex items-center gap-2">
        <b>₹</b>
        <NumberInput
          // eslint-disable-next-line jsx-a11y/no-autofocus -- "Add to bill" has just asked for this field
          autoFocus
          label={label}
          placeholder={t("price")}
          value={price}
          onChange={setPrice}
          onFocus={({ target }) => target.select()}
          onKeyDown={(event) => {
            const scan = event.key === "Enter" && scannedInto(event.currentTarget, useBiz.books.itemByCode);
            if (!scan) return;
            event.preventDefault();
            const typed = readNumber(scan.text, { label });
            if (typed !== undefined) onSave(typed);
            onCode(scan.code);
          }}
        />
        <Btn type="submit" tone="ghost" className="flex-none">
          Save
        </Btn>
      </div>
      <p className="small">{t(price === undefined ? "pos_price_none" : "pos_price_suggested")}</p>
    </form>
  );
}
