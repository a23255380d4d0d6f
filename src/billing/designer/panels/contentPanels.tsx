import { useState } from "react";
import { setBlockEnabled } from "@/documents/design/model";
import { getEffectiveBankAccounts } from "@/documents/invoice/bankAccounts";
import { FormField } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { InfoNote } from "@/kit/Note";
import { Check, SwitchRow } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { shownTitle } from "../workingCopy";
import { BlockSwitch, LinesField, type PanelProps, ReadOnlyField } from "./controls";

const HEADER_LINES = [
  ["showAddress", "Address"],
  ["showContact", "Contact Details"],
  ["showPan", "PAN Number"],
] as const;

/** What a switch does, or why nothing shows yet. */
const subFor = (isThere: unknown, what: string, does: string) =>
  isThere ? does : `There is no ${what} yet. Add it in Settings.`;

/** What the head of a bill says. */
export function BusinessPanel({ designer }: PanelProps) {
  const t = useT();
  const { design, change, business, prefs } = designer;
  return (
    <>
      <SwitchRow
        label="Show Company Logo on Invoice"
        sub={subFor(business.logo || prefs.logo, "logo", "Display business logo uploaded in Business Profile")}
        on={design.showLogo}
        onChange={(showLogo) => change({ showLogo })}
      />
      <FormGrid onPhone={1}>
        <TitleField designer={designer} />
        <TextField
          label="Sub-heading Tagline"
          placeholder="ORIGINAL FOR RECIPIENT"
          value={design.tagline}
          onChange={(tagline) => change({ tagline })}
        />
        <ReadOnlyField label="Business Legal Name" value={business.name} />
        <ReadOnlyField label={t("inv_gstin")} value={business.gstin || "Not set"} />
      </FormGrid>
      <FormField label="Include in Business Header:">
        <div className="flex flex-wrap gap-x-5">
          {HEADER_LINES.map(([field, label]) => (
            <Check key={field} on={design[field]} onChange={(on) => change({ [field]: on })}>
              {label}
            </Check>
          ))}
        </div>
      </FormField>
      <InfoNote>
        Business profile details are managed centrally.{" "}
        <PermittedLink className="link" to="/settings">
          Edit in Settings
        </PermittedLink>
      </InfoNote>
    </>
  );
}

/** A bill always has a title, but the former one comes back only once the emptied field is left. */
function TitleField({ designer }: PanelProps) {
  const [isEmptied, setEmptied] = useState(false);
  return (
    <TextField
      label="Document Title"
      placeholder="TAX INVOICE"
      value={isEmptied ? "" : shownTitle(designer, designer.mode)}
      onChange={(title) => {
        setEmptied(title === "");
        designer.setTitleEntry(title);
      }}
      onBlur={() => setEmptied(false)}
    />
  );
}

/** How a bill tells the buyer to pay. */
export function PaymentsPanel({ designer }: PanelProps) {
  const t = useT();
  const { business } = designer;
  const { upiId, upiName, name, qrImage } = business;
  return (
    <>
      <BlockSwitch
        designer={designer}
        block="bank"
        label="Print Bank Transfer Details"
        sub={subFor(
          getEffectiveBankAccounts(business).length,
          "bank account",
          "Beneficiary name, account number, IFSC and bank branch on document",
        )}
      />
      <BlockSwitch
        designer={designer}
        block="qr"
        label="Scan-to-Pay UPI QR Code"
        sub={subFor(
          upiId || qrImage,
          "UPI ID",
          "Generate instant dynamic payment QR on the document for quick customer scanning",
        )}
      />
      <FormGrid onPhone={1}>
        <ReadOnlyField label={t("sal_upi_id")} value={upiId || "yourname@bank"} />
        <ReadOnlyField label="UPI Payee Name" value={upiName || name || "Merchant"} />
      </FormGrid>
    </>
  );
}

/** What the foot of a bill says. */
export function TermsPanel({ designer }: PanelProps) {
  const { design, change } = designer;
  return (
    <>
      <LinesField
        label="Terms & Conditions (printed on document)"
        rows={3}
        placeholder="e.g. 1. Goods once sold will not be returned."
        value={design.terms}
        // Some templates print no terms, until there are new ones.
        onChange={(terms) => change({ ...setBlockEnabled(design, "terms", true), terms })}
      />
      <FormGrid onPhone={1}>
        <TextField
          label="Authorised Signatory Label"
          placeholder="Authorised Signatory"
          value={design.signatureLabel}
          onChange={(signatureLabel) => change({ signatureLabel })}
        />
        <TextField
          label="Thank You / Footer Note"
          placeholder="Thank you for your business!"
          value={design.footer}
          onChange={(footer) => change({ footer })}
        />
        <BlockSwitch designer={designer} block="signature" label="Authorised Signatory Box" />
        <BlockSwitch designer={designer} block="words" label="Amount in Words" />
      </FormGrid>
    </>
  );
}
