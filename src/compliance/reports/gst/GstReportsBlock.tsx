import { type ReactNode, useMemo, useState } from "react";
import { useShallow } from "zustand/react/shallow";
import { Card, SectionHead } from "@/kit/Card";
import { DetailLine } from "@/kit/DetailSheet";
import { Money } from "@/kit/Money";
import { itemsTotal } from "@/store/gst/gst";
import type { ReportPeriod } from "@/store/sales/profitReport";
import { useBiz } from "@/store/useBiz";
import { gstOf } from "../../shared/filedLines";
import { type CheckedFile, GstDownloads } from "./GstDownloads";
import { gstSummary, type GstSummary, NO_HSN, ofPeriod } from "./gstPeriod";

const SHOWN = 8;

/** The GST of the period that the reports page shows, and its files. Without sales there may be purchases for Tally. */
export function GstReportsBlock({ period }: { period: ReportPeriod }) {
  const { start, end, label } = period;
  const books = useBiz(
    useShallow(({ invoices, creditNotes, sales, jewellerySales, products, business }) => ({
      invoices,
      creditNotes,
      sales,
      jewellerySales,
      products,
      business,
    })),
  );
  const hasPurchases = useBiz(
    ({ purchaseBills, debitNotes }) =>
      ofPeriod(purchaseBills, period).length > 0 || ofPeriod(debitNotes, period).length > 0,
  );
  const summary = useMemo(() => gstSummary(books, { start, end }), [books, start, end]);
  // Kept here, so that they outlast a look at an empty period.
  const [checked, setChecked] = useState<CheckedFile>({ label, warnings: [] });
  if (summary.isEmpty && !hasPurchases) return null;

  return (
    <Card as="section" aria-label="GST reports">
      <SectionHead title={`GST reports — ${label}`} />
      <GstDownloads {...{ period, summary, checked }} onChecked={setChecked} />
      {summary.isEmpty ? (
        <p className="small mt-2">No sales in this period. Its purchases are in Tally XML.</p>
      ) : (
        summary.isFiled && <Lists summary={summary} />
      )}
    </Card>
  );
}

function Lists({ summary: { b2b, rates, hsn } }: { summary: GstSummary }) {
  return (
    <div className="mt-4 grid grid-cols-1 gap-x-8 gap-y-4 sm:grid-cols-2">
      <div className="flex flex-col gap-4">
        <List
          title={`B2B invoices (${b2b.length})`}
          hint={b2b.length === 0 && "No B2B invoices — add buyer GSTIN while billing to auto-fill GSTR-1."}
        >
          {b2b.slice(0, SHOWN).map(({ id, no, billTo, items, taxType }) => (
            <DetailLine key={id} title={`${no} · ${billTo}`}>
              <Money value={itemsTotal(items, taxType)} />
            </DetailLine>
          ))}
        </List>
        <List title="Rate-wise tax">
          {rates.map((row) => (
            <DetailLine key={row.rate} title={<span className="whitespace-nowrap">{row.rate}% GST</span>}>
              <span className="max-w-3/4 text-end whitespace-normal">
                taxable&nbsp;
                <Money value={row.txval} /> · tax&nbsp;
                <Money value={gstOf(row)} />
              </span>
            </DetailLine>
          ))}
        </List>
      </div>
      <List
        title={`HSN summary (${hsn.length})`}
        hint="B2C sales without buyer GSTIN go to the rate-wise table — exactly how GSTR-1 wants them."
      >
        {hsn.slice(0, SHOWN).map((row) => (
          <DetailLine
            key={`${row.hsn} ${row.rate}`}
            title={
              <>
                {row.hsn === NO_HSN ? "No HSN" : row.hsn}{" "}
                <span className="muted">
                  @ {row.rate}% ×{row.qty}
                </span>
              </>
            }
          >
            <Money value={row.taxable} />
          </DetailLine>
        ))}
      </List>
    </div>
  );
}

function List({ title, hint, children }: { title: string; hint?: string | false; children: ReactNode }) {
  return (
    <div>
      <h3 className="font-bold">{title}</h3>
      <ul className="rows" aria-label={title}>
        {children}
      </ul>
      {hint && <p className="small mt-1">{hint}</p>}
    </div>
  );
}
