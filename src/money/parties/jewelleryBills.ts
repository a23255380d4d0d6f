import { roundPaise } from "@/base/money";
import { billTotals } from "@/store/jewellery/billTotals";
import { partyFinder } from "@/store/parties/matching";
import type { JewellerySale } from "@/store/records/jewellery";
import type { Contact } from "@/store/records/parties";

/** What a bill of the jewellery counter came to, and what is left to pay; nobody owes a cancelled one. */
interface JewelleryBill {
  partyId: string;
  date: string;
  billed: number;
  unpaid: number;
}

/** The jewellery bills of known parties, each with the party that it names, else the first that fits. */
export function jewelleryBillsOf(parties: readonly Contact[], sales: readonly JewellerySale[]): JewelleryBill[] {
  if (sales.length === 0) return [];
  const partyOf = partyFinder(parties);
  return sales.flatMap((sale) => {
    const { custId, customer, date, status } = sale;
    if (!custId && (!customer || customer === "Walk-in")) return [];
    const partyId = partyOf(sale)?.id;
    if (!partyId) return [];
    const { invoiceTotal, due } = billTotals(sale);
    const stands = status !== "cancelled" && status !== "returned";
    return [{ partyId, date, billed: invoiceTotal, unpaid: stands ? due : 0 }];
  });
}

/** What each party owes on jewellery bills. They are paid at their counter and not in the khata. */
export function jewelleryDues(parties: readonly Contact[], sales: readonly JewellerySale[]): Map<string, number> {
  const dues = new Map<string, number>();
  for (const { partyId, unpaid } of jewelleryBillsOf(parties, sales))
    dues.set(partyId, roundPaise((dues.get(partyId) ?? 0) + unpaid));
  return dues;
}
