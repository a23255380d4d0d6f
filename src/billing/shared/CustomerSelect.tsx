import { ChevronDown, UserRound, X } from "lucide-react";
import { useMemo, useRef, useState } from "react";
import { cn } from "@/base/classNames";
import { idOf } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { fieldCls } from "@/kit/Field";
import { useSuggestions } from "@/kit/useSuggestions";
import { findParty, nameKey, partyWithPhone, WALK_IN } from "@/store/parties/matching";
import { meantPlace } from "@/store/parties/typedName";
import type { Contact } from "@/store/records/parties";
import { CustomerList } from "./customers/CustomerList";
import { findCustomers } from "./customers/findCustomers";
import { type CustomerDetails, type DetailChanges, QuickAdd } from "./customers/QuickAdd";
import "./customers/customers.css";

export interface CustomerSelectProps extends DetailChanges {
  name: string;
  /** What the screen holds about the buyer so far; a new party gets it. */
  phone?: string;
  email?: string;
  address?: string;
  gstin?: string;
  /** The linked party, if the screen keeps one. */
  customerId?: string;
  contacts: readonly Contact[];
  /** A party was chosen; one with an empty id means that none is linked any more. */
  onSelectCustomer: (contact: Contact) => void;
  onChangeName: (name: string) => void;
  /** Enter has left the name as it is typed. */
  onKeepName?: () => void;
  /** The cursor has left the field, its list and its short form. */
  onLeave?: () => void;
  /** Saves a new party. */
  onCreateCustomer?: (name: string, details: CustomerDetails) => void | Promise<void>;
  placeholder?: string;
  required?: boolean;
}

const NOBODY: Contact = { id: "", name: "", phone: "", email: "", address: "", gstin: "", tags: "", notes: "", createdDate: "" }; // prettier-ignore

