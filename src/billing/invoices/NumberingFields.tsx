import { fieldCls, FormField } from "@/kit/Field";
import type { useFormHabits } from "./useFormHabits";

/** How this device numbers its invoices. */
export function NumberingFields(props: ReturnType<typeof useFormHabits>) {
  const { prefix, pad, series, change, changeSeries, confirmSeries, isSeriesFixed } = props;
  return (
    <>
      <FormField label="Prefix">
        <input
          className={fieldCls}
          value={prefix}
          onChange={(event) => change({ prefix: event.target.value.replace(/[^A-Za-z0-9_-]/g, "").slice(0, 10) })}
          placeholder="INV-"
          aria-label="Invoice prefix"
          autoComplete="off"
        />
      </FormField>
      <FormField label="Digits">
        <input
          className={fieldCls}
          type="number"
          min={1}
          max={8}
          value={pad || ""}
          onChange={(event) => change({ pad: Number(event.target.value) })}
          aria-label="Number padding"
        />
      </FormField>
      <FormField label="Series">
        <input
          className={fieldCls}
          value={series}
          readOnly={isSeriesFixed}
          onChange={(event) => changeSeries(event.target.value)}
          onBlur={() => void confirmSeries()}
          placeholder="—"
          title="This device's series letter"
          aria-label="This device's series letter"
          autoComplete="off"
        />
      </FormField>
      <p className="hint span-all">
        Billing on more than one phone or computer? Give each extra device its own letter (B, C…) so two bills never get
        the same number. Leave the main device blank.
        {series.length > 1 &&
          ` This device was restored and uses ${series} until it has synced once, so that it repeats no number.`}
      </p>
    </>
  );
}
