import { jewelleryPaidTwice } from "@/store/jewellery/paidTwice";
import { billsPaidTwice } from "@/store/parties/paidTwice";
import { crossedInvoices } from "@/store/sales/crossedInvoices";
import { crossedPay } from "@/store/staff/crossedPay";
import { crossedCounts } from "@/store/stock/crossedCounts";
import { crossedImports } from "@/store/stock/crossedImports";
import { crossedItems } from "@/store/stock/crossedItems";
import { crossedUnits } from "@/store/stock/crossedUnits";
import { ownersWarnings } from "../staff/ownersWord";

/** Each tells of one kind of work that two devices did apart, and that the owner has to look at after the merge. */
export const CROSSINGS = [
  crossedPay,
  crossedInvoices,
  crossedCounts,
  crossedImports,
  crossedItems,
  crossedUnits,
  jewelleryPaidTwice,
  billsPaidTwice,
  ownersWarnings,
];

export const crossingsIn = (before: object, after: object) => CROSSINGS.flatMap((find) => find(before, after));
