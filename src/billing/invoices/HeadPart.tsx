import { memo, useMemo, useState } from "react";
import { fullAddress, phoneWithCode } from "@/base/address";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { inOneLine } from "@/base/dotted";
import { billDays, dateFault } from "@/base/typed";
import { gstinText } from "@/documents/page/blocks";
import { DateField } from "@/kit/DateField";
import { fieldCls, FormField } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { mayOpen } from "@/navigation/routePermissions";
import { gstinState } from "@/store/gst/gst";
import { indexInvoices } from "@/store/gst/profit";
import { stateName } from "@/store/gst/states";
import { markOf } from "@/store/parties/whose";
import type { Business } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { SALES_OFFERED, salesToConvert } from "./convertedSale";
import { financialYear, type InvoiceDraft } from "./invoiceDraft";
import { FormPart } from "./FormPart";
import { NumberingFields } from "./NumberingFields";
import type { useFormHabits } from "./useFormHabits";
import type { InvoiceFormState } from "./useInvoiceForm";

interface HeadPartProps
  extends
    Pick<InvoiceFormState, "business" | "accounts" | "patch" | "convert">,
    Pick<InvoiceDraft, "date" | "saleId" | "bankAccountId"> {
  habits: ReturnType<typeof useFormHabits>;
  /** The number that the invoice will get. */
  no: string;
}

/** The first part of the form: number, date and who sells. */
export const HeadPart = memo(function HeadPart(props: HeadPartProps) {
  const t = useT();
  const { business, accounts, patch, convert, date, saleId, bankAccountId, habits, no } = props;
  const { showsNumbering } = habits;

  return (
    <FormPart
      title="A · Invoice information"
      summary={`${no} · ${fmtDate(date)}`}
      summaryInHead
      className="part-head"
      keepsOpen={dateFault(date, billDays()) !== "" || showsNumbering}
    >
      <ConvertSale saleId={saleId} convert={convert} />
      <FormGrid columns={3} className="part-known">
        <FormField
          className="span-long lg:col-span-5"
          label={
            <>
              {t("inv_number")}
              <button type="button" className="link" onClick={() => habits.change({ showsNumbering: !showsNumbering })}>
                {showsNumbering ? "Hide numbering" : "Change numbering"}
              </button>
            </>
          }
        >
          <input className={fieldCls} readOnly value={no} aria-label="Invoice number (automatic)" />
        </FormField>
        <DateField label={t("inv_date")} value={date} {...billDays()} onChange={(typed) => patch({ date: typed })} />
        <FormField label="Financial year" className="lg:col-span-3">
          <input className={fieldCls} readOnly value={financialYear(date) || "—"} />
        </FormField>
        {showsNumbering && <NumberingFields {...habits} />}
        {accounts.length > 1 && (
          <FormField label="Print bank details on this bill" className="span-all">
            <Select
              value={bankAccountId}
              onChange={(chosen) => patch({ bankAccountId: chosen })}
              options={accounts.map(({ id, bankName, accountNumber, isDefault }) => ({
                value: id,
                label: `${bankName} (••••${accountNumber.slice(-4)})${isDefault ? " · Default" : ""}`,
              }))}
            />
          </FormField>
        )}
      </FormGrid>
      <Seller business={business} />
    </FormPart>
  );
});

function ConvertSale({ saleId, convert }: Pick<HeadPartProps, "saleId" | "convert">) {
  const sales = useBiz((state) => state.sales);
  const invoices = useBiz((state) => state.invoices);
  // All of them together are the shop's takings.
  const seesSales = useBiz(({ session }) => mayOpen(session, "/sales"));
  const [most, setMost] = useState(SALES_OFFERED);
  const found = useMemo(() => salesToConvert(sales, indexInvoices(invoices), most + 1), [sales, invoices, most]);
  if (found.length === 0) return null;
  return (
    <FormField
      label={
        <>
          Quick: convert a sale
          {seesSales && found.length > most && (
            <button type="button" className="link" onClick={() => setMost(most * 10)}>
              Show older sales
            </button>
          )}
        </>
      }
      className="part-known part-convert"
    >
      <Select
        aria-label="Quick: convert a sale"
        value={saleId ?? ""}
        onChange={convert}
        options={[
          { value: "", label: "Select sale…" },
          ...found.slice(0, most).map((sale) => ({
            value: sale.id,
            label: inOneLine(fmtDate(sale.date), sale.customer, markOf(useBiz.books, sale), inr(sale.amount)),
          })),
        ]}
      />
    </FormField>
  );
}

function Seller({ business }: { business: Business }) {
  const t = useT();
  const { name, gstin, state, email } = business;
  const text = inOneLine(
    fullAddress(business),
    gstinText(business, gstin),
    state || stateName(gstinState(gstin)),
    phoneWithCode(business),
    email,
  );
  return (
    <p className="seller part-known">
      <span className="cut" title={text}>
        <b>{name || t("on_your_biz")}</b>
        {text && ` · ${text}`}
      </span>
      <PermittedLink className="link" to="/settings">
        Edit in Settings
      </PermittedLink>
    </p>
  );
}
