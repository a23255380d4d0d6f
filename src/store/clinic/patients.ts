import type { OpdToken, Patient } from "../records/clinic";

/** An age as it is written: 0 is a baby's, "—" stands for one that nobody took down. */
export const ageText = (age: Patient["age"]): string => String(age ?? "") || "—";

/** The number that the next token of a day gets. */
export function nextTokenNo(queue: readonly OpdToken[], date: string): number {
  let highest = 0;
  for (const token of queue) if (token.date === date && token.tokenNo > highest) highest = token.tokenNo;
  return highest + 1;
}
