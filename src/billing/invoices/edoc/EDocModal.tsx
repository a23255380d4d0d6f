import { type ReactNode, useMemo, useState } from "react";
import { indexById } from "@/base/lists";
import { invoiceGstin } from "@/compliance/shared/buyer";
import { fullHsn } from "@/compliance/shared/goodsCodes";
import { Modal } from "@/kit/Modal";
import { Segmented } from "@/kit/Segmented";
import { Unsaved } from "@/kit/Unsaved";
import { useDeletedElsewhere } from "@/kit/useDeletedElsewhere";
import type { Invoice } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { useBiz } from "@/store/useBiz";
import { checkEDoc } from "./checks";
import { eDocFile } from "./eDocFile";
import { PasteBackForm } from "./PasteBackForm";
import { knownTransport, type EDocMode } from "./transport";
import { Findings, TransportFields } from "./TransportFields";
import { Upload } from "./Upload";

const TABS = [
  { value: "einv", label: "E-invoice (IRN)" },
  { value: "ewb", label: "E-way bill" },
] as const;

const NEEDED_WHEN = {
  einv: "Needed when your yearly turnover is above ₹5 crore and the buyer has a GSTIN. Add the vehicle no and the portal makes the e-way bill in the same step.",
  ewb: "Needed when goods worth more than ₹50,000 move by vehicle.",
};

/** Makes the file of an invoice for the e-invoice or e-way bill portal, and takes back the numbers that it gives. */
export function EDocModal({ invoiceId, onClose }: { invoiceId: string; onClose: () => void }) {
  const invoice = useBiz((state) => state.invoices.find(({ id }) => id === invoiceId));
  useDeletedElsewhere(!invoice, "This bill was deleted on another device.", onClose);
  if (!invoice) return null;
  return (
    <Modal open onClose={onClose} title={`E-way bill / e-invoice · ${invoice.no}`} size="lg">
      <Steps invoice={invoice} />
    </Modal>
  );
}

function Steps({ invoice: saved }: { invoice: Invoice }) {
  const business = useBiz((state) => state.business);
  const products = useBiz((state) => state.products);
  const invoice = useMemo(() => withFullHsn(saved, products), [saved, products]);
  const [mode, setMode] = useState<EDocMode>(invoiceGstin(invoice) ? "einv" : "ewb");
  const [transport, setTransport] = useState(() => knownTransport(invoice, business));
  /** As it stands in the file that was handed out last. It is kept nowhere else. */
  const [written, setWritten] = useState(transport);
  const check = checkEDoc(invoice, business, transport, mode);

  return (
    <div className="flex flex-col gap-5">
      <Unsaved draft={transport} saved={written} question="Discard these details?" />
      <div className="flex flex-col gap-2">
        <Segmented label="Document" value={mode} onChange={setMode} options={TABS} />
        <p className="small">{NEEDED_WHEN[mode]}</p>
      </div>
      <Step title="1 · Check the details">
        <TransportFields {...{ invoice, business, transport, mode }} onChange={setTransport} />
        <Findings {...check} />
      </Step>
      <Step title="2 · Upload to the portal">
        <Upload
          mode={mode}
          disabled={check.errors.length > 0}
          file={() => {
            setWritten(transport);
            return eDocFile(invoice, business, transport, mode);
          }}
        />
      </Step>
      <Step title="3 · Paste the number back">
        <PasteBackForm invoice={invoice} mode={mode} />
      </Step>
    </div>
  );
}

function withFullHsn(invoice: Invoice, products: readonly Product[]): Invoice {
  const byId = indexById(products);
  const items = invoice.items.map((item) => ({ ...item, hsn: fullHsn(item, byId.get(item.productId ?? "")) }));
  return { ...invoice, items };
}

function Step({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-3 border-t border-line pt-4">
      <h3 className="font-bold">{title}</h3>
      {children}
    </section>
  );
}
