import { Check, UserRoundPlus } from "lucide-react";
import { type ReactNode, useMemo } from "react";
import { Badge } from "@/kit/Badge";
import { nameKey } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import { Suggestion } from "../Suggestion";
import { sharedNames } from "./findCustomers";

interface CustomerListProps {
  id: string;
  found: readonly Contact[];
  contacts: readonly Contact[];
  currentId: string;
  marked: number;
  onMark: (place: number) => void;
  onChoose: (contact: Contact) => void;
  /** Offers to create a party of this name; empty for none. */
  newName: string;
  onCreate: () => void;
  /** The form for a new party. */
  children: ReactNode;
}

/** The parties that a typed name may mean, and the way to a new one. */
export function CustomerList(props: CustomerListProps) {
  const { id, found, contacts, currentId, marked, onMark, onChoose, newName, onCreate, children } = props;
  const shared = useMemo(() => sharedNames(contacts), [contacts]);
  const entry = (place: number) => ({
    id: `${id}${place}`,
    marked: place === marked,
    onPointerMove: () => onMark(place),
  });

  return (
    <div
      className="pop customer-list"
      // The field keeps the cursor, and with it the list, until a press is over.
      onMouseDown={(event) => !(event.target instanceof HTMLInputElement) && event.preventDefault()}
      role="presentation"
    >
      {/* The browser's own list would stay closed until it is asked for. */}
      {/* eslint-disable-next-line jsx-a11y/prefer-tag-over-role */}
      <div id={id} role="listbox" aria-label="Customers">
        {found.map((contact, place) => (
          <Suggestion key={contact.id} {...entry(place)} onClick={() => onChoose(contact)}>
            <span className="customer-entry">
              <span className="flex items-center gap-2">
                <b className="cut">{contact.name}</b>
                {shared.has(nameKey(contact.name)) && (
                  <span title="Multiple customers share this name. Check phone or address.">
                    <Badge tone="amber">Duplicate Name</Badge>
                  </span>
                )}
                {currentId === contact.id && <Badge tone="green">Current</Badge>}
              </span>
              <CustomerFacts contact={contact} />
            </span>
            {currentId === contact.id && <Check />}
          </Suggestion>
        ))}
        {found.length === 0 && <p className="customer-none">No matching customers found.</p>}
        {newName && (
          <Suggestion className="customer-new" {...entry(found.length)} onClick={onCreate}>
            <UserRoundPlus />
            <span className="cut">Create new customer “{newName}”</span>
            <span className="small">Quick add</span>
          </Suggestion>
        )}
      </div>
      {children}
    </div>
  );
}

function CustomerFacts({ contact: { phone, gstin, address } }: { contact: Contact }) {
  if (!phone && !gstin && !address) return null;
  return (
    <span className="small cut" title={address}>
      {[phone, gstin && `GST: ${gstin}`, address].filter(Boolean).join(" · ")}
    </span>
  );
}
