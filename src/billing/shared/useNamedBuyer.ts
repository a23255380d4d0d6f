import { useState } from "react";
import { isNobody, nameKey, WALK_IN } from "@/store/parties/matching";
import { useBiz } from "@/store/useBiz";
import { partyNoted } from "./keepBuyer";
import { useBuyerQuestion } from "./useBuyerQuestion";
import { type Buyer, NOBODY } from "./whoBuys";

/** The buyer on a form that has a field for his `name` alone, with the answer to the question whose khata it is. */
export function useNamedBuyer(name: string, onCredit: boolean) {
  const [answer, setAnswer] = useState<Partial<Buyer>>({ billTo: name });
  // It was given for the name that stood there.
  if (nameKey(answer.billTo) !== nameKey(name)) setAnswer({ billTo: name });
  const buyer: Buyer = { ...NOBODY, ...answer, billTo: name };
  return {
    buyer,
    asked: useBuyerQuestion(buyer, onCredit),
    sellTo: setAnswer,
    /** How the sale calls him. */
    customer: isNobody(name) ? WALK_IN : name.trim(),
    /** What it notes of him besides. To be called as it is booked: a new customer may become a party. */
    noted: () => partyNoted(useBiz.getState, buyer),
  };
}
