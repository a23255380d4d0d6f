import { idOf } from "@/base/lists";
import { isOwed } from "../jewellery/cancelled";
import type { JewellerySale } from "../records/jewellery";
import type { Contact } from "../records/parties";
import type { Sale } from "../records/sales";
import { saleBalance } from "./dues";
import type { Named } from "./matching";

interface Bills {
  contacts: readonly Contact[];
  sales: readonly Sale[];
  jewellerySales?: readonly JewellerySale[];
}

/** A buyer who is not in the register, as a bill names him. */
export const buyerOn = (bill: Named & { date: string }): Contact => ({
  id: bill.custId ?? "",
  name: bill.customer ?? "",
  phone: bill.custPhone ?? "",
  email: "",
  tags: "",
  notes: "",
  createdDate: bill.date,
});

/**
 * Those who are gone from the register and still owe, as the newest of their open bills names them. Saved again under his
 * id, each has all his bills back.
 */
export function goneDebtors({ contacts, sales, jewellerySales = [] }: Bills): Contact[] {
  const here = new Set(contacts.map(idOf));
  const isOfGone = ({ custId }: Named) => custId !== undefined && !here.has(custId);
  const open = [
    ...sales.filter((sale) => isOfGone(sale) && saleBalance(sale) > 0),
    ...jewellerySales.filter((bill) => isOfGone(bill) && isOwed(bill)),
  ];
  const debtors = new Map<string, Contact>();
  for (const bill of open) if (!debtors.has(bill.custId!)) debtors.set(bill.custId!, buyerOn(bill));
  return [...debtors.values()];
}
