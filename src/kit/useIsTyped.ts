import { useState } from "react";
import { useToday } from "./useToday";

interface TypedForm {
  date?: string;
  items?: readonly { name: string }[];
}

/**
 * Whether a form holds what its user would miss: anything that is other than when it opened, or goods that another page
 * has filled in. The new date that it gets overnight is nobody's work.
 */
export function useIsTyped<Draft extends TypedForm>(draft: Draft): boolean {
  const [first] = useState(draft);
  const isNewDay = useToday() === draft.date;
  if (first.items?.some(({ name }) => name.trim())) return true;
  const fields = Object.keys(draft) as (keyof Draft)[];
  return fields.some((field) => draft[field] !== first[field] && !(field === "date" && isNewDay));
}
