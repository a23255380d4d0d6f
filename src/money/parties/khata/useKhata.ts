import { useMemo } from "react";
import { todayISO } from "@/base/dates";
import { useAfterPaint } from "@/kit/useAfterPaint";
import { type Ageing, ageing } from "@/store/parties/collections";
import { openingDue, overpaid } from "@/store/parties/dues";
import type { LedgerRow } from "@/store/parties/ledger";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { type KhataRow, khataRows } from "./khataRows";

/** All lines of the khata. They follow a moment after a change, so that a receipt shows in the open account first. */
export function useKhataRows(scope: string | undefined, today: string): KhataRow[] {
  const contacts = useAfterPaint(useBiz((state) => state.contacts));
  const sales = useAfterPaint(useBiz((state) => state.sales));
  const jewellerySales = useAfterPaint(useBiz((state) => state.jewellerySales));
  return useMemo(
    () => khataRows({ contacts, sales, jewellerySales, scope }, useBiz.books, today),
    [contacts, sales, jewellerySales, scope, today],
  );
}

/** One party's account as it stands today. */
export interface Account {
  party: Contact;
  due: number;
  /** Received above what was owed. */
  excess: number;
  rows: LedgerRow[];
  ages: Ageing;
}

/** The account of a party, which follows every change of the books. */
export function useAccount(party: Contact): Account {
  const sales = useBiz((state) => state.sales);
  const creditNotes = useBiz((state) => state.creditNotes);
  const today = todayISO();
  return useMemo(() => {
    const { books } = useBiz;
    const own = books.salesOf(party);
    const ages = ageing(own, today, openingDue(party), party.createdDate || today);
    return { party, due: books.due(party), excess: overpaid(party, own), rows: books.ledger(party), ages };
    // eslint-disable-next-line react-hooks/exhaustive-deps -- the books read these two lists
  }, [party, today, sales, creditNotes]);
}
