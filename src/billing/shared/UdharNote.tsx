import { memo } from "react";
import { inr } from "@/base/money";
import { WarnNote } from "@/kit/Note";
import { isNobody, WALK_IN } from "@/store/parties/matching";
import { useBiz } from "@/store/useBiz";
import { isOverLimit } from "./whoBuys";

interface UdharNoteProps {
  /** The party whose khata the bill is for, if one is known. */
  custId: string | undefined;
  /** The buyer on the bill. */
  name: string;
  /** What stays to be paid of it. */
  udhar: number;
}

/**
 * Warns of a bill on credit that names nobody who could be asked for the money, or a party that would owe more than its
 * limit. It may be saved all the same. While it is saved, its udhar is in the khata already: nothing else is to draw this.
 */
export const UdharNote = memo(function UdharNote({ custId, name, udhar }: UdharNoteProps) {
  const warning = udhar > 0 && (custId ? limitCrossed(custId, udhar) : isNobody(name) && UNNAMED);
  if (!warning) return null;
  return (
    <div className="span-all" role="alert">
      <WarnNote>{warning}</WarnNote>
    </div>
  );
});

const UNNAMED = `Nobody is named, so the udhar will be that of “${WALK_IN}”. Add the customer's name to collect it later.`;

function limitCrossed(custId: string, udhar: number): string {
  const { partiesOf, due } = useBiz.books;
  const party = partiesOf({ custId }).at(0);
  if (!party || !isOverLimit(party, due(party) + udhar)) return "";
  return `Crosses ${party.name}'s credit limit of ${inr(party.creditLimit)}. You can still save.`;
}
