/*
 * Draws the controls that narrow the log and a strip that tells what is in force. The filter
 * belongs to the page: each control sends only the field it changes through onChange, and the new
 * value comes back as a prop. The only state kept here is whether the panel of three choices is
 * open.
 */
import { SlidersHorizontal, X } from "lucide-react";
import { useState } from "react";
import { Badge, Count } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Chip, ChipStrip } from "@/kit/Chip";
import { FormField } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { ListTools } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { Select } from "@/kit/Select";
import {
  type ActivityFilter,
  ACTOR_TYPES,
  DATE_RANGES,
  LOGGED_MODULES,
  narrowsBeyondModule,
  NO_FILTER,
  OUTCOMES,
  panelChoices,
} from "./activityFilter";

interface FilterProps {
  /**
   * The filter as just set, not the delayed copy by which the list is drawn, so the controls
   * answer at once.
   */
  filter: ActivityFilter;
  /**
   * Takes just the changed fields, and the owner must keep the others. Passing NO_FILTER replaces
   * every field and so clears them all.
   */
  onChange: (change: Partial<ActivityFilter>) => void;
}

/** All that narrows the log: the search, the modules, and three choices that open on demand. */
export function FilterTools({ filter, onChange }: FilterProps) {
  const [isOpen, setOpen] = useState(false);
  // Shown on the button, so that choices made in the panel remain noticeable while it is closed.
  const choices = panelChoices(filter);
  // The strip at the end shows only when something besides the module narrows the list. With just
  // "sales" chosen the lit chip says enough; with a search added, the strip names both the search
  // and the module.
  return (
    <>
      <ListTools>
        <SearchInput
          placeholder="Search by action, staff name, entity ID, or keyword..."
          value={filter.search}
          onChange={(search) => onChange({ search })}
        />
        <Btn tone="ghost" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          <SlidersHorizontal />
          Filters {choices > 0 && <Count>{choices}</Count>}
        </Btn>
      </ListTools>
      <ChipStrip>
        {LOGGED_MODULES.map(({ value, label }) => (
          <Chip key={value} active={filter.module === value} onClick={() => onChange({ module: value })}>
            {label}
          </Chip>
        ))}
      </ChipStrip>
      {isOpen && <Panel filter={filter} onChange={onChange} />}
      {narrowsBeyondModule(filter) && <InForce filter={filter} onChange={onChange} />}
    </>
  );
}

/**
 * The three choices take effect as they are made, so there is no button to apply them. Closing the
 * panel leaves them in force.
 */
function Panel({ filter, onChange }: FilterProps) {
  return (
    <Card>
      <FormGrid columns={3} onPhone={1}>
        <FormField label="Actor Type">
          <Select options={ACTOR_TYPES} value={filter.actorType} onChange={(actorType) => onChange({ actorType })} />
        </FormField>
        <FormField label="Outcome Status">
          <Select options={OUTCOMES} value={filter.outcome} onChange={(outcome) => onChange({ outcome })} />
        </FormField>
        <FormField label="Date Range">
          <Select options={DATE_RANGES} value={filter.dateRange} onChange={(dateRange) => onChange({ dateRange })} />
        </FormField>
      </FormGrid>
    </Card>
  );
}

/**
 * Names the trace, the search and the module, but not the three choices of the panel, which the
 * count on the Filters button stands for. Its reset clears those too, and the module with them.
 */
function InForce({ filter: { trace, search, module }, onChange }: FilterProps) {
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-2 *:max-w-full">
      {trace && (
        <Chip active title="Clear trace" onClick={() => onChange({ trace: "" })}>
          <span className="cut">Trace: {trace}</span>
          <X className="i-s" />
        </Chip>
      )}
      {search && (
        <Badge>
          <span className="cut">Search: “{search}”</span>
        </Badge>
      )}
      {module !== "all" && <Badge>Module: {module}</Badge>}
      <Btn tone="quiet" onClick={() => onChange(NO_FILTER)}>
        Reset filters
      </Btn>
    </div>
  );
}
