import { changeWhere } from "@/base/lists";
import type { BizState } from "../bizState";
import { phoneKey } from "../parties/matching";
import type { OpdToken, Patient } from "../records/clinic";

/** An age as it is written: 0 is a baby's, "—" stands for one that nobody took down. */
export const ageText = (age: Patient["age"]): string => String(age ?? "") || "—";

/** The number that the next token of a day gets. */
export function nextTokenNo(queue: readonly OpdToken[], date: string): number {
  let highest = 0;
  for (const token of queue) if (token.date === date && token.tokenNo > highest) highest = token.tokenNo;
  return highest + 1;
}

type Reaching = Pick<BizState, "clinicQueue" | "clinicPrescriptions" | "clinicTasks">;

/**
 * What calls or writes to a patient whose name or phone was put right: with the former number, a stranger would be told of
 * the illness. A number of its own, such as a relative's, stays.
 */
export function withContact(
  { clinicQueue, clinicPrescriptions, clinicTasks }: Reaching,
  before: Patient,
  { name = before.name, phone = before.phone }: Partial<Patient>,
): Partial<Reaching> {
  if (name === before.name && phone === before.phone) return {};
  const isTheirs = ({ patientId }: { patientId?: string }) => patientId === before.id;
  const phoneFor = (noted?: string) => (phoneKey(noted) === phoneKey(before.phone) ? phone : noted);
  const reached = <T extends { patientPhone?: string }>(record: T) => ({
    ...record,
    patientPhone: phoneFor(record.patientPhone),
  });
  return {
    clinicQueue: changeWhere(clinicQueue, isTheirs, reached),
    clinicPrescriptions: changeWhere(clinicPrescriptions, isTheirs, reached),
    clinicTasks: changeWhere(clinicTasks, isTheirs, (task) => ({
      ...task,
      patientName: task.patientName === before.name ? name : task.patientName,
      phone: phoneFor(task.phone),
    })),
  };
}
