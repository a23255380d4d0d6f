import { todayISO } from "@/base/dates";
import type { TypedMonth } from "@/base/months";
import { fieldCls, FormField } from "@/kit/Field";
import { MonthField } from "@/kit/MonthField";
import { Select } from "@/kit/Select";
import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { isExpired } from "@/store/stock/inventory";
import type { DraftLine } from "./draftLine";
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

interface BoughtBatchProps extends Omit<BatchFieldsProps, "item"> {
  line: DraftLine;
  onExpiry: (month: TypedMonth) => void;
}

/** The batch that bought goods come in. */
export function BoughtBatch({ line, onChange, onExpiry }: BoughtBatchProps) {
  return (
    <>
      <FormField label="Batch no" hint={!line.batch?.trim() && "No batch no: this stock goes in without a batch."}>
        <input
          className={fieldCls}
          value={line.batch ?? ""}
          onChange={(event) => onChange({ batch: event.target.value || undefined })}
          placeholder="B2611"
          data-codes="other"
        />
      </FormField>
      <MonthField label="Expiry" value={line.unread?.exp ?? line.exp} onChange={onExpiry} />
    </>
  );
}