/** The buyer of a bill: a name that is typed, with the parties it may mean, and a short form for a new one. */
export function CustomerSelect(props: CustomerSelectProps) {
  const { name, phone = "", email = "", address = "", gstin = "", customerId = "", contacts } = props;
  const { onSelectCustomer, onChangeName, onCreateCustomer } = props;
  const [isOpen, setIsOpen] = useState<boolean | "byKey">(false);
  const [isAdding, setIsAdding] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  const input = useRef<HTMLInputElement>(null);

  const typed = name.trim();
  const canCreate = typed.length >= 2 && typed !== WALK_IN;
  const found = useMemo(() => (isOpen ? findCustomers(contacts, name) : []), [isOpen, contacts, name]);
  const party = customerId ? contacts.find((contact) => contact.id === customerId) : undefined;
  const isKnown = useMemo(() => findParty(contacts, name, phone) !== undefined, [contacts, name, phone]);
  // Or the short form would come back for the next name, and take the cursor in the middle of it.
  if (isAdding && !canCreate) setIsAdding(false);

  const close = () => {
    setIsOpen(false);
    setIsAdding(false);
  };
  const choose = (contact: Contact) => {
    close();
    onSelectCustomer(contact);
  };
  const create = async (details: CustomerDetails = {}) => {
    if (!typed || isSaving) return;
    const known = completed(details, { phone, email, address, gstin });
    const holder = partyWithPhone(contacts, known.phone);
    if (holder && nameKey(holder.name) === nameKey(typed)) return choose(holder);
    setIsSaving(true);
    try {
      await onCreateCustomer?.(typed, known);
      close();
    } finally {
      setIsSaving(false);
    }
  };
  const clear = () => {
    onChangeName("");
    if (customerId) onSelectCustomer(NOBODY);
    input.current?.focus();
  };
  const toggle = () => {
    if (isOpen) return close();
    input.current?.focus();
    setIsOpen(true);
  };

  // Whoever types a whole name and presses Enter does not look at the list, so it picks nobody. The number may tell more.
  const isWhole = found.some((each) => nameKey(each.name) === nameKey(name));
  // Whoever types nothing has not looked either, unless Down has opened the list: on a phone, the same key says "Next".
  const isUnseen = isWhole || (!typed && isOpen !== "byKey");
  const meant = meantPlace(found, name);
  // What means none of them is the name of a new one.
  const startAt = isUnseen ? -1 : meant < 0 && canCreate ? found.length : meant;
  const keepName = () => {
    close();
    props.onKeepName?.();
  };
  const suggestions = useSuggestions<Contact | "new">({
    entries: canCreate ? [...found, "new"] : found,
    isOpen: Boolean(isOpen),
    wraps: true,
    // A letter that leaves the list as it is leaves the mark, too.
    restartOn: [startAt, canCreate, ...found.map(idOf)].join(" "),
    startAt,
    onOpen: () => setIsOpen("byKey"),
    onClose: close,
    onEnter: isOpen && !typed ? close : isWhole ? keepName : undefined,
    onChoose(entry) {
      if (entry !== "new") choose(entry);
      else if (isAdding || (phone && address)) void create();
      else setIsAdding(true);
    },
  });

  return (
    <div
      className="customer"
      onBlur={(event) => {
        if (event.currentTarget.contains(event.relatedTarget)) return;
        close();
        props.onLeave?.();
      }}
    >
      <div className={cn("search", party && "is-linked")}>
        <UserRound />
        <input
          ref={input}
          className={fieldCls}
          value={name}
          onChange={(event) => {
            onChangeName(event.target.value);
            setIsOpen(true);
          }}
          onFocus={() => setIsOpen(true)}
          onClick={() => setIsOpen(true)}
          {...suggestions.field}
          placeholder={props.placeholder ?? "Search or enter customer name"}
          required={props.required}
          data-autofocus
          // With "off", Chrome lays its owner's address over the list. It remembers no name, since the field has no id.
          // eslint-disable-next-line jsx-a11y/autocomplete-valid
          autoComplete="none"
          autoCapitalize="off"
          enterKeyHint="next"
        />
        <span className="customer-ends">
          {name !== "" && (
            <Btn tone="icon" aria-label="Clear customer" title="Clear customer" tabIndex={-1} onClick={clear}>
              <X className="i-s" />
            </Btn>
          )}
          <Btn
            tone="icon"
            aria-label="Toggle customer list"
            tabIndex={-1}
            onMouseDown={(event) => event.preventDefault()}
            onClick={toggle}
          >
            <ChevronDown className="i-s" />
          </Btn>
        </span>
      </div>

      {party && (
        <p className="hint">
          Linked: {party.name}
          {party.phone && ` (${party.phone})`}{" "}
          <button
            type="button"
            className="link"
            onClick={() => onSelectCustomer({ ...NOBODY, name, phone, email, address, gstin })}
          >
            Unlink
          </button>
        </p>
      )}
      {canCreate && !party && !isKnown && (
        <p className="hint">New customer — will be saved to your Customer register.</p>
      )}

      {isOpen && (
        <CustomerList
          suggestions={suggestions}
          found={found}
          contacts={contacts}
          currentId={customerId}
          typed={typed}
          newName={canCreate && !isAdding ? typed : ""}
          isNewMeant={startAt === found.length}
          onCreate={() => setIsAdding(true)}
        >
          {canCreate && isAdding && (
            <QuickAdd
              {...{ phone, address, gstin, isSaving }}
              name={typed}
              onChangePhone={props.onChangePhone}
              onChangeAddress={props.onChangeAddress}
              onChangeGstin={props.onChangeGstin}
              onCancel={() => {
                setIsAdding(false);
                input.current?.focus();
              }}
              onCreate={(details) => void create(details)}
            />
          )}
        </CustomerList>
      )}
    </div>
  );
}

/** What was typed for a new party, completed by what the screen holds; nothing stays blank. */
function completed(typed: CustomerDetails, held: Required<CustomerDetails>): CustomerDetails {
  const one = (field: keyof CustomerDetails) => typed[field]?.trim() || held[field].trim() || undefined;
  return { phone: one("phone"), email: one("email"), address: one("address"), gstin: one("gstin")?.toUpperCase() };
}
