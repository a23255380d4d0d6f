import { useState } from "react";
import { useToday } from "./useToday";

interface DatedForm {
  date: string;
  /** Goods are typed already. */
  isBegun: boolean;
}

/** Gives an empty form that stood open overnight the new date, since nobody looks at it before the first bill. */
export function useNewDay({ date, isBegun }: DatedForm, take: (today: string) => void): void {
  const today = useToday();
  const [day, setDay] = useState(today);
  if (day === today) return;
  setDay(today);
  // A date typed by hand stays.
  if (!isBegun && date === day) take(today);
}
