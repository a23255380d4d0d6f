import { useState } from "react";
import { useBiz } from "@/store/useBiz";
import { followingMerges } from "./keepBuyer";
import { type NamedBuyer, whoOwes } from "./whoBuys";

const partiesOf = followingMerges(useBiz.getState, useBiz.books.partiesOf);

export type AskedBuyer = ReturnType<typeof useBuyerQuestion>;

/**
 * Whose khata a bill is for, and those `among` whom the user is to tell where it is `onCredit`. Whoever saves before the
 * answer calls `ask`. A bill that stays as it was asks nothing.
 */
export function useBuyerQuestion(bill: NamedBuyer | undefined, onCredit: boolean) {
  const { party, among = [] } = bill ? whoOwes(bill, partiesOf) : {};
  const isOpen = onCredit && among.length > 0;
  /**
   * What is on the bill without the party that the user has told: he may change his mind where that leaves it open. The
   * number may have come with the party.
   */
  const untold =
    onCredit && bill?.custId !== undefined
      ? [bill.phone, ""]
          .map((phone) => ({ billTo: bill.billTo, phone, custId: undefined }))
          .find((typed) => whoOwes(typed, partiesOf).among.length > 0)
      : undefined;
  const [isAsked, setAsked] = useState(false);
  // The next one is to wait for its turn again.
  if (isAsked && !isOpen) setAsked(false);
  return { party, among, isOpen, untold, isAsked, ask: () => setAsked(true), wait: () => setAsked(false) };
}
