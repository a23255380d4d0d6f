import { todayISO } from "@/base/dates";
import { fieldCls, FormField } from "@/kit/Field";
import { Select } from "@/kit/Select";
import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { typedExpiry } from "@/store/stock/expiry";
import { isExpired } from "@/store/stock/inventory";
import { batchOptions } from "./lineTexts";

interface BatchFieldsProps {
  line: InvoiceItem;
  item: Product;
  onChange: (patch: Partial<InvoiceItem>) => void;
}

/** Which batch is sold. */
export function SoldBatch({ line, item, onChange }: BatchFieldsProps) {
  const today = todayISO();
  const chosen = item.batches?.find((batch) => batch.no === line.batch);
  return (
    <FormField
      label="Batch"
      className="line-wide"
      error={chosen && isExpired(chosen, today) && "This batch has expired."}
    >
      <Select
        value={line.batch ?? ""}
        onChange={(batch) => onChange({ batch: batch || undefined })}
        options={batchOptions(item.batches, line.batch, today)}
      />
    </FormField>
  );
}

/** The batch that bought goods come in. */
export function BoughtBatch({ line, onChange }: Omit<BatchFieldsProps, "item">) {
  /** Without a month picker the month is typed as it is printed. */
  const readExpiry = () => {
    const exp = typedExpiry(line.exp ?? "");
    if (exp !== line.exp) onChange({ exp });
  };
  return (
    <>
      <FormField label="Batch no" hint={!line.batch?.trim() && "No batch no: this stock goes in without a batch."}>
        <input
          className={fieldCls}
          value={line.batch ?? ""}
          onChange={(event) => onChange({ batch: event.target.value || undefined })}
          placeholder="B2611"
        />
      </FormField>
      <FormField label="Expiry">
        <input
          className={fieldCls}
          type="month"
          value={line.exp ?? ""}
          onChange={(event) => onChange({ exp: event.target.value || undefined })}
          onBlur={readExpiry}
        />
      </FormField>
    </>
  );
}
