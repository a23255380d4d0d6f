import type { Books } from "../books/createBooks";
import type { Named } from "./matching";

type Register = Pick<Books, "partiesOf">;

/** The number by which the buyer of a record is reached: his present one, else that on the record. */
export const phoneOf = ({ partiesOf }: Register, record: Named): string =>
  partiesOf(record).at(0)?.phone || record.custPhone || "";

/** What tells whose a record is when another party has the name on it: the phone, else the place. Else it is empty. */
export function markOf({ partiesOf }: Register, record: Named): string {
  const party = partiesOf(record).at(0);
  const isShared = partiesOf({ customer: record.customer }).some(({ id }) => id !== (party?.id ?? record.custId));
  if (!isShared) return "";
  return (party ? party.phone || party.beat || party.address : record.custPhone) ?? "";
}
