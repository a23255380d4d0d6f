import { type KeyboardEvent, useState } from "react";
import { typedGstin } from "@/base/gstin";
import { belongsToWord } from "@/kit/belongsToWord";
import { Btn } from "@/kit/Btn";
import { PhoneInput } from "@/kit/PhoneInput";
import { TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";

/** What is known of a new party besides its name. */
export interface CustomerDetails {
  phone?: string;
  email?: string;
  address?: string;
  gstin?: string;
}

/** Tells the screen what is typed for a new party, letter by letter. */
export interface DetailChanges {
  onChangePhone?: (phone: string) => void;
  onChangeAddress?: (address: string) => void;
  onChangeGstin?: (gstin: string) => void;
}

interface QuickAddProps extends DetailChanges {
  name: string;
  phone: string;
  address: string;
  gstin: string;
  isSaving: boolean;
  onCancel: () => void;
  onCreate: (details: CustomerDetails) => void;
}

/** The short form for a new party. */
export function QuickAdd(props: QuickAddProps) {
  const t = useT();
  const { name, phone, address, gstin, isSaving, onCancel, onCreate } = props;
  const [held, setHeld] = useState({ phone, address, gstin });
  const [typed, setTyped] = useState(held);
  // The screen may write what was typed in its own way.
  if (held.phone !== phone || held.address !== address || held.gstin !== gstin) {
    setHeld({ phone, address, gstin });
    setTyped({ phone, address, gstin });
  }

  const field = (key: keyof typeof typed, label: string, tell?: (text: string) => void) => ({
    placeholder: label,
    "aria-label": label,
    autoComplete: "off",
    value: typed[key],
    onChange: (text: string) => {
      setTyped({ ...typed, [key]: text });
      tell?.(text);
    },
  });
  const onKeyDown = (event: KeyboardEvent) => {
    // These keys then end a Hindi word, and not the form.
    if (belongsToWord(event)) return;
    if (event.key === "Enter" && event.target instanceof HTMLInputElement) onCreate(typed);
    else if (event.key === "Escape") onCancel();
    else return;
    event.preventDefault();
    event.stopPropagation();
  };

  return (
    // The keys of its fields are caught here.
    // eslint-disable-next-line jsx-a11y/no-static-element-interactions
    <div ref={showWhole} className="customer-add" onKeyDown={onKeyDown}>
      <b>Add details for “{name}” (optional):</b>
      {/* The user has just asked to type here. */}
      {/* eslint-disable-next-line jsx-a11y/no-autofocus */}
      <PhoneInput autoFocus {...field("phone", "Phone (+91...)", props.onChangePhone)} />
      <TextInput clean={typedGstin} {...field("gstin", "GSTIN (optional)", props.onChangeGstin)} />
      <TextInput {...field("address", "Billing address (optional)", props.onChangeAddress)} />
      <div className="actions">
        <Btn tone="ghost" onClick={onCancel}>
          {t("cancel")}
        </Btn>
        <Btn disabled={isSaving} onClick={() => onCreate(typed)}>
          {isSaving ? "Saving..." : "Create & Link"}
        </Btn>
      </div>
    </div>
  );
}

const showWhole = (form: HTMLElement | null) => form?.scrollIntoView({ block: "nearest" });
