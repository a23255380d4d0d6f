import { Check, UserRoundPlus } from "lucide-react";
import { memo, type ReactNode, useMemo } from "react";
import { cn } from "@/base/classNames";
import { inOneLine } from "@/base/dotted";
import { Badge } from "@/kit/Badge";
import { Suggestion, SuggestionList } from "@/kit/Suggestions";
import type { Suggestions } from "@/kit/useSuggestions";
import { useT } from "@/language/useT";
import { nameKey } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import { sharedNames } from "./findCustomers";

interface CustomerListProps {
  /** Its entries are the parties found, then the way to a new one. */
  suggestions: Suggestions;
  found: readonly Contact[];
  contacts: readonly Contact[];
  currentId: string;
  /** With another text, the list begins anew; not with a party that comes from another device. */
  typed: string;
  /** Offers to create a party of this name; empty for none. */
  newName: string;
  /** Enter means the new one, whichever entry the pointer has marked since. */
  isNewMeant: boolean;
  onCreate: () => void;
  /** The form for a new party. */
  children: ReactNode;
}

/** The parties that a typed name may mean, and the way to a new one. */
export function CustomerList(props: CustomerListProps) {
  const t = useT();
  const { suggestions, found, contacts, currentId, typed, newName, isNewMeant, onCreate, children } = props;
  const { list, entry } = suggestions;
  const shared = useMemo(() => sharedNames(contacts), [contacts]);

  return (
    <SuggestionList
      {...list}
      restartOn={typed}
      label={t("nav_crm")}
      floats
      className="customer-list"
      note={found.length === 0 && "No matching customers found."}
      below={children}
    >
      {found.map((contact, place) => (
        // By its place, so that a key changes texts and does not build the list anew.
        <Suggestion key={place} {...entry(place)}>
          <Customer
            contact={contact}
            isCurrent={currentId === contact.id}
            isShared={shared.has(nameKey(contact.name))}
          />
        </Suggestion>
      ))}
      {newName && (
        <Suggestion
          className={cn("customer-new", isNewMeant && "is-meant")}
          {...entry(found.length)}
          onClick={onCreate}
        >
          <UserRoundPlus />
          <span className="cut">Create new customer “{newName}”</span>
          <span className="small">Quick add</span>
        </Suggestion>
      )}
    </SuggestionList>
  );
}

interface CustomerProps {
  contact: Contact;
  isCurrent: boolean;
  /** Another party has the same name. */
  isShared: boolean;
}

const Customer = memo(function Customer({ contact, isCurrent, isShared }: CustomerProps) {
  return (
    <>
      <span className="customer-entry">
        <span className="flex items-center gap-2">
          <b className="cut">{contact.name}</b>
          {isShared && (
            <span title="Multiple customers share this name. Check phone or address.">
              <Badge tone="amber">Duplicate Name</Badge>
            </span>
          )}
          {isCurrent && <Badge tone="green">Current</Badge>}
        </span>
        <CustomerFacts contact={contact} />
      </span>
      {isCurrent && <Check />}
    </>
  );
});

function CustomerFacts({ contact: { phone, gstin, address } }: { contact: Contact }) {
  if (!phone && !gstin && !address) return null;
  return (
    <span className="small cut" title={address}>
      {inOneLine(phone, gstin && `GST: ${gstin}`, address)}
    </span>
  );
}
