import { Plus } from "lucide-react";
import { useState } from "react";
import { Link, useSearchParams } from "react-router";
import { IS_HATU } from "@/base/config";
import { counted } from "@/base/counted";
import { Btn } from "@/kit/Btn";
import { loadedLater } from "@/kit/loadedLater";
import { PageHead } from "@/kit/PageHead";
import { Segmented } from "@/kit/Segmented";
import { named } from "@/language/named";
import { useT } from "@/language/useT";
import { mayOpen } from "@/navigation/routePermissions";
import { useShortcut } from "@/navigation/useShortcut";
import { isInScope, salesmanScope } from "@/store/parties/salesmanScope";
import { useBiz } from "@/store/useBiz";
import { AddCustomer } from "./customers/AddCustomer";
import { CustomersTab } from "./customers/CustomersTab";
import { AddFeedback } from "./feedback/AddFeedback";
import { KhataView } from "./khata/KhataView";
import { AddLead } from "./leads/AddLead";
import { isOpenLead } from "./leads/leads";
import { LeadsTab } from "./leads/LeadsTab";

const FeedbackTab = loadedLater(async () => (await import("./feedback/FeedbackTab")).FeedbackTab);

const CRM_TABS = [
  { value: "customers", label: "nav_crm" },
  { value: "khata", label: "ai_scr_khata" },
  { value: "leads", label: "leads" },
  { value: "feedback", label: "Feedback" },
] as const;

type CrmTab = (typeof CRM_TABS)[number]["value"];

/** What the button beside the title adds on each tab. */
const ADDS = {
  customers: ["customer", AddCustomer],
  khata: ["customer", AddCustomer],
  leads: ["Lead", AddLead],
  feedback: ["Feedback", AddFeedback],
} as const;

/** The page /crm. `?tab=khata` leads to the khata, and `&party=` with an id to that party's. */
export function CrmScreen() {
  const [query] = useSearchParams();
  return (
    <CustomersPage
      key={query.toString()}
      initialTab={query.get("tab") === "khata" ? "khata" : "customers"}
      initialParty={query.get("party") ?? undefined}
    />
  );
}

/** The parties of the business: what they bought, what they owe, and who may become one. */
function CustomersPage({ initialTab, initialParty }: { initialTab: CrmTab; initialParty?: string }) {
  const t = useT();
  const scope = useBiz((state) => salesmanScope(state.session, state.contacts));
  const parties = useBiz((state) => state.contacts).filter((party) => isInScope(party, scope));
  const customers = counted(parties.length, "customer");
  const leads = useBiz((state) => state.leads);
  const mayImport = useBiz(({ session }) => mayOpen(session, "/import"));
  const [tab, setTab] = useState(initialTab);
  const [search, setSearch] = useState("");
  const [isAdding, setIsAdding] = useState(false);
  // On the khata tab the key goes further: to the search, and in a party's khata to the amount.
  useShortcut("payment.take", () => setTab("khata"), tab !== "khata" && !isAdding);
  const [added, AddDialog] = ADDS[tab];
  // The lead finder makes them here, too.
  const hasLeads = leads.length > 0 || tab === "leads";

  return (
    <>
      <PageHead
        title={IS_HATU ? t("nav_khata") : t("crm_title")}
        sub={IS_HATU ? `${customers}.` : `${customers} · ${leads.filter(isOpenLead).length} open leads.`}
        action={
          <Btn onClick={() => setIsAdding(true)}>
            <Plus />
            {t(added)}
          </Btn>
        }
      />
      <div className="flex flex-wrap-reverse items-center justify-between gap-2">
        <Segmented
          label="Customers view"
          className="max-sm:w-full"
          options={named(IS_HATU ? CRM_TABS.slice(0, hasLeads ? 3 : 2) : CRM_TABS, t)}
          value={tab}
          onChange={setTab}
        />
        {mayImport && (
          <p className="small">
            Old parties and pending bills in Tally or Excel?{" "}
            <Link className="link" to="/import">
              Import them
            </Link>
          </p>
        )}
      </div>
      {tab === "customers" && <CustomersTab scope={scope} search={search} onSearch={setSearch} />}
      {tab === "khata" && <KhataView initialParty={initialParty} />}
      {tab === "leads" && <LeadsTab />}
      {tab === "feedback" && <FeedbackTab />}
      {isAdding && <AddDialog onClose={() => setIsAdding(false)} />}
    </>
  );
}
