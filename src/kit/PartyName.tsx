import type { Named } from "@/store/parties/matching";
import { markOf } from "@/store/parties/whose";
import { useBiz } from "@/store/useBiz";

interface PartyNameProps {
  /** The name that the list shows. */
  children: string;
  /** The bill, order or party that has it; none for a supplier. */
  of?: Named;
  /** The phone, where the list shows that anyway. */
  shown?: string;
}

/** A name in a list on which something can be done. Where two parties have it, the phone or place tells which is meant. */
export function PartyName({ children: customer, of, shown }: PartyNameProps) {
  const mark = useBiz(() => (of ? markOf(useBiz.books, { custId: of.custId, customer, custPhone: of.custPhone }) : ""));
  return (
    <>
      {customer}
      {mark && mark !== shown && <span className="muted font-normal">{`\u00a0· ${mark}`}</span>}
    </>
  );
}
