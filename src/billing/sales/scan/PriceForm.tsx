import type { Typed } from "@/base/figures";
import { Btn } from "@/kit/Btn";
import { NumberInput } from "@/kit/NumberInput";
import { useT } from "@/language/useT";

interface PriceFormProps {
  price: Typed;
  onChange: (price: Typed) => void;
  onSave: () => void;
}

/** Asks what a product from a catalogue sells for. The suggestion counts only once it is saved. */
export function PriceForm({ price, onChange, onSave }: PriceFormProps) {
  const t = useT();
  return (
    <form
      className="grid gap-1"
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        onSave();
      }}
    >
      <div className="flex items-center gap-2">
        <b>₹</b>
        <NumberInput
          // eslint-disable-next-line jsx-a11y/no-autofocus -- "Add to bill" has just asked for this field
          autoFocus
          label={t("pos_selling_price")}
          placeholder={t("price")}
          value={price}
          onChange={onChange}
          onFocus={({ target }) => target.select()}
        />
        <Btn type="submit" tone="ghost" className="flex-none">
          {t("save")}
        </Btn>
      </div>
      <p className="small">{t(price === undefined ? "pos_price_none" : "pos_price_suggested")}</p>
    </form>
  );
}
