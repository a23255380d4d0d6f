import { Card } from "@/kit/Card";
import { PageHead } from "@/kit/PageHead";
import { Select } from "@/kit/Select";
import { type BusinessTemplate, TEMPLATES } from "@/store/profile/templates";
import { useBiz } from "@/store/useBiz";
import { SchoolWorkspace } from "../classes/SchoolWorkspace";
import { AgencyView } from "./agency/AgencyView";
import { CoachingView } from "./coaching/CoachingView";
import { KitchenView } from "./kitchen/KitchenView";
import { useTemplate } from "./useTemplate";

const BUILT_IN = TEMPLATES.map(({ id, name }) => ({ value: id, label: name }));
const isBuiltIn = (id: string) => BUILT_IN.some(({ value }) => value === id);

/** The page /workshop: the workspace of this type of business. The owner may switch to another; all records stay. */
export function WorkshopPage() {
  const id = useBiz((state) => state.business.workshop) || "retail";
  const isStaff = useBiz((state) => state.session?.kind === "staff");
  const template = useTemplate(id);

  const switcher = (
    <Select
      aria-label="Switch workshop"
      value={id}
      options={isBuiltIn(id) ? BUILT_IN : [{ value: id, label: template.name }, ...BUILT_IN]}
      onChange={(workshop) => useBiz.getState().setBusiness({ workshop })}
    />
  );
  return (
    <>
      <PageHead title={`${template.name} Workshop`} sub={template.tagline} action={!isStaff && switcher} />
      <Workspace id={id} template={template} />
    </>
  );
}

function Workspace({ id, template }: { id: string; template: BusinessTemplate }) {
  const name = useBiz((state) => state.business.name) || "Your business";
  if (id === "restaurant") return <KitchenView />;
  if (id === "school") return <SchoolWorkspace />;
  if (id === "coaching") return <CoachingView />;
  if (id === "agency") return <AgencyView template={template} />;

  return (
    <Card as="section" className="grid gap-1">
      <h2>{isBuiltIn(id) ? "General workshop active" : `${template.name} active`}</h2>
      <p className="muted">
        {isBuiltIn(id)
          ? `${name} uses the standard modules (Sales, Expenses, Stock, CRM). Pick Restaurant, School or Agency above for a specialized setup — data stays, only the workspace changes.`
          : `${name} runs this workshop: ${template.modules.join(", ")}. Sales, Expenses, Stock and CRM stay available below — only the layout changed.`}
      </p>
    </Card>
  );
}
