import { Search, Trash2, Users } from "lucide-react";
import { useMemo } from "react";
import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { dotted, inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { Money } from "@/kit/Money";
import { ListTools, PageList } from "@/kit/PageList";
import { PartyName } from "@/kit/PartyName";
import { RecordRow } from "@/kit/RecordRow";
import { SearchInput } from "@/kit/SearchInput";
import { useT } from "@/language/useT";
import { isInScope } from "@/store/parties/salesmanScope";
import { isStaffSession } from "@/store/staff/staffLog";
import { useBiz } from "@/store/useBiz";
import { canDelete, customerSummaries, type CustomerSummary, findCustomers } from "./customerSummaries";

const partyIdOf = ({ contact }: CustomerSummary) => contact.id;

interface CustomersTabProps {
  /** The salesman who sees his own parties only. */
  scope?: string;
  search: string;
  onSearch: (text: string) => void;
}

/** Every saved party with what it has bought and still owes. */
export function CustomersTab({ scope, search, onSearch }: CustomersTabProps) {
  const t = useT();
  const contacts = useBiz((state) => state.contacts);
  const sales = useBiz((state) => state.sales);
  const jewellerySales = useBiz((state) => state.jewellerySales);
  const all = useMemo(
    () => customerSummaries(contacts, sales, jewellerySales).filter(({ contact }) => isInScope(contact, scope)),
    [contacts, sales, jewellerySales, scope],
  );
  const found = useMemo(() => findCustomers(all, search), [all, search]);

  if (all.length === 0)
    return (
      <Empty icon={<Users />} title="No customers yet" sub="Buyers are saved here from their first bill. Or add one." />
    );
  return (
    <>
      <ListTools>
        <SearchInput placeholder={`${t("search")} ${t("nav_crm").toLowerCase()}…`} value={search} onChange={onSearch} />
      </ListTools>
      <PageList
        label={t("nav_crm")}
        items={found}
        keyOf={partyIdOf}
        rowHeights={[80, 65]}
        empty={<Empty icon={<Search />} title="No matches found" sub={`No customer matching "${search}"`} />}
      >
        {(summary) => <CustomerLine summary={summary} />}
      </PageList>
    </>
  );
}

function CustomerLine({ summary }: { summary: CustomerSummary }) {
  const { contact, total, count, last, pending } = summary;
  // Those of a patient are of the first visit: allergies noted since would be missing.
  const showsNotes = !useBiz(isStaffSession) && !contact.tags?.includes("Patient");
  const bills = count > 0 ? `${counted(count, "bill")} · last ${fmtDate(last)}` : "No bills yet";
  return (
    <RecordRow
      title={
        <PartyName of={{ custId: contact.id }} shown={contact.phone}>
          {contact.name}
        </PartyName>
      }
      facts={inOneLine(dotted([bills, contact.phone, contact.tags]), showsNotes && contact.notes)}
      figure={
        (count > 0 || pending > 0) && (
          <>
            {count > 0 && <Money value={total} />}
            {pending > 0 && <span className="neg">{inr(pending)} due</span>}
          </>
        )
      }
      end={
        canDelete(summary) && (
          <Btn
            tone="icon"
            aria-label={`Delete ${contact.name}`}
            onClick={() => useBiz.getState().crmDelete("contacts", contact.id)}
          >
            <Trash2 />
          </Btn>
        )
      }
    />
  );
}
