import { flushSync } from "react-dom";
import { typedGstin } from "@/base/gstin";
import { SectionHead } from "@/kit/Card";
import { FormField } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { InfoNote } from "@/kit/Note";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { gstinState, showGstinOnDocs } from "@/store/gst/gst";
import { useBiz } from "@/store/useBiz";
import { BuyerQuestion } from "../../shared/BuyerQuestion";
import type { CustomerDetails } from "../../shared/customers/QuickAdd";
import { CustomerSelect } from "../../shared/CustomerSelect";
import { addParty, partyOn } from "../../shared/keepBuyer";
import { STATES } from "../../shared/taxSplit";
import type { AskedBuyer } from "../../shared/useBuyerQuestion";
import { boughtBy, type Buyer, detailsFor, NEW_CUSTOMER, NOBODY, numbered } from "../../shared/whoBuys";
import { asksPlace, type JewelleryDraft, taxedAs, withHisTax } from "./jewelleryDraft";

const TAX_TYPES = [
  { value: "cgst-sgst", label: "CGST + SGST (within state)" },
  { value: "igst", label: "IGST (interstate)" },
] as const;

interface CustomerPartProps {
  draft: JewelleryDraft;
  setDraft: (next: (before: JewelleryDraft) => JewelleryDraft) => void;
  gst: boolean;
  asked: AskedBuyer;
  /** His name or number is typed: he may be in the register. */
  onLeave: () => void;
}

/** Who buys, how the tax is split, and who served. */
export function CustomerPart({ draft, setDraft, gst, asked, onLeave }: CustomerPartProps) {
  const t = useT();
  const contacts = useBiz((state) => state.contacts);
  const staff = useBiz((state) => state.staff);
  const ownGstin = useBiz((state) => state.business.gstin);
  const showsGstin = useBiz((state) => showGstinOnDocs(state.business));
  const change = (next: (before: JewelleryDraft) => JewelleryDraft) =>
    setDraft((before) => withHisTax(before, next(before), ownGstin));
  const sellTo = (buyer: Partial<Buyer>) => change((before) => boughtBy(before, buyer));
  const typing = (field: "email" | "address" | "gstin") => (text: string) =>
    change((before) => ({ ...before, [field]: text }));
  const setPhone = (phone: string) =>
    change((before) => ({ ...before, ...numbered(before, phone, useBiz.books.partiesOf) }));
  // A new party gets what was typed for it, not what the one on the bill has.
  const typed = { ...NOBODY, ...detailsFor(draft, draft.billTo) };

  const create = (name: string, details: CustomerDetails) =>
    sellTo({ party: addParty(useBiz.getState, { ...partyOn({ billTo: name, ...details }), tags: "jewellery" }) });

  return (
    <section>
      <SectionHead title={t("customer")} />
      <FormGrid columns={4}>
        <FormField label="Customer name *" className="span-half">
          <CustomerSelect
            name={draft.billTo}
            phone={typed.phone}
            email={typed.email}
            address={typed.address}
            gstin={typed.gstin}
            customerId={draft.party?.id}
            contacts={contacts}
            onSelectCustomer={({ id, ...details }) => {
              const { name: billTo, phone, email, address, gstin } = details;
              // Unlinked, he is another customer of that name.
              sellTo(
                id ? { party: { id, ...details } } : { billTo, phone, email, address, gstin, custId: NEW_CUSTOMER },
              );
            }}
            onChangeName={(billTo) => sellTo({ billTo })}
            onKeepName={onLeave}
            onLeave={() => flushSync(onLeave)}
            onChangePhone={setPhone}
            onChangeAddress={typing("address")}
            onChangeGstin={typing("gstin")}
            onCreateCustomer={create}
          />
        </FormField>
        <PhoneField label={t("phone")} placeholder="+91…" value={draft.phone} onChange={setPhone} onBlur={onLeave} />
        <TextField
          label="Email (optional)"
          type="email"
          autoComplete="off"
          value={draft.email}
          onChange={typing("email")}
        />
        <TextField
          label="Billing address (optional)"
          className="span-half"
          autoComplete="off"
          value={draft.address}
          onChange={typing("address")}
        />
        {(gst || showsGstin) && (
          <TextField
            label="Customer GSTIN (B2B, optional)"
            className="span-half"
            autoCapitalize="characters"
            autoComplete="off"
            clean={typedGstin}
            value={draft.gstin}
            onChange={typing("gstin")}
          />
        )}
        {gst && (
          <FormField label="Tax" className="span-half">
            <Select
              value={draft.ownSplit}
              options={TAX_TYPES}
              onChange={(taxType) => setDraft((before) => taxedAs(before, taxType, ownGstin))}
            />
          </FormField>
        )}
        {asksPlace(draft, ownGstin) && (
          <FormField label="Place of supply" className="span-half">
            <Select
              value={draft.placeOfSupply}
              options={[
                { value: "", label: "Select state…" },
                ...STATES.filter(({ value }) => value !== gstinState(ownGstin)),
              ]}
              onChange={(placeOfSupply) => setDraft((before) => ({ ...before, placeOfSupply }))}
            />
          </FormField>
        )}
        <FormField label="Salesperson" className="span-half">
          <Select
            value={draft.salespersonId}
            options={[{ value: "", label: "—" }, ...staff.map(({ id, name }) => ({ value: id, label: name }))]}
            onChange={(salespersonId) => setDraft((before) => ({ ...before, salespersonId }))}
          />
        </FormField>
        {!gst && (
          <InfoNote className="span-all">
            {showsGstin
              ? "This business is set as a composition dealer — no tax is charged and the bill prints as a bill of supply."
              : "This business is set as GST not registered — no tax is charged and the bill prints as a simple invoice."}{" "}
            Change it in Settings → Business if that is wrong.
          </InfoNote>
        )}
      </FormGrid>
      <BuyerQuestion asked={asked} buyer={draft} sellTo={sellTo} />
    </section>
  );
}
