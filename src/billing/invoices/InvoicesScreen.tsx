import { Plus, ReceiptIndianRupee } from "lucide-react";
import { useEffect, useRef, useState } from "react";
import { Link } from "react-router";
import { counted } from "@/base/counted";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { InfoNote } from "@/kit/Note";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { useShortcut } from "@/navigation/useShortcut";
import { isJewelleryBiz } from "@/store/profile/businessType";
import { platform, useBiz } from "@/store/useBiz";
import { NoteList } from "../shared/NoteList";
import { gstinMissing } from "../shared/taxSplit";
import { dropHandOffs, readHandOff } from "./handOffs";
import type { InvoiceDraft } from "./invoiceDraft";
import { InvoiceForm } from "./InvoiceForm";
import { InvoiceList } from "./InvoiceList";
import { useFormHabits } from "./useFormHabits";

/** The page of GST invoices: all of them, and the form for a new one. */
export function InvoicesScreen() {
  useEffect(() => dropHandOffs(platform.session), []);
  return (
    <>
      <Invoices />
      <NoteList kind="credit" />
    </>
  );
}

function Invoices() {
  const t = useT();
  const hasNoGstin = useBiz(({ business }) => Boolean(gstinMissing(business)));
  const count = useBiz((state) => state.invoices.length);
  const isJeweller = useBiz((state) => isJewelleryBiz(state.business));
  const habits = useFormHabits();
  const [open, setOpen] = useState<{ start?: Partial<InvoiceDraft>; firstCode?: string } | null>(() => {
    const start = hasNoGstin ? undefined : readHandOff(platform.session, useBiz.getState());
    return start ? { start } : null;
  });
  const openNew = (firstCode?: string) => setOpen((current) => current ?? (hasNoGstin ? null : { firstCode }));
  useShortcut("invoice.new", () => openNew());
  // After a bill, the Enter of a scan would print it.
  const page = useRef<HTMLSpanElement>(null);
  useScans(page, { onCode: openNew });
  // While the GSTIN is retyped on another device, a half-typed bill stays.
  if (hasNoGstin && !open) return <GstinMissing />;

  const newInvoice = (
    <Btn title="New invoice (F3)" onClick={() => openNew()}>
      <Plus />
      {t("db_new_invoice")}
    </Btn>
  );
  return (
    <>
      <span ref={page} hidden />
      <PageHead
        title={t("inv_title")}
        sub={`${counted(count, "invoice")} · auto-numbered · print-ready.`}
        action={
          <>
            <Link className="btn btn-ghost" to="/receipt">
              Design receipt
            </Link>
            {newInvoice}
          </>
        }
      />
      <InfoNote className="note-plain">
        Printing a receipt or an invoice? The{" "}
        <Link className="link" to="/receipt">
          receipt designer
        </Link>{" "}
        sets the paper, header, items and footer for every printed slip.
      </InfoNote>
      {count > 0 ? (
        <InvoiceList />
      ) : (
        <Empty
          icon={<ReceiptIndianRupee />}
          title={t("inv_no_invoices")}
          sub={
            isJeweller
              ? "Every bill of the Jewellery Counter also comes here."
              : "Bill a party: stock goes down and any udhar lands in their khata."
          }
          action={newInvoice}
        />
      )}
      {open && (
        <InvoiceForm
          {...open}
          habits={habits}
          onClose={() => setOpen(null)}
          onSaved={() => {
            setOpen(null);
            requestAnimationFrame(goToNewest);
          }}
        />
      )}
    </>
  );
}

/** Brings the bill just saved into view, ready to be printed with Enter. */
function goToNewest() {
  scrollTo({ top: 0, behavior: "instant" });
  // Far down the list, its first line is drawn only after the scrolling.
  requestAnimationFrame(() =>
    document.querySelector<HTMLElement>('[aria-posinset="1"] .row-acts button')?.focus({ preventScroll: true }),
  );
}

/** A seller who charges GST makes no new invoice without a GSTIN; old ones can still be printed. */
function GstinMissing() {
  const t = useT();
  const count = useBiz((state) => state.invoices.length);
  return (
    <>
      <PageHead title={t("inv_title")} sub="Add your GSTIN first — invoices need it by law." />
      <Empty
        icon={<ReceiptIndianRupee />}
        title={t("inv_gstin_missing")}
        sub="Go to Settings → Business profile and add your 15-digit GSTIN to unlock GST invoices."
        action={
          <div className="actions">
            <Link className="btn btn-ghost" to="/receipt">
              Design your receipt
            </Link>
            <PermittedLink className="btn" to="/settings/business#gstin">
              Open Settings
            </PermittedLink>
          </div>
        }
      />
      {count > 0 && (
        <>
          <p className="small">{count} old invoices below remain printable.</p>
          <InvoiceList />
        </>
      )}
    </>
  );
}
