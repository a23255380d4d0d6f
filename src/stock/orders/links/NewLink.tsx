import { Link2 } from "lucide-react";
import { useMemo, useState } from "react";
import { inOneLine } from "@/base/dotted";
import { partyMarks } from "@/billing/shared/customers/findCustomers";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Choice } from "@/kit/Choice";
import { Field } from "@/kit/Field";
import { ErrorNote, InfoNote, WarnNote } from "@/kit/Note";
import { Select } from "@/kit/Select";
import { sayWhenStored } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import type { OrderLink } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { inNameOrder } from "../orderBook";
import { linkHolder, type Publisher } from "./publisher";
import { useRequest } from "./useRequest";

const KINDS = [
  { value: "retailer", label: "For a party" },
  { value: "salesman", label: "For a salesman" },
] as const;

const SEEN = {
  retailer:
    "The party sees your item names, their own rates, stock (in / low / out, never the count) and their own due. Nothing they send is billed until you add it.",
  salesman:
    "The salesman sees item names, all rate lists, stock (in / low / out) and the dues of the parties they look after. Collections they note come here first; the khata changes only when you add them.",
};

/** Makes the link of one party or salesman. */
export function NewLink({ publisher }: { publisher: Publisher }) {
  const t = useT();
  const contacts = useBiz((state) => state.contacts);
  const staff = useBiz((state) => state.staff);
  const links = useBiz((state) => state.orderLinks);
  const [{ kind, holderId }, choose] = useState({ kind: "retailer" as OrderLink["kind"], holderId: "" });
  const { busy, error, run } = useRequest();
  const isParty = kind === "retailer";

  const holders = useMemo(() => {
    if (!isParty) return staff.filter(({ status }) => status === "active");
    const markOf = partyMarks(contacts);
    return inNameOrder(contacts).map((party) => ({ id: party.id, name: inOneLine(party.name, markOf(party)) }));
  }, [isParty, contacts, staff]);
  // A text, so that thousands of parties are not listed anew with each link that a run updates.
  const taken = links.map(linkHolder).join("\n");
  const options = useMemo(() => {
    const ids = new Set(taken.split("\n"));
    const listed = holders.map(({ id, name }) => ({
      value: id,
      label: ids.has(id) ? `${name} (has a link)` : name,
      disabled: ids.has(id),
    }));
    const none = isParty ? "No party yet. Add one in CRM." : "No salesman yet. Add one in Staff.";
    return [{ value: "", label: listed.length > 0 ? "Choose…" : none, disabled: false }, ...listed];
  }, [holders, taken, isParty]);
  const isFree = holderId !== "" && options.some(({ value, disabled }) => value === holderId && !disabled);

  const create = () =>
    run(async () => {
      const link = await publisher.createLink(kind, holderId);
      if (!link) return;
      choose((now) => ({ ...now, holderId: "" }));
      void sayWhenStored(`Link ready for ${link.label}. Copy it or send it on WhatsApp.`);
    });

  return (
    <Card className="grid grid-cols-1 gap-3">
      <h3 className="font-semibold">New link</h3>
      <Choice
        label="Kind of link"
        value={kind}
        options={KINDS}
        onChange={(next) => choose({ kind: next, holderId: "" })}
      />
      <div className="flex flex-wrap items-end gap-2">
        <Field label={isParty ? "Party" : "Salesman"} className="min-w-0 grow-[99] basis-56">
          <Select value={holderId} options={options} onChange={(id) => choose({ kind, holderId: id })} />
        </Field>
        <Btn className="grow" disabled={busy || !isFree} onClick={create}>
          <Link2 />
          {busy ? t("fq_creating") : "Create link"}
        </Btn>
      </div>
      {!isParty && holderId && !contacts.some(({ salesmanId }) => salesmanId === holderId) && (
        <WarnNote>
          No party has this salesman yet. Set it in CRM → Khata, or the link will show an empty party list.
        </WarnNote>
      )}
      {error && <ErrorNote>{error}</ErrorNote>}
      <InfoNote>{SEEN[kind]}</InfoNote>
    </Card>
  );
}
