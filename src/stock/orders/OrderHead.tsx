import { type FocusEvent, memo, useMemo } from "react";
import { inOneLine } from "@/base/dotted";
import { partyMarks } from "@/billing/shared/customers/findCustomers";
import { DateField } from "@/kit/DateField";
import { FormField } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { inNameOrder, salesmanName, salesmanOptions } from "./orderBook";
import { NEW_PARTY, type OrderDraft, type PartyChoice, salesmanOf } from "./orderDraft";

interface OrderHeadProps {
  draft: OrderDraft;
  parties: readonly Contact[];
  scope?: string;
  /** Always the same function. */
  onChoose: (party: PartyChoice) => void;
  onChange: (fields: Partial<OrderDraft>) => void;
  /** The name of a new party is typed. */
  onName: (name: string) => void;
  onPhone: (phone: string) => void;
  /** The name and the number of a new party are typed: it may be in the register already. */
  onLeave: () => void;
}

/** The top of the order form: for whom, by whom and for when. */
export function OrderHead({ draft, parties, scope, onChoose, onChange, onName, onPhone, onLeave }: OrderHeadProps) {
  const t = useT();
  const staff = useBiz((state) => state.staff);
  const salesmanId = salesmanOf(draft, scope);
  const salesmen = [{ value: "", label: "Owner / none" }, ...salesmanOptions(staff)];
  // A party may still belong to somebody who has left: the field shows who will get the order.
  if (!salesmen.some(({ value }) => value === salesmanId))
    salesmen.push({ value: salesmanId, label: salesmanName(staff, salesmanId) ?? "Former staff" });

  /** The number may tell a new party from one of its name. */
  const leave = ({ relatedTarget }: FocusEvent<HTMLInputElement>) => relatedTarget?.closest("[data-who]") || onLeave();

  return (
    <FormGrid columns={3}>
      <PartyField chosen={draft.isNew ? NEW_PARTY : (draft.party?.id ?? "")} parties={parties} onChoose={onChoose} />
      {draft.isNew && (
        <>
          <TextField
            label="Party name *"
            aria-label="New party name"
            className="span-most"
            value={draft.billTo}
            onChange={onName}
            onBlur={leave}
            data-who
          />
          <PhoneField
            label={t("phone")}
            aria-label="New party phone"
            className="span-long"
            value={draft.phone}
            onChange={onPhone}
            onBlur={leave}
            data-who
          />
        </>
      )}
      <FormField label="Salesman" className="span-long">
        <Select
          value={salesmanId}
          options={salesmen}
          disabled={Boolean(scope)}
          onChange={(ownSalesman) => onChange({ ownSalesman })}
        />
      </FormField>
      <DateField label="Order date" value={draft.date} onChange={(date) => onChange({ date })} />
      <DateField
        label="Deliver by"
        optional
        min={draft.date}
        value={draft.deliverBy}
        onChange={(deliverBy) => onChange({ deliverBy })}
      />
    </FormGrid>
  );
}

type PartyFieldProps = Pick<OrderHeadProps, "parties" | "onChoose"> & { chosen: string };

/** Thousands of entries, which a key in another field must not draw again. */
const PartyField = memo(function PartyField({ chosen, parties, onChoose }: PartyFieldProps) {
  const options = useMemo(() => {
    const markOf = partyMarks(parties);
    return [
      { value: "", label: "Choose…" },
      ...inNameOrder(parties).map((party) => ({
        value: party.id,
        label: inOneLine(party.name, markOf(party), party.beat),
      })),
      { value: NEW_PARTY, label: "+ New party" },
    ];
  }, [parties]);
  return (
    <FormField label="Party *" className="span-all">
      <Select
        data-autofocus
        value={chosen}
        options={options}
        onChange={(id) => onChoose(id === NEW_PARTY ? id : parties.find((each) => each.id === id))}
      />
    </FormField>
  );
});
