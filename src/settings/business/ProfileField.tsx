import { type ComponentProps, useEffect, useEffectEvent, useRef, useState } from "react";
import { useLocation } from "react-router";
import { phoneDigits } from "@/base/phones";
import { PhoneField } from "@/kit/PhoneInput";
import { TextField } from "@/kit/TextField";
import { platform, useBiz } from "@/store/useBiz";

const PAUSE_MS = 600;

type ProfileText =
  | ("name" | "owner" | "legalName" | "gstin" | "phone" | "email" | "website")
  | ("addrLine" | "landmark" | "city" | "state" | "pin" | "country")
  | ("upiId" | "upiName" | "smtpUser" | "smtpPass");

interface ProfileFieldProps extends Omit<ComponentProps<typeof TextField>, "value" | "onChange"> {
  field: ProfileText;
  /** Shows while nothing was ever stored. */
  fallback?: string;
  onStored?: (text: string) => void;
}

/**
 * One text of the business profile. It is stored when the typing pauses or the field is left: each change makes an entry
 * in the activity log, and one for every letter would push out what matters. A `required` text is never stored blank.
 * An address that ends in "#" and its name opens the page at this field.
 */
export function ProfileField({ field, fallback = "", onStored, ...rest }: ProfileFieldProps) {
  const value = useBiz((state) => state.business[field]) ?? fallback;
  const [typed, setTyped] = useState<string | null>(null);
  const [businessId] = useState(() => useBiz.getState().activeBizId);

  const store = (isLeaving: boolean) => {
    const { activeBizId, locked, setBusiness } = useBiz.getState();
    // What was typed for one business must not end up in the next.
    if (typed === null || locked || activeBizId !== businessId) return;
    const isMissing = rest.required && !typed.trim();
    if (!isMissing && typed !== value) {
      setBusiness({ [field]: typed });
      onStored?.(typed);
    }
    if (!isMissing || isLeaving) setTyped(null);
  };
  const storeTyped = useEffectEvent(store);
  useEffect(() => {
    const pause = setTimeout(() => storeTyped(false), PAUSE_MS);
    return () => clearTimeout(pause);
  }, [typed]);
  // Whoever leaves the page by a shortcut, or turns to another app, leaves no field first.
  useEffect(() => {
    const stopListening = platform.page.onVisibility((isVisible) => isVisible || storeTyped(false));
    return () => {
      stopListening();
      storeTyped(true);
    };
  }, []);

  const input = useRef<HTMLInputElement>(null);
  const isAsked = useLocation().hash === `#${field}`;
  useEffect(() => {
    if (isAsked) input.current?.focus();
  }, [isAsked]);

  const text = { ref: input, value: typed ?? value, onChange: setTyped, onBlur: () => store(true), ...rest };
  return field === "phone" ? <PhoneField reads={phoneDigits} {...text} /> : <TextField {...text} />;
}
