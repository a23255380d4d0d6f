import { X } from "lucide-react";
import { useState } from "react";
import { Count } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Form } from "@/kit/Form";
import { onFirstClick } from "@/kit/onFirstClick";
import { TextInput } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { LONGEST_LABEL, newLeadField } from "./leads";

/** Where a business says what else it wants to note of every lead. */
export function LeadProperties() {
  const t = useT();
  const properties = useBiz((state) => state.leadCustom);
  const setLeadCustom = useBiz((state) => state.setLeadCustom);
  const [isOpen, setIsOpen] = useState(false);
  const [label, setLabel] = useState("");

  function add() {
    const property = newLeadField(label, properties);
    if (!property) return;
    setLeadCustom([...properties, property]);
    setLabel("");
  }

  return (
    <Card pad="none">
      <button type="button" className="row" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        <b className="grow">Custom properties {properties.length > 0 && <Count>{properties.length}</Count>}</b>
        <span className="link">{isOpen ? "Hide" : "Customize"}</span>
      </button>
      {isOpen && (
        <Form className="gap-2 px-(--card-pad) pt-2 pb-3" onSave={add}>
          <Unsaved draft={{ label }} question="Discard this property?" />
          <div className="flex flex-wrap gap-2 empty:hidden">
            {properties.map((property) => (
              <button
                key={property.key}
                type="button"
                className="chip"
                aria-label={`Remove ${property.label}`}
                onClick={onFirstClick(() => setLeadCustom(properties.filter((other) => other !== property)))}
              >
                {property.label}
                <X />
              </button>
            ))}
          </div>
          <div className="flex gap-2">
            <TextInput
              aria-label="New property"
              placeholder="e.g. Budget, City, GSTIN…"
              maxLength={LONGEST_LABEL}
              value={label}
              onChange={setLabel}
            />
            <Btn type="submit" tone="ghost" className="flex-none">
              + Add
            </Btn>
          </div>
          <p className="hint">{t("crm_fields_hint")}</p>
        </Form>
      )}
    </Card>
  );
}
