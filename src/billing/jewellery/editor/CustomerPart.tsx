import type { Dispatch, SetStateAction } from "react";
import { todayISO } from "@/base/dates";
import { cleanGstin } from "@/base/gstin";
import { uid } from "@/base/ids";
import { SectionHead } from "@/kit/Card";
import { FormField } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { InfoNote } from "@/kit/Note";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { useBiz } from "@/store/useBiz";
import type { CustomerDetails } from "../../shared/customers/QuickAdd";
import { CustomerSelect } from "../../shared/CustomerSelect";
import { type BuyerField, forParty, withName, withoutParty, withPhone, withTyped } from "./buyer";
import type { JewelleryDraft } from "./jewelleryDraft";

const TAX_TYPES = [
  { value: "cgst-sgst", label: "CGST + SGST (within state)" },
  { value: "igst", label: "IGST (interstate)" },
] as const;

interface CustomerPartProps {
  draft: JewelleryDraft;
  setDraft: Dispatch<SetStateAction<JewelleryDraft>>;
  gst: boolean;
}

/** Who buys, how the tax is split, and who served. */
export function CustomerPart({ draft, setDraft, gst }: CustomerPartProps) {
  const contacts = useBiz((state) => state.contacts);
  const staff = useBiz((state) => state.staff);
  const typing = (field: BuyerField) => (text: string) => setDraft((before) => withTyped(before, field, text));
  // A new party gets what was typed, not what the one before it had.
  const typed = withoutParty(draft);

  const create = (name: string, { phone = "", email = "", address = "", gstin = "" }: CustomerDetails) => {
    const own = { name, phone, email, address, gstin };
    const party = { id: uid("con"), ...own, tags: "jewellery", notes: "", createdDate: todayISO() };
    useBiz.getState().crmAdd("contacts", party);
    setDraft((before) => forParty(before, party));
  };

  return (
    <section>
      <SectionHead title="Customer" />
      <FormGrid columns={4}>
        <FormField label="Customer name *" className="span-half">
          <CustomerSelect
            name={draft.customer}
            phone={typed.custPhone}
            email={typed.custEmail}
            address={typed.custAddress}
            gstin={typed.custGstin}
            customerId={draft.custId}
            contacts={contacts}
            onSelectCustomer={(party) => setDraft((before) => forParty(before, party))}
            onChangeName={(name) => setDraft((before) => withName(before, name))}
            onChangePhone={typing("custPhone")}
            onChangeAddress={typing("custAddress")}
            onChangeGstin={typing("custGstin")}
            onCreateCustomer={create}
          />
        </FormField>
        <PhoneField
          label="Phone"
          placeholder="+91…"
          value={draft.custPhone}
          onChange={(phone) => setDraft((before) => withPhone(before, phone, contacts))}
        />
        <TextField
          label="Email (optional)"
          type="email"
          autoComplete="off"
          value={draft.custEmail}
          onChange={typing("custEmail")}
        />
        <TextField
          label="Billing address (optional)"
          className="span-half"
          autoComplete="off"
          value={draft.custAddress}
          onChange={typing("custAddress")}
        />
        {gst && (
          <>
            <TextField
              label="Customer GSTIN (B2B, optional)"
              className="span-half"
              autoCapitalize="characters"
              autoComplete="off"
              clean={cleanGstin}
              value={draft.custGstin}
              onChange={typing("custGstin")}
            />
            <FormField label="Tax" className="span-half">
              <Select
                value={draft.taxType}
                options={TAX_TYPES}
                onChange={(taxType) => setDraft({ ...draft, taxType })}
              />
            </FormField>
          </>
        )}
        <FormField label="Salesperson" className="span-half">
          <Select
            value={draft.salespersonId}
            options={[{ value: "", label: "—" }, ...staff.map(({ id, name }) => ({ value: id, label: name }))]}
            onChange={(salespersonId) => setDraft({ ...draft, salespersonId })}
          />
        </FormField>
        {!gst && (
          <InfoNote className="span-all">
            This business is set as GST not registered — no tax is charged and the bill prints as a simple invoice.
            Change it in Settings → Business if that is wrong.
          </InfoNote>
        )}
      </FormGrid>
    </section>
  );
}
