import { FolderCog, TriangleAlert } from "lucide-react";
import { useState } from "react";
import { Chip, ChipRule, ChipStrip } from "../Chip";
import { Choice, ChoiceField, PressChoice } from "../Choice";
import { Field, FormField, inputCls } from "../Field";
import { HelpTip } from "../HelpTip";
import { SearchInput } from "../SearchInput";
import { Segmented } from "../Segmented";
import { Select } from "../Select";
import { Check, Switch, SwitchRow } from "../Switch";
import { TextField } from "../TextField";
import { Line, Section } from "./Section";
import type { Samples } from "./samples";
import { TypedFields } from "./TypedFields";

/** Everything that takes a choice or a text. */
export function Controls({ say }: { say: Samples }) {
  const [tab, setTab] = useState("all");
  const [group, setGroup] = useState("all");
  const [mode, setMode] = useState("credit");
  const [on, setOn] = useState(true);
  const [keep, setKeep] = useState(true);
  const [unit, setUnit] = useState("box");
  const [party, setParty] = useState("");
  const [search, setSearch] = useState("rice");

  return (
    <>
      <Section
        title="Tabs, chips, choices, switches"
        sub="Tabs change what you see, chips narrow a list, choices are part of a form, a switch acts at once."
      >
        <Line name="Segmented">
          <Segmented
            label={say.inStock}
            value={tab}
            onChange={setTab}
            options={[
              { value: "all", label: say.all, badge: 248 },
              { value: "low", label: say.low, icon: <TriangleAlert />, badge: 7, urgent: true },
              { value: "out", label: say.out, badge: 0 },
              { value: "archived", label: say.archived },
            ]}
          />
        </Line>
        <Line name="Chip, ChipStrip">
          <ChipStrip>
            {(["all", "grains", "oil"] as const).map((name) => (
              <Chip key={name} active={group === name} onClick={() => setGroup(name)}>
                {say[name]}
              </Chip>
            ))}
            <ChipRule />
            <Chip className="is-focus">
              <FolderCog />
              {say.archived}
            </Chip>
          </ChipStrip>
        </Line>
        <Line name="Choice">
          <Choice
            className="w-80"
            label={say.paid}
            value={mode}
            onChange={setMode}
            options={(["cash", "upi", "credit", "part"] as const).map((value) => ({ value, label: say[value] }))}
          />
        </Line>
        <Line name="ChoiceField">
          <ChoiceField
            className="w-80"
            label={say.paid}
            value={mode}
            onChange={setMode}
            options={(["cash", "upi"] as const).map((value) => ({ value, label: say[value] }))}
          />
        </Line>
        <Line name="PressChoice">
          <PressChoice
            className="w-80"
            label={say.unit}
            value={unit}
            onChange={setUnit}
            options={[
              { value: "box", label: say.box, sub: say.inStock },
              { value: "pcs", label: "pcs", sub: say.outOfStock },
            ]}
          />
        </Line>
        <Line name="SwitchRow">
          <SwitchRow label={say.inStock} sub={say.outOfStock} on={on} onChange={setOn} />
        </Line>
        <Line name="Switch, Check">
          <Switch label={say.inStock} on={on} onChange={setOn} />
          <Switch label={say.outOfStock} on={!on} onChange={(off) => setOn(!off)} />
          <Check on={keep} onChange={setKeep}>
            {say.keepParty}
          </Check>
        </Line>
      </Section>

      <Section
        title="Fields"
        sub="The caption says what, the hint says why, the error says how to mend it. Errors replace hints."
      >
        <div className="grid grid-cols-2 gap-x-3 gap-y-4 sm:grid-cols-4">
          <TextField
            label={say.billTo}
            hint={say.printsOnBill}
            value={party}
            onChange={setParty}
            placeholder={say.findParty}
          />
          <Field label="Hover">
            <input className={`${inputCls} is-hover`} defaultValue={say.party} />
          </Field>
          <FormField label="Focus" hint={say.printsOnBill}>
            <input className={`${inputCls} is-focus`} defaultValue={say.party} />
          </FormField>
          <FormField
            label={
              <>
                GSTIN <HelpTip text={say.gstinTip} />
              </>
            }
            hint={say.printsOnBill}
            error={say.wrongGstin}
          >
            <input className={`${inputCls} code`} defaultValue="27AABPR0000B1ZX" />
          </FormField>
          <Field label="Disabled">
            <input className={inputCls} disabled defaultValue={say.party} />
          </Field>
          <Field label="Read only">
            <input className={inputCls} readOnly value="INV-0413" />
          </Field>
          <Field label={say.unit}>
            <Select
              value={unit}
              onChange={setUnit}
              options={[
                { value: "box", label: say.box },
                { value: "pcs", label: "pcs" },
              ]}
            />
          </Field>
          <SearchInput className="col-span-2" value="" onChange={() => {}} />
          <SearchInput className="col-span-2" value={search} onChange={setSearch} />
        </div>
      </Section>

      <TypedFields say={say} />
    </>
  );
}
