import { memo, useCallback, useMemo } from "react";
import { flushSync } from "react-dom";
import { inOneLine } from "@/base/dotted";
import { typedGstin } from "@/base/gstin";
import { useAfterPause } from "@/documents/preview/useAfterPause";
import { Btn } from "@/kit/Btn";
import { fieldCls, FormField } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { HelpTip } from "@/kit/HelpTip";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { Check } from "@/kit/Switch";
import { TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { gstinChecksum, gstinState } from "@/store/gst/gst";
import { stateName } from "@/store/gst/states";
import { isNobody, WALK_IN } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import { BuyerQuestion } from "../shared/BuyerQuestion";
import type { CustomerDetails } from "../shared/customers/QuickAdd";
import { CustomerSelect } from "../shared/CustomerSelect";
import { STATES } from "../shared/taxSplit";
import { type Buyer, detailsFor, NOBODY } from "../shared/whoBuys";
import { FormPart } from "./FormPart";
import type { useFormHabits } from "./useFormHabits";
import type { InvoiceFormState } from "./useInvoiceForm";

/** What is typed about a buyer besides his name. */
type BuyerField = "phone" | "address" | "gstin" | "email";

interface BuyerPartProps {
  form: InvoiceFormState;
  habits: ReturnType<typeof useFormHabits>;
  /** The buyer is settled: on to the goods. */
  onSettled: () => void;
}

/** The second part of the form: who buys. */
export function BuyerPart({ form, habits, onSettled }: BuyerPartProps) {
  const { draft, patch, setPhone, contacts } = form;
  const { billTo, phone, address, gstin, email, placeOfSupply, shipTo } = draft;
  // A new party gets what was typed for it, not what the one on the bill has.
  const typed = { ...NOBODY, ...detailsFor(draft, billTo) };
  const isWrongGstin = gstin !== "" && !gstinChecksum(gstin);
  const type = useCallback(
    (field: BuyerField, text: string) => (field === "phone" ? setPhone(text) : patch({ [field]: text })),
    [patch, setPhone],
  );

  const choose = (chosen: Contact) => {
    form.sellTo({ party: chosen });
    onSettled();
  };
  const create = (name: string, details: CustomerDetails) => {
    form.create(name, details);
    onSettled();
  };

  return (
    <FormPart
      title="B · Customer details"
      rare="Email, shipping address"
      summary={inOneLine(phone, gstin, address || stateName(placeOfSupply)) || "Phone, GSTIN, address"}
      keepsOpen={isWrongGstin}
      head={
        <>
          <Btn
            tone="quiet"
            aria-pressed={billTo === WALK_IN}
            onClick={() => {
              form.sellTo({ billTo: WALK_IN });
              onSettled();
            }}
          >
            Walk-in customer
          </Btn>
          {!isNobody(billTo) && (
            <Btn tone="quiet" onClick={() => form.sellTo(NOBODY)}>
              Clear
            </Btn>
          )}
        </>
      }
    >
      <FormGrid columns={3}>
        <FormField label="Bill to (Customer name) *" className="span-most">
          <CustomerSelect
            name={billTo}
            phone={typed.phone}
            email={typed.email}
            address={typed.address}
            gstin={typed.gstin}
            contacts={contacts}
            onSelectCustomer={choose}
            onChangeName={(name) => form.sellTo({ billTo: name })}
            onKeepName={() => {
              flushSync(form.settleBuyer);
              onSettled();
            }}
            // At once: Tab selects what the next field then holds, and the next key types over it.
            onLeave={() => flushSync(form.settleBuyer)}
            onChangePhone={(text) => type("phone", text)}
            onChangeAddress={(text) => type("address", text)}
            onChangeGstin={(text) => type("gstin", text)}
            onCreateCustomer={create}
          />
        </FormField>
        <BuyerDetails
          {...{ phone, address, gstin, email, placeOfSupply, shipTo, patch, type, isWrongGstin }}
          onPhoneLeft={form.settleBuyer}
        />
      </FormGrid>
      <BuyerQuestion asked={form.asked} buyer={draft} sellTo={form.sellTo} />
      <SaveCustomer name={billTo} isNew={form.isNewBuyer} habits={habits} />
    </FormPart>
  );
}

/** The pause in the typing after which a name counts as typed, in milliseconds. */
const PAUSE = 120;

/** Asks whether a new buyer is to be kept, once the name is typed. */
function SaveCustomer({ name, isNew, habits }: { name: string; isNew: boolean } & Pick<BuyerPartProps, "habits">) {
  const typed = useAfterPause(
    useMemo(() => ({ name, isNew }), [name, isNew]),
    PAUSE,
  );
  if (!isNew || !typed?.isNew) return null;
  return (
    <Check on={habits.savesCustomer} onChange={(savesCustomer) => habits.change({ savesCustomer })}>
      Save this customer for next time
    </Check>
  );
}

interface BuyerDetailsProps extends Pick<Buyer, BuyerField | "placeOfSupply" | "shipTo"> {
  /** The number may be a party's. */
  onPhoneLeft: () => void;
  patch: InvoiceFormState["patch"];
  type: (field: BuyerField, text: string) => void;
  isWrongGstin: boolean;
}

/** All about the buyer but the name, whose keys do not concern it. */
const BuyerDetails = memo(function BuyerDetails(props: BuyerDetailsProps) {
  const t = useT();
  const { phone, address, gstin, email, placeOfSupply, shipTo, patch, type, isWrongGstin, onPhoneLeft } = props;
  const states = useMemo(() => [{ value: "", label: fromGstin(gstin) }, ...STATES], [gstin]);

  return (
    <>
      <PhoneField
        label={t("phone")}
        className="part-known"
        value={phone}
        onChange={(text) => type("phone", text)}
        onBlur={onPhoneLeft}
        placeholder="10-digit"
      />
      <FormField label="Billing address" className="part-known">
        <input
          className={fieldCls}
          value={address}
          onChange={(event) => type("address", event.target.value)}
          placeholder={t("optional")}
          autoComplete="off"
        />
      </FormField>
      <FormField
        className="part-known"
        label={
          <>
            {t("inv_buyer_gstin")}
            <HelpTip
              text="15-character GSTIN of the buying business. A valid GSTIN makes this a B2B invoice and pulls the buyer's state code."
              hi="खरीदने वाले व्यवसाय का 15 अक्षर का GSTIN। सही GSTIN से यह B2B इनवॉइस बन जाता है।"
            />
          </>
        }
        error={isWrongGstin && "That GSTIN fails its check digit."}
      >
        <TextInput
          value={gstin}
          clean={typedGstin}
          onChange={(text) => type("gstin", text)}
          placeholder="Optional — makes it a B2B invoice"
          autoComplete="off"
          autoCapitalize="characters"
          spellCheck={false}
        />
      </FormField>
      <FormField
        className="part-known"
        label={
          <>
            Place of supply
            <HelpTip
              text="Where the goods are delivered. Sets the tax split when the buyer has no GSTIN."
              hi="जहाँ सामान पहुँचाया जाए।"
            />
          </>
        }
      >
        <Select value={placeOfSupply} onChange={(code) => patch({ placeOfSupply: code })} options={states} />
      </FormField>
      <FormGrid onPhone={1} className="part-rare span-all">
        <FormField label="Buyer email (for email delivery)">
          <input
            className={fieldCls}
            type="email"
            value={email}
            onChange={(event) => type("email", event.target.value)}
            placeholder={t("optional")}
            autoComplete="off"
          />
        </FormField>
        <FormField label="Shipping address (optional)">
          <input
            className={fieldCls}
            value={shipTo}
            onChange={(event) => patch({ shipTo: event.target.value })}
            placeholder="Different from billing address?"
            autoComplete="off"
          />
        </FormField>
      </FormGrid>
    </>
  );
});

function fromGstin(gstin: string): string {
  const code = gstinState(gstin);
  return code ? `From GSTIN — ${stateName(code) || code}` : "Not specified";
}
