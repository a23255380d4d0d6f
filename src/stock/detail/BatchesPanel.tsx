import { type SyntheticEvent, useState } from "react";
import { todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import type { Typed } from "@/base/figures";
import type { TypedMonth } from "@/base/months";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { DetailLine } from "@/kit/DetailSheet";
import { MonthField } from "@/kit/MonthField";
import { fieldCls } from "@/kit/Field";
import { NumberInput } from "@/kit/NumberInput";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Batch, Product } from "@/store/records/stock";
import { looseQty } from "@/store/stock/inventory";
import { fmtQty } from "@/store/stock/units";
import { useBiz } from "@/store/useBiz";
import { fmtExpiry } from "@/store/stock/expiry";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { batchesByExpiry, expiryOf, tagBatch } from "./batches";

/** The batches of an item: what expires first, what must go, and what has no batch yet. */
export function BatchesPanel({ p: item }: { p: Product }) {
  const [today] = useState(() => todayISO());
  const [leaving, setLeaving] = useState<Batch | null>(null);
  const adjustStock = useBiz((state) => state.adjustStock);
  const { book, busy } = useBooking();
  const seesCosts = useSeesCosts();
  const batches = batchesByExpiry(item, today);
  const free = looseQty(item);
  const worth = (batch: Batch) => inr(batch.qty * (item.cost ?? 0));

  const writeOff = ({ no, qty }: Batch) =>
    book({
      write() {
        adjustStock(item.id, -qty, "wastage", "Expired, written off", no);
        return true;
      },
      reset: () => setLeaving(null),
      stored: () => toast(`Batch ${no} written off`),
    });

  return (
    <section>
      <SectionHead title="Batches" sub="Earliest expiry is sold first. Purchase bills add new batches." />
      {batches.length === 0 && free <= 0 && <p className="small">No stock in any batch.</p>}
      <ul className="rows">
        {batches.map((batch) => {
          const expiry = expiryOf(batch, today);
          return (
            <DetailLine
              key={batch.no}
              title={
                <>
                  <b>{batch.no}</b>{" "}
                  {expiry !== "fine" && (
                    <Badge tone={expiry === "expired" ? "red" : "amber"}>
                      {expiry === "expired" ? "Expired" : "Expires soon"}
                    </Badge>
                  )}
                </>
              }
              sub={inOneLine(
                `Exp ${batch.exp ? fmtExpiry(batch.exp) : "No expiry"}`,
                batch.mrp && `MRP ${inr(batch.mrp)}`,
                seesCosts && `worth ${worth(batch)}`,
              )}
            >
              <b>{fmtQty(batch.qty, item)}</b>
              {expiry === "expired" && (
                <Btn tone="ghost" className="h-(--control-sm) px-3" onClick={() => setLeaving(batch)}>
                  Write off
                </Btn>
              )}
            </DetailLine>
          );
        })}
        {free > 0 && (
          <DetailLine title="No batch (old stock, sold first)">
            <b>{fmtQty(free, item)}</b>
          </DetailLine>
        )}
      </ul>
      {free > 0 && <TagForm item={item} free={free} />}
      <ConfirmDialog
        open={leaving !== null}
        onClose={() => setLeaving(null)}
        onConfirm={() => leaving && writeOff(leaving)}
        busy={busy}
        danger
        title={`Write off batch ${leaving?.no}?`}
        body={
          leaving &&
          `${fmtQty(leaving.qty, item)}${seesCosts ? ` (worth ${worth(leaving)})` : ""} leaves stock as wastage. To send it back to the supplier for credit instead, open its purchase bill and press Return.`
        }
        confirmLabel="Write off"
      />
    </section>
  );
}

const BLANK = { no: "", exp: undefined as TypedMonth, qty: undefined as Typed };

/** Gives a batch number to goods that lay on the shelf before batches were kept. */
function TagForm({ item, free }: { item: Product; free: number }) {
  const t = useT();
  const updateProduct = useBiz((state) => state.updateProduct);
  const { draft, change, field } = useDraft(BLANK);
  const [problem, setProblem] = useState("");
  const { book, busy } = useBooking();

  const save = (event: SyntheticEvent) => {
    event.preventDefault();
    book({
      write() {
        const tagged = tagBatch(item, draft);
        setProblem(tagged.ok ? "" : tagged.error);
        if (tagged.ok) updateProduct(item.id, { batches: tagged.batches });
        return tagged.ok && tagged;
      },
      reset: () => change(BLANK),
      stored: ({ qty }) => toast(`${fmtQty(qty, item)} tagged as batch ${draft.no.trim()}`),
    });
  };

  return (
    <details className="border-t py-2">
      <summary className="link py-1 text-sm">Tag stock already on the shelf with a batch</summary>
      <form className="mt-2 grid grid-cols-2 gap-2" noValidate onSubmit={save}>
        <Unsaved draft={draft} busy={busy} question="Discard this batch?" />
        <input
          className={fieldCls}
          value={draft.no}
          onChange={(event) => change({ no: event.target.value })}
          placeholder="Batch no"
          aria-label="Batch no"
          autoComplete="off"
        />
        <MonthField label="Expiry month" caption="" {...field("exp")} />
        <NumberInput label={t("ca_quantity")} {...field("qty")} placeholder={`Max ${free}`} />
        <Btn type="submit" tone="ghost" busy={busy}>
          Save batch
        </Btn>
        {problem && (
          <p className="error col-span-2" role="alert">
            {problem}
          </p>
        )}
      </form>
    </details>
  );
}
